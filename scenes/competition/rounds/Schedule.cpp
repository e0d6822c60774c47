/*
 * Shows when a competition round takes place and which teams meet in it. OnStart creates the view
 * once, and SetupRounds calls UpdateScheduleView for the first round and for a tab that is
 * switched on. Teams stay hidden until the portal data has reached their round.
 */
#include "scenes/competition/rounds/Schedule.h"

#include "data/store/model/CompetitionData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/competition/CompetitionUtil.h"

namespace Ivra::Scenes::Competition::InfoPortal::Schedule {

using TextTable = ZLKIT::Text::Manager;

void View::UpdateScheduleView(const RoundsArgument& rounds, int32_t number) {
    const CompetitionRoundData* const round = rounds.competitionData->GetRoundData(number);
    if (!round) return;
    // The period's text takes one flat list of arguments: the parts of the start date first, then
    // those of AggregateTs, so their order has to match the text.
    Engine::FormatArguments term = CompetitionUtil::DateOf(round->StartTs);
    for (const auto& part : CompetitionUtil::DateOf(round->AggregateTs)) term.push_back(part);
    openTimeLabelTxt->SetText(TextTable::GetText("competition_schedule_dialog_open_time_label"));
    openTimeTxt->SetText(TextTable::GetText("competition_schedule_dialog_oepn_time_period", term));
    // If the portal is at round 2, rounds 1 and 2 show their teams and round 3 keeps them hidden.
    const bool isRevealed = number <= rounds.portalData->Round;
    for (size_t i = 0; i < roundTeamPanel.size(); ++i) {
        RoundTeamPanel& panel = *roundTeamPanel[i];
        // Team numbers start at 1, so panel 0 belongs to team 1.
        const CompetitionTeamData* const team = round->GetTeamData(static_cast<int32_t>(i) + 1);
        panel.teamNameTxt->SetText(team && isRevealed ? team->TeamName : "");
        // One of the two images is shown, never both.
        panel.hideTeamIconImg->SetActive(!isRevealed);
        panel.teamIconImg->gameObject->SetActive(isRevealed);
        if (team && isRevealed) CompetitionUtil::LoadAssetTeamIcon(team->IconName, panel.teamIconImg);
    }
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/Competition/competition_info_portal_schedule_dialog",
        [argument = Own<Model>().argument](View& view) {
            view.SetupRounds(*argument->competitionData, "competition_schedule_dialog_title",
                             "competition_schedule_dialog_round_tab",
                             [&view, argument](int32_t round) { view.UpdateScheduleView(*argument, round); });
        },
        "Competition.InfoPortal.Schedule");
}

}  // namespace Ivra::Scenes::Competition::InfoPortal::Schedule

REGISTER_COMPONENT(Ivra::Scenes::Competition::InfoPortal::Schedule::RoundTeamPanel)
REGISTER_COMPONENT(Ivra::Scenes::Competition::InfoPortal::Schedule::View)
VIEW_TEMPLATE("Prefabs/Competition/competition_info_portal_schedule_dialog",
              Ivra::Scenes::Competition::InfoPortal::Schedule::View)
REGISTER_SCENE(Ivra::Scenes::Competition::InfoPortal::Schedule)
