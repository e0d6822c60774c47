#include "engine/input/Input.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/http/Transfer.h"
#include "scenes/common/CommonServices.h"
#include "tests/play/LotteryRoad.h"

using ZLKIT::Http::Transfer;

// Somebody leaves a screen that still waits for an answer. What comes of it stays away from where he is then.
class LeavingTest : public LotteryRoad {
protected:
    ~LeavingTest() override { Transfer::lateness = usual_; }

    // Every answer takes so many seconds from now on.
    static void AnswerAfter(float seconds) {
        Transfer::lateness = [seconds] { return seconds; };
    }
    // Nothing opens over the scene for some seconds.
    static void ExpectPeaceIn(const std::string& scene) {
        std::string other;
        Until([&] { return SceneName() != scene && !(other = SceneName()).empty(); }, 6);
        EXPECT_EQ(other, "");
    }

private:
    const std::function<float()> usual_ = Transfer::lateness;
};

// The draw is lost with the connection: the game starts anew, and nothing of the lottery is left.
TEST_F(LeavingTest, ANewStartLeadsNowhereElse) {
    GoToLotteries();
    Play("wait 1\ntap lottery0\nwait 1");
    Server().Fail("GachaExec.do", "http500");
    Play("tap btnGachaSingle\nscene Common.PopupItemUseCommon\nwait 0.5\ntap btnExecute");
    TapUntil("TitleSafety", {"btn_m_brown"});
    Server().Fail("GachaExec.do", "");
    ExpectPeaceIn("TitleSafety");
}

// The back key waits like everything else.
TEST_F(LeavingTest, NobodyGoesBackInAWait) {
    ArriveAtHome();
    Play("wait 1\ntap toggleGuild\nscene Guild.PreGuild\nwait 1");
    AnswerAfter(0.3f);
    Play(
        "tap btnSearch\nscene Guild.GuildSearch\nwait 0.5\ntap btnSeach\nscene Guild.GuildList\nwait 1\ntap guildBtn\n"
        "scene Guild\nwait 1\ntap btnMember");
    Until([] { return Ivra::Scenes::Common::CommonServices::current.isLoadingShown(); }, 5);
    Engine::Input::ReleaseBack();
    Play("wait 3");
    EXPECT_EQ(SceneName(), "Guild.MemberList");
    const auto below = ZLKIT::Scene::Manager::Peek();
    EXPECT_EQ(below && below->scene ? below->scene->sceneId.name : "", "Guild");
}

TEST_F(LeavingTest, NobodyGoesBackInAWaitOfTheShop) {
    ArriveAtHome();
    AnswerAfter(0.3f);
    Play("wait 1\ntap toggleShop\nscene Shop");
    Until([] { return Ivra::Scenes::Common::CommonServices::current.isLoadingShown(); }, 5);
    Engine::Input::ReleaseBack();
    Play("wait 3");
    EXPECT_EQ(SceneName(), "Shop");
}
