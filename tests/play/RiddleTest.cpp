#include "data/cards/BattleData.h"
#include "engine/ui/EventSystem.h"
#include "tests/play/Ear.h"
#include "tests/play/Road.h"
#include "tests/play/StrayFinger.h"

using Ivra::Util::Context;

class RiddleTest : public Road {
protected:
    RiddleTest() : Road(Tutorial::IsOver) {}

    void EnterSchool() {
        ArriveAtHome();
        Play("wait 1");
        OpenSortie(200000801);
        Play("scene Map.Quest.Entry\nwait 1\ntap entrySingle/btnEntry\nscene Battle");
        ASSERT_TRUE(Until(IsOwnMove, 60));
    }
};

// Each wave asks its questions; whoever answers wrongly still comes to the end, and is told how he did.
TEST_F(RiddleTest, TheSchoolAsksForWords) {
    const Ear ear;
    EnterSchool();
    TakePicture("riddle");
    for (int tries = 0; tries < 100 && !PlayToTheEnd(5); ++tries) {
        TakePicture("riddle_" + std::to_string(tries % 12));
        Engine::EventSystem::Tap("btnClose");
    }
    EXPECT_EQ(Context::data().selectedBattleData->quizData->QuizTotalNum, 6);
    EXPECT_TRUE(SceneName().starts_with("Result"));
    EXPECT_TRUE(ear.HasHeard("cv_quiz_owl_start") && ear.HasHeard("cv_quiz_owl_clear")) << "the teacher is silent";
    ear.ExpectPleasure("riddles");
}

// Whoever doesn't answer sees the game do it when his time is up, whatever he touches meanwhile. SEED lets other
// fingers stray.
TEST_F(RiddleTest, GoesOnByItself) {
    EnterSchool();
    StrayFinger::Come(Wish("SEED", 1));
    const auto hasEnded = [] { return SceneName().starts_with("Result") || SceneName() == "Home"; };
    for (int waits = 0; waits < 1000 && !hasEnded(); ++waits) {
        for (const char* button : {"btnClose", "btnCancel", "btn_m_brown"}) Engine::EventSystem::Tap(button);
        Until(hasEnded, 1);
    }
    EXPECT_TRUE(hasEnded()) << SceneName();
}
