/*
 * Shows the results of past rounds, one tab at a time. OnStart creates the view, and SetupRounds
 * calls UpdateResultDetaiView for the first round and again whenever a tab is switched on. That
 * method joins two sources by round number, the round itself from the competition data and its
 * outcome from the portal data, then hands both to SetupPanelResults for the scrolling list of
 * panels.
 */
#include "scenes/competition/rounds/History.h"

#include "data/store/model/CompetitionData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/competition/CompetitionUtil.h"

namespace Ivra::Scenes::Competition::InfoPortal::History {

using TextTable = ZLKIT::Text::Manager;

void View::UpdateResultDetaiView(const RoundsArgument& rounds, int32_t number) {
    const auto& results = rounds.portalData->PastRoundResultDatas;
    const auto result = std::ranges::find(results, number, &CompetitionRoundResultData::Round);
    const CompetitionRoundData* const round = rounds.competitionData->GetRoundData(number);
    // Both halves are needed: a round that exists but has no entry among the past results shows
    // only the notice.
    const bool isKnown = round && result != results.end();
    detail->SetActive(isKnown);
    notResultTxt->gameObject->SetActive(!isKnown);
    notResultTxt->SetText(TextTable::GetText("competition_past_dialog_not_result"));
    if (!isKnown) return;

    roundEndTimeTxt->SetText(
        TextTable::GetText("competition_past_dialog_end_time", CompetitionUtil::DateOf(round->ResultTs)));
    roundTxt->SetText(
        TextTable::GetText("competition_past_dialog_round_info", {number, rounds.competitionData->MaxRound()}));
    const TeamColor winner = result->WinnerTeamColor;
    // The colour's value doubles as the team's number. If no team has that number, the round is
    // shown as a draw, without icon or team label.
    const CompetitionTeamData* const team = round->GetTeamData(static_cast<int32_t>(winner));
    goRedTeamImg->SetActive(winner == TeamColor::Red);
    goBlueTeamImg->SetActive(winner == TeamColor::Blue);
    teamTxt->gameObject->SetActive(team != nullptr);
    teamTxt->SetText(TextTable::GetText("competition_past_dialog_team"));
    teamNameTxt->SetText(team ? team->TeamName : TextTable::GetText("competition_result_draw"));
    teamIconImg->gameObject->SetActive(team != nullptr);
    if (team) CompetitionUtil::LoadAssetTeamIcon(team->IconName, teamIconImg);
    SetupPanelResults(*round, *result);
}

void View::SetupPanelResults(const CompetitionRoundData& round, const CompetitionRoundResultData& result) {
    reuseScroll->Clear();
    // The handler outlives this call, so it holds copies of the round and the results instead of
    // the references. A cell may have shown another panel before, which is why each visit sets
    // text, colours and icon visibility anew.
    reuseScroll->onStartItem =
        reuseScroll->onUpdateItem = [round, panels = result.PanelResults](int index, auto* object) {
            const CompetitionPanelResultData& shown = panels[static_cast<size_t>(index)];
            const CompetitionPanelData* const panel = round.GetPanelData(shown.Panel);
            const CompetitionTeamData* const team = round.GetTeamData(static_cast<int32_t>(shown.TakenTeamColor));
            auto* const cell = object->template GetComponent<RoundResultPanelCell>();
            cell->missionTxt->SetText(panel ? panel->PanelTextOneLine : "");
            cell->goRed->SetActive(shown.TakenTeamColor == TeamColor::Red);
            cell->goBlue->SetActive(shown.TakenTeamColor == TeamColor::Blue);
            cell->teamIconImg->gameObject->SetActive(team != nullptr);
            if (team) CompetitionUtil::LoadAssetTeamIcon(team->IconName, cell->teamIconImg);
        };
    // The count bounds the index used above: with 9 results, the items are 0 to 8.
    reuseScroll->Setup(static_cast<int>(result.PanelResults.size()), cell, 0);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/Competition/competition_info_portal_history_dialog",
        [argument = Own<Model>().argument](View& view) {
            // The tab handler shares ownership of the argument, since tabs can be pressed long
            // after this function has returned.
            view.SetupRounds(*argument->competitionData, "competition_past_dialog_title",
                             "competition_past_dialog_round_tab",
                             [&view, argument](int32_t round) { view.UpdateResultDetaiView(*argument, round); });
        },
        "Competition.InfoPortal.History");
}

}  // namespace Ivra::Scenes::Competition::InfoPortal::History

REGISTER_COMPONENT(Ivra::Scenes::Competition::InfoPortal::History::RoundResultPanelCell)
REGISTER_COMPONENT(Ivra::Scenes::Competition::InfoPortal::History::View)
VIEW_TEMPLATE("Prefabs/Competition/competition_info_portal_history_dialog",
              Ivra::Scenes::Competition::InfoPortal::History::View)
REGISTER_SCENE(Ivra::Scenes::Competition::InfoPortal::History)
