#include "battle/flow/GameManager.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "engine/ui/EventSystem.h"
#include "scenes/map/entry/Model.h"
#include "tests/play/Road.h"

using Ivra::Util::Context;

class RiddleTest : public Road {
protected:
    RiddleTest() : Road(Tutorial::IsOver) {}
};

// Each wave asks its questions; whoever answers wrongly still comes to the end, and is told how he did.
TEST_F(RiddleTest, TheSchoolAsksForWords) {
    using namespace Ivra::Scenes;
    ArriveAtHome();
    Play("wait 1");
    const auto quest = Context::data().GetQuestData(200000801);
    Context::data().selectedBattleData = std::make_shared<Common::BattleData>(quest);
    ZLKIT::Scene::Manager::AddScene("Map.Quest.Entry", std::make_shared<Map::Quest::Entry::Argument>(quest));
    Play("scene Map.Quest.Entry\nwait 1\ntap entrySingle/btnEntry\nscene Battle");
    const auto isInput = [] { return Battle::GameManager::Instance() && Battle::GameManager::Instance()->IsInputTerm(); };
    ASSERT_TRUE(Until(isInput, 60));
    TakePicture("riddle");
    for (int tries = 0; tries < 100 && !PlayToTheEnd(5); ++tries) {
        TakePicture("riddle_" + std::to_string(tries % 12));
        Engine::EventSystem::Tap("btnClose");
    }
    EXPECT_EQ(Context::data().selectedBattleData->quizData->QuizTotalNum, 6);
    EXPECT_TRUE(SceneName().starts_with("Result"));
}
