/*
 * Tells the player how a competition round ended and what comes next. The control builds the view
 * from its prefab once and has Show fill it from the argument kept in the model. Show looks the
 * competition up by id and derives two pointers, the next round and the winner; the texts, icon
 * and colours follow largely from which of them are null.
 */
#include "scenes/competition/result/Scene.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/CompetitionData.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/competition/CompetitionUtil.h"

namespace Ivra::Scenes::Competition::Result {

void View::Show(const Argument& argument) {
    using TextTable = ZLKIT::Text::Manager;
    Setup(TextTable::GetText("competition_result_title"), "", {}, Dialog::Size::Default, true, false, {});
    closeBtn->Setup(TextTable::GetText("common_close"), [this] { Close(0); });
    const CompetitionRoundInfoData& info = *argument.roundInfo;
    const auto competition =
        Util::Context::data().CompetitionRepository().GetAvailableCompetitionData(argument.competitionId);
    // Without competition data both pointers stay null, and the dialog then reads as a draw with
    // no further round.
    const CompetitionRoundData* const next = competition ? competition->GetNextRoundData(info.Round) : nullptr;
    const CompetitionTeamData* const winner =
        competition ? competition->GetTeamData(info.Round, info.WinnerTeam) : nullptr;
    tagText->SetText(TextTable::GetText("competition_result_tag", {info.Round}));
    // A draw is tested first, so the comparison with LottedTeamId counts only when the winner's
    // data was found: WinnerTeam 2 with LottedTeamId 2 gives the plain message, with LottedTeamId
    // 1 the lost one.
    messageText->SetText(TextTable::GetText(!winner                                ? "competition_result_draw_msg"
                                            : info.WinnerTeam == info.LottedTeamId ? "competition_result_msg"
                                                                                   : "competition_result_lost_msg"));
    // A term from CompetitionUtil takes precedence; only an empty one lets the start date of the
    // next round appear.
    if (const std::string term = next ? CompetitionUtil::TermOf(*next, next->GetRoundStatus()) : ""; !term.empty()) {
        nextText->SetText(term);
    } else if (next) {
        const auto begin = Util::DateTimeExtension::FromUnixTime(next->StartTs);
        // After round 2 this text names round 3.
        nextText->SetText(
            TextTable::GetText("competition_result_date", {info.Round + 1, begin.ToString("yyyy.MM.dd HH:mm")}));
    } else {
        nextText->SetText(TextTable::GetText("competition_result_end"));
    }
    ribbonText->SetText(winner ? TextTable::GetText("competition_result_teamname", {winner->TeamName})
                               : TextTable::GetText("competition_result_draw"));
    teamIcon->gameObject->SetActive(winner != nullptr);
    if (winner) {
        CompetitionUtil::LoadAssetTeamIcon(winner->IconName, teamIcon);
    } else {
        ribbonText->transform->SetLocalPosition(teamBgRed->transform->LocalPosition());  // the middle of the sheet
    }
    // A draw turns both backgrounds off.
    teamBgRed->SetActive(winner && winner->TeamColor == TeamColor::Red);
    teamBgBlue->SetActive(winner && winner->TeamColor == TeamColor::Blue);
}

void Control::OnStart() {
    // A repeated start must not build a second view.
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/Competition/competition_result", [this](View& view) { view.Show(*Own<Model>().argument); },
        "Competition");
}

}  // namespace Ivra::Scenes::Competition::Result

REGISTER_COMPONENT(Ivra::Scenes::Competition::Result::View)
VIEW_TEMPLATE("Prefabs/Competition/competition_result", Ivra::Scenes::Competition::Result::View)
REGISTER_SCENE(Ivra::Scenes::Competition::Result)
