#include "battle/flow/BattleServices.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/fortune/Gang.h"
#include "scenes/fortune/WaterDivination.h"
#include "tests/play/Road.h"

using Ivra::Scenes::Battle::BattleServices;
using Ivra::Scenes::Common::Fortunetelling::GangDefine;

// What two quests tell between the battle and its result; here home stands for that.
class FortuneTest : public Road {
protected:
    FortuneTest() : Road(Tutorial::IsOver) {}

    void See(const BattleServices::Fortune& fortune, const char* scene, const char* play) {
        const auto show = [scene](const Engine::Value& argument) {
            ZLKIT::Scene::Manager::ChangeScene(scene, argument);
        };
        fortune(std::make_shared<IVKT::Scene::ChangeSceneExecutor>("Home"), show);
        Play(play);
        using Ivra::Scenes::Common::Fortunetelling::ShowView;
        EXPECT_TRUE(ZLKIT::GUI::Manager::Root()->gameObject->GetComponentsInChildren<ShowView>(true).empty())
            << "it stays for ever";
    }
};

TEST_F(FortuneTest, IsToldBeforeTheResult) {
    ArriveAtHome();
    See(BattleServices::current.fortunetelling, "Common.Fortunetelling.Animation",
        R"(scene Common.Fortunetelling.Animation
        wait 2
        picture fortune_lantern.png
        tap btnStage
        wait 2
        picture fortune_band.png
        tap btnStage
        scene Common.Fortunetelling.Result
        wait 1
        picture fortune_gang.png
        tap closeButton
        scene Home)");
    See(BattleServices::current.waterDivination, "Common.Collabo.WaterDivination.Animation",
        R"(scene Common.Collabo.WaterDivination.Animation
        wait 2
        picture fortune_water.png
        tap btnStage
        wait 1
        picture fortune_paper.png
        tap btnStage
        wait 2
        tap btnStage
        scene Common.Collabo.WaterDivination
        wait 1
        picture fortune_type.png
        tap closeButton
        scene Home)");
}

TEST(FortuneRulesTest, FollowFromThePlayersNumber) {
    using namespace Ivra::Scenes::Common::Collabo::WaterDivination;
    std::string types, bands;
    for (const int64_t id : {19, 20, 59, 60, 98, 99, 100, 199, -7}) {
        types += std::to_string(static_cast<int>(GetMindForceType(id)));
    }
    EXPECT_EQ(types, "012345050");
    for (const int64_t id : {0, 4, 5, 6, 7, -1})
        bands += std::to_string(static_cast<int>(GangDefine::LotteryCorpsNo(id)));
    EXPECT_EQ(bands, "112344");
}
