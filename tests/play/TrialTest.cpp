#include "api/user/User.h"
#include "server/rules/Clock.h"
#include "tests/play/Road.h"

// Trials, their library, and the events beside them.
class TrialTest : public Road {
protected:
    TrialTest() : Road(Tutorial::IsOver) {}

    static void WaitUntilHour(int64_t hour) {
        constexpr int64_t kHour = 60 * Clock::kMinute, kInJapan = 9 * kHour;
        const int64_t time = (Clock::Now() + kInJapan) % Clock::kDay;
        Clock::Pass((hour * kHour - time + Clock::kDay) % Clock::kDay);
    }
    void OpenTrials() {
        ArriveAtHome();
        Play(R"(wait 2
                tap btnOtherQuest
                wait 1
                tap btnTrial
                scene Map.EventListDialog
                wait 1)");
    }
};

TEST_F(TrialTest, ATrialIsPlayedAndTheListIsThereAgain) {
    WaitUntilHour(9);
    OpenTrials();
    Play(R"(picture trial_list.png
            tap element1
            wait 0.5
            picture trial_fire.png
            tap element1
            wait 0.5
            tap btnHelp
            scene Common.Dialog
            wait 0.5
            picture trial_help.png
            back
            scene Map.EventListDialog
            wait 0.5
            tap trialRoot/button
            scene Map.Quest.SelectEvent
            wait 1
            picture trial_quests.png
            tap content/btn_quest_select
            scene Map.Quest.Entry
            wait 1
            tap entrySingle/btnEntry
            scene Battle
            wait 5
            back
            scene Battle.Menu
            wait 0.5
            tap btnRetire
            scene Battle.Retire
            wait 0.5
            tap btnRetire
            scene Map.EventListDialog
            wait 1
            picture trial_list_again.png
            tap tabEvent
            wait 1
            picture trial_events.png)");
}
