// What lies on the letter row, as it is seen.

#include "battle/flow/GameManager.h"
#include "battle/hand/Word.h"
#include "battle/view/BattleUIManager.h"
#include "battle/view/DispWordController.h"
#include "data/context/Context.h"
#include "data/store/MasterTables.h"
#include "framework/core/scene/Manager.h"
#include "tests/play/BattleStage.h"
#include "words/logic/WordManager.h"

using Ivra::Scenes::Battle::GameManager;
using Ivra::Util::LoadMasterTable;

class ObstacleTest : public BattleStage {
protected:
    static bool IsInput() { return GameManager::Instance() && GameManager::Instance()->IsInputTerm(); }
};

TEST_F(ObstacleTest, EachIsSeenAtAGlance) {
    if (!std::getenv("PLAY_PICTURES")) GTEST_SKIP() << "Only makes pictures";
    for (const int skill : {101, 102, 103, 104, 105, 106, 107, 111, 112, 113, 114, 121, 122, 123}) {
        const std::string id = std::to_string(skill);
        LoadMasterTable(Ivra::Util::Context::data(), "enemy_action_patterns",
                        R"([{"pattern_id": 1, "pattern_detail": [{"skill_id": )" + id +
                            R"(, "first_action_type": 2, "use_priority": 1, "weight": 100, "cool_count": 9},
                            {"first_action_type": -1, "use_priority": 9, "weight": 100}]}])");
        Enter(100000101);
        ASSERT_TRUE(Until([] { return GameManager::Instance() && !GameManager::Instance()->IsInputTerm(); }));
        ASSERT_TRUE(Until(IsInput, 120));
        TakePicture("obstacle_" + id + "_laid");
        GameManager* game = GameManager::Instance();
        for (int card = 0; card < 4 && IsInput(); ++card) {
            int32_t slot = 0;
            while (!game->Words()[slot]->IsEmpty()) ++slot;
            game->battleUIManager->Word()->OnClickWord(slot);
            game->OnSetCard(0);
            Until([] { return false; }, 0.45);
            if (card == 0) TakePicture("obstacle_" + id + "_card");
            Until(IsInput, 3);
        }
        for (int i = 0; i < 3; ++i) {
            Until([] { return false; }, 0.7);
            TakePicture("obstacle_" + id + "_words" + std::to_string(i));
        }
        ZLKIT::Scene::Manager::ChangeSceneNoReturn("Title");
        Until([] { return !GameManager::Instance(); });
    }
}
