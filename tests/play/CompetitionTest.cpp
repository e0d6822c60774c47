#include <gmock/gmock.h>

#include <set>

#include "data/store/IDataRepository.h"
#include "data/store/model/CompetitionData.h"
#include "server/rules/Clock.h"
#include "server/rules/Competitions.h"
#include "tests/play/Road.h"

using Ivra::Util::Context;

// The competition of two teams, from its introduction to the end of a round.
class CompetitionTest : public Road {
protected:
    CompetitionTest() : Road(Tutorial::IsOver) { ShowCompetition(); }
};

// He had no part in the round that is over, and hears nothing of it.
TEST_F(CompetitionTest, WhoeverComesLaterBeginsWithTheDraw) {
    Clock::Pass(2 * Clock::kDay);
    ArriveAfterFirstQuests();
    Play(R"(scene Competition.Introduction
            wait 1
            tap nextButton
            wait 0.5
            tap nextButton
            wait 0.5
            tap endButton
            scene Competition.LotteryTeam)");
}

// The draw leads away from home, so whatever else is told there only once a day comes before it.
TEST_F(CompetitionTest, TheDrawWaitsForTheDaysNotices) {
    ShowBanners();
    ArriveAfterFirstQuests();
    Play(kReadBanners);
    Play("scene Competition.Introduction");
}

TEST_F(CompetitionTest, APlayerIsDrawnIntoATeamAndSeesHowItFares) {
    ArriveAfterFirstQuests();
    Play(R"(scene Competition.Introduction
            wait 1
            picture competition_introduction.png
            tap nextButton
            wait 0.5
            tap nextButton
            wait 0.5
            picture competition_introduction3.png
            tap endButton
            scene Competition.LotteryTeam
            wait 1
            picture competition_teams.png
            tap vsNextButton
            wait 0.5
            picture competition_lottery.png
            tap startButton
            wait 2
            picture competition_drawn.png
            tap nextButton
            wait 0.5
            picture competition_team.png
            tap closeButton
            scene Competition.InfoPortal
            wait 1
            picture competition_board.png
            tap panelViews2
            wait 0.5
            picture competition_panel.png
            tap panelDetailCloseButton
            tap scheduleButton
            scene Competition.InfoPortal.Schedule
            wait 1
            picture competition_schedule.png
            tap closeBtn
            scene Competition.InfoPortal
            wait 0.5
            tap homeButton
            scene Home
            wait 1
            picture competition_home.png
            tap btnOtherQuest
            wait 1
            picture competition_quests.png)");
    const auto team = Context::data().CompetitionRepository().GetAvailableRoundInfo()->LottedTeamColor;
    EXPECT_NE(team, Ivra::Scenes::Competition::TeamColor::None);

    // Two days later the next round runs. The first one's result comes first, and then another draw, which fails once.
    Clock::Pass(2 * Clock::kDay);
    Return();
    TapUntil("Competition.Result", {"btnSkip", "btnClose", "closeBtn"});  // after the day's presents
    const auto round = Context::data().CompetitionRepository().GetLatestFinishRound();
    const char* const told = round->WinnerTeam == 0                     ? "どちらも"
                             : round->WinnerTeam == round->LottedTeamId ? "おめでとう"
                                                                        : "ざんねん";
    Play((std::string("scene Competition.Result\nwait 1\nsee messageText ") + told).c_str());
    Play(R"(see nextText まで
            picture competition_result.png
            tap closeBtn
            scene Competition.LotteryTeam
            wait 1
            tap vsNextButton
            wait 0.5)");
    Server().Fail("LotteryCompetitionTeam.do", "13023");
    Play(R"(tap startButton
            scene Common.DialogError
            wait 0.5
            tap btn_m_brown
            scene Competition.InfoPortal
            wait 1
            picture competition_no_team.png
            tap historyButton
            scene Competition.InfoPortal.History
            wait 1
            picture competition_history.png
            tap roundTabToggles1
            wait 0.5
            picture competition_history2.png
            tap closeBtn
            scene Competition.InfoPortal
            wait 0.5
            tap homeButton
            scene Home
            wait 2)");
    EXPECT_EQ(SceneName(), "Home") << "the draw isn't offered again";
}

// Home stays open over the end of the week. Its button leads to the draw of the next one.
TEST_F(CompetitionTest, SundayTellsHowItEndedAndMondayBeginsAnew) {
    ArriveAfterFirstQuests();
    Clock::Pass(5 * Clock::kDay + 8 * Clock::kHour);
    ChangePlayer([](Call& call, Player& player) {
        const int32_t present = Competitions::Calendar(call.world).front().competition_id;
        call.records.Get<CompetitionSeat>(player.user_id) = {present, {1, 1, 1}};
    });
    Return();
    TapUntil("Competition.Result", {"nextButton", "endButton", "btnSkip", "btnClose", "closeBtn"});
    Play(R"(wait 1
            see nextText おわり
            tap closeBtn
            scene Home
            wait 1)");
    SleepUntilMorning();
    Play("tap btnCompetition");
    TapUntil("Competition.LotteryTeam", {"btnSkip", "btnClose", "closeBtn"});
}

// The draw finds his session over. He is led to the title, and nowhere else on the way.
TEST_F(CompetitionTest, WhoseSessionEndsIsLedToTheTitleAtOnce) {
    ArriveAfterFirstQuests();
    TapUntil("Competition.LotteryTeam", {"nextButton", "endButton"});
    Play("wait 1\ntap vsNextButton\nwait 0.5");
    Server().Fail("LotteryCompetitionTeam.do", "-3");
    Play("tap startButton\nscene Common.DialogError\nwait 0.5\ntap btn_m_brown");
    std::set<std::string> passed;
    Until([&passed] { return passed.insert(SceneName()), SceneName() == "TitleSafety"; });
    EXPECT_THAT(passed,
                testing::UnorderedElementsAre("Common.DialogError", "Competition.LotteryTeam", "Boot", "TitleSafety"));
}
