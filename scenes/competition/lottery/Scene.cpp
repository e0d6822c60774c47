#include "scenes/competition/lottery/Scene.h"

#include "api/competition/Competition.h"
#include "assets/sound/BgmPlayer.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/CompetitionData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/competition/CompetitionUtil.h"

namespace Ivra::Scenes::Competition::LotteryTeam {

using Util::Context;
using TextTable = ZLKIT::Text::Manager;

void View::ShowPage(const Engine::SceneObject* page) {
    for (const auto& other : {vsDialog, lottery, checkDialog}) other->SetActive(other.Get() == page);
}

void View::ShowTeams(const CompetitionRoundData& round) {
    ShowPage(vsDialog);
    title->SetText(TextTable::GetText("competition_vsdialog_title", {round.Round, round.ThemeText}));
    message->SetText(TextTable::GetText("competition_vsdialog_msg"));
    for (size_t i = 0; i < std::min(teamView.size(), round.Teams.size()); ++i) {
        teamView[i]->TeamName->SetText(round.Teams[i].TeamName);
        CompetitionUtil::LoadAssetTeamIcon(round.Teams[i].IconName, teamView[i]->icon);
    }
}

void View::ShowLottery() {
    ShowPage(lottery);
    nextButton->gameObject->SetActive(false);
}

void View::StartLotteryAnim(const CompetitionTeamData& team) {
    Util::ImageResourceManager::LoadFromAB(CompetitionUtil::GetTeamIconKujiFileName(team.IconName), lottedTeamIcon);
    lottedColorRed->SetActive(team.TeamColor == TeamColor::Red);
    lottedColorBlue->SetActive(team.TeamColor == TeamColor::Blue);
    lotteryAnim->SetBool("open_lottery", true);
    startButton->gameObject->SetActive(false);
    StartRoutine(ShowNextButton());
}

Engine::Routine View::ShowNextButton() {
    constexpr float kTimeToLook = 3;
    co_await Engine::Seconds{kTimeToLook};
    nextButton->gameObject->SetActive(true);
}

void View::ShowTeam(const CompetitionTeamData& team) {
    ShowPage(checkDialog);
    checkTitle->SetText(TextTable::GetText("competition_checkdialog_title"));
    teamName->SetText(TextTable::GetText("competition_checkdialog_teamname", {team.TeamName}));
    checkMessage->SetText(TextTable::GetText("competition_checkdialog_msg"));
    teamBgRed->SetActive(team.TeamColor == TeamColor::Red);
    teamBgBlue->SetActive(team.TeamColor == TeamColor::Blue);
    CompetitionUtil::LoadAssetTeamIcon(team.IconName, teamIcon);
}

void Control::OnStart() {
    if (view_) return;
    const Argument& argument = *model_->argument;
    const auto competition =
        Context::data().CompetitionRepository().GetAvailableCompetitionData(argument.competitionId);
    const CompetitionRoundData* const round = competition ? competition->GetRoundData(argument.round) : nullptr;
    if (!round) return Close();
    view_ = ZLKIT::GUI::Manager::Create<View>("Prefabs/Competition/competition_lottery_team", nullptr, "Competition");
    BgmPlayer::Play(CompetitionUtil::GetLotteryBgmFileName(), 0.5f);
    view_->vsNextButton->Setup(TextTable::GetText("competition_vsdialog_next"), [this] { view_->ShowLottery(); });
    view_->helpButton->Setup(TextTable::GetText("competition_help"), &CompetitionUtil::OpenHelp);
    view_->startButton->Setup(TextTable::GetText("competition_lottery_start"), [this] { OnStartLottery(); });
    view_->closeButton->Setup(TextTable::GetText("competition_lottery_close"), [this] {
        view_->closeButton->EnableButton(false);
        Close();
    });
    view_->ShowTeams(*round);
}

void Control::OnStartLottery() {
    view_->startButton->EnableButton(false);
    const auto call = Http::Competition::LotteryCompetitionTeamRequest::Create(model_->argument->competitionId,
                                                                               model_->argument->round);
    IVKT::Common::Connect::Request(
        call, [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
            auto& competitions = Context::data().CompetitionRepository();
            const bool isDrawn = answer && answer->round_info;
            if (isDrawn) competitions.UpdateRoundInfo(*answer->round_info);
            if (!isDrawn) CompetitionRoundInfoData::isDrawPutOff = true;
            if (!self) return;
            isDrawn ? self->CallbackRequestLotteryTeam(answer->round_info->lotted_team_id) : self->Close();
        });
}

void Control::CallbackRequestLotteryTeam(int32_t number) {
    const auto competition =
        Context::data().CompetitionRepository().GetAvailableCompetitionData(model_->argument->competitionId);
    const CompetitionTeamData* const team = competition->GetTeamData(model_->argument->round, number);
    if (!team) return Close();
    view_->nextButton->Setup(TextTable::GetText("competition_lottery_next"),
                             [this, team = *team] { view_->ShowTeam(team); });
    view_->StartLotteryAnim(*team);
}

void Control::Close() {
    if (const auto callback = std::exchange(model_->argument->callback, {})) callback(1);
}

void Control::OnOverrideDestroy() {
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
}

}  // namespace Ivra::Scenes::Competition::LotteryTeam

REGISTER_COMPONENT(Ivra::Scenes::Competition::LotteryTeam::TeamPanelView)
REGISTER_COMPONENT(Ivra::Scenes::Competition::LotteryTeam::View)
VIEW_TEMPLATE("Prefabs/Competition/competition_lottery_team", Ivra::Scenes::Competition::LotteryTeam::View)
REGISTER_SCENE(Ivra::Scenes::Competition::LotteryTeam)
