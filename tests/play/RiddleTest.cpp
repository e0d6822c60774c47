#include "data/cards/BattleData.h"
#include "engine/ui/EventSystem.h"
#include "tests/play/Road.h"

using Ivra::Util::Context;

class RiddleTest : public Road {
protected:
    RiddleTest() : Road(Tutorial::IsOver) {}
};

// Each wave asks its questions; whoever answers wrongly still comes to the end, and is told how he did.
TEST_F(RiddleTest, TheSchoolAsksForWords) {
    ArriveAtHome();
    Play("wait 1");
    OpenSortie(200000801);
    Play("scene Map.Quest.Entry\nwait 1\ntap entrySingle/btnEntry\nscene Battle");
    ASSERT_TRUE(Until(IsOwnMove, 60));
    TakePicture("riddle");
    for (int tries = 0; tries < 100 && !PlayToTheEnd(5); ++tries) {
        TakePicture("riddle_" + std::to_string(tries % 12));
        Engine::EventSystem::Tap("btnClose");
    }
    EXPECT_EQ(Context::data().selectedBattleData->quizData->QuizTotalNum, 6);
    EXPECT_TRUE(SceneName().starts_with("Result"));
}
