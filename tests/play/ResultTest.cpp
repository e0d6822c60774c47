#include "api/master/Event.h"
#include "api/result/Result.h"
#include "app/PlayScript.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/CollectWordData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/core/scene/Manager.h"
#include "scenes/result/Arguments.h"
#include "scenes/result/amulet/Argument.h"
#include "scenes/result/chara/Scene.h"
#include "scenes/result/amulet/Dialogs.h"
#include "tests/play/BattleStage.h"

using namespace Ivra;
using SceneManager = ZLKIT::Scene::Manager;

class ResultScreens : public BattleStage {
protected:
    void Play(const char* text) {
        PlayScript script(text);
        const char* const folder = std::getenv("PLAY_PICTURES");
        script.pictureFolder = folder ? folder : Folder();
        ASSERT_EQ(script.Run(), "");
    }
};

TEST_F(ResultScreens, Look) {
    auto& store = Util::Context::data();
    store.selectedBattleData = std::make_shared<Scenes::Common::BattleData>(store.GetQuestData(100000101));
    auto collect = store.selectedBattleData->collectWord();
    for (const auto& mission : store.GetCollectWordMissionData()) {
        collect->missions.push_back(std::make_shared<Scenes::Common::CollectWordMissionData>(mission->master));
        collect->missions.back()->count = mission->master->id % 3;
    }
    collect->totalBonus = 1234;
    collect->totalBonusRate = 1.5f;
    int closed = 0;
    SceneManager::AddScene("Result.Collect",
                           std::make_shared<Scenes::Result::Collect::Argument>([&closed] { ++closed; }));
    Play(R"(scene Result.Collect
            wait 0.5
            picture collect1.png
            wait 6
            picture collect2.png
            tap btnNext
            wait 0.3
            tap btnNext
            gone btnNext)");
    EXPECT_EQ(closed, 1);
    auto amulets = std::make_shared<Scenes::Result::Amulet::Argument>();
    for (int id : {601, 602, 603, 611, 612, 613, 621, 601}) {
        auto item = std::make_shared<Http::Result::RewardItem>();
        item->item_id = id;
        item->type = 6;
        amulets->items.push_back(item);
    }
    SceneManager::AddScene("Result.Amulet", amulets);
    Play(R"(scene Result.Amulet
            wait 0.5
            picture amulet1.png
            tap toggle
            wait 0.3
            picture amulet2.png
            tap btnDecide
            scene Result.Amulet.Confirm
            wait 0.5
            picture amulet_confirm.png
            back
            scene Result.Amulet
            wait 0.5
            tap btnExchange
            scene Common.Dialog
            wait 0.5
            picture amulet_exchange_all.png
            back
            scene Result.Amulet
            wait 0.5)");
    SceneManager::AddScene("Result.Amulet.EquipAnim",
                           std::make_shared<Scenes::Result::Amulet::EquipAnim::Argument>(store.GetAmuletData(603),
                                                                                         [](int32_t) {}));
    Play(R"(scene Result.Amulet.EquipAnim
            wait 0.6
            picture equip1.png
            wait 1
            picture equip2.png
            tap nextBtn
            scene Result.Amulet
            wait 0.5)");
    std::vector<std::shared_ptr<Http::Result::RewardItem>> items;
    for (int i = 0; i < 6; ++i) {
        auto item = std::make_shared<Http::Result::RewardItem>();
        item->item_id = 201001;
        item->type = 2;
        item->num = 100 * (i + 1);
        items.push_back(item);
    }
    SceneManager::AddScene("Result.Amulet.Exchange",
                           std::make_shared<Scenes::Result::Amulet::Exchange::Argument>(items, [](int32_t) {}));
    Play(R"(scene Result.Amulet.Exchange
            wait 0.6
            picture exchange.png
            tap btnClose
            scene Result.Amulet
            wait 0.5)");
    SceneManager::AddScene("Result.Reward.Chara", std::make_shared<Scenes::Result::Reward::Chara::Argument>(
                                                      store.GetCardDataByBaseId(2010005), 3, [](int32_t) {}));
    Play(R"(scene Result.Reward.Chara
            wait 0.6
            picture chara.png
            tap closeBtn
            scene Common.Charadetail
            wait 0.5
            tap closeButton
            scene Result.Amulet)");
}
