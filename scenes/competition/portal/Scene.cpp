#include "scenes/competition/portal/Scene.h"

#include "api/competition/Competition.h"
#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/competition/CompetitionUtil.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Competition::InfoPortal {

using Map::MainMenuView;
using Util::Context;
using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;

void View::SetupUI(const CompetitionData& competition, const CompetitionPortalData& portal) {
    const CompetitionRoundData* const round = competition.GetRoundData(portal.Round);
    if (!round || panelViews.size() != portal.PanelInfoDatas.size()) return;
    const CompetitionRoundData* const next = competition.GetNextRoundData(portal.Round);
    const bool isOver = portal.StatusDef == RoundStatusDef::FINISHED;
    roundTxt->SetText(
        TextTable::GetText("competition_portal_round_info", {portal.Round + (isOver && next), competition.MaxRound()}));
    SetupTerm(portal, *round, next);
    SetupTeam(portal, *round, !next);
    for (const CompetitionPanelInfoData& info : portal.PanelInfoDatas) {
        const CompetitionPanelData* const panel = round->GetPanelData(info.Panel);
        const auto place = static_cast<size_t>(info.Panel) - 1;
        if (!panel || place >= panelViews.size()) continue;
        CompetitionPanelView& shown = *panelViews[place];
        shown.SetupUI(portal, *panel, next ? next->GetPanelData(info.Panel) : nullptr, info);
        shown.gameObject->SetActive(true);
        shown.buttonPanel->onClick.Clear();
        shown.buttonPanel->onClick.AddListener(this, [this, &shown, panel = *panel, info] {
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            UpdatePanelDetailView(shown, panel, info);
        });
    }
}

void View::SetupTerm(const CompetitionPortalData& portal, const CompetitionRoundData& round,
                     const CompetitionRoundData* next) {
    std::string term = CompetitionUtil::TermOf(round, portal.StatusDef);
    if (portal.StatusDef == RoundStatusDef::FINISHED && next)
        term = TextTable::GetText("competition_result_info", CompetitionUtil::DateOf(next->StartTs));
    goTerm->SetActive(!term.empty());
    termTxt->SetText(term);
}

void View::SetupTeam(const CompetitionPortalData& portal, const CompetitionRoundData& round, bool isLast) {
    const bool isOver = portal.StatusDef == RoundStatusDef::FINISHED;
    const auto* const team = isOver ? nullptr : round.GetTeamData(static_cast<int32_t>(portal.LottedTeamColor));
    thankYouImg->SetActive(isOver && isLast);
    teamTop->SetActive(team != nullptr);
    noTeamTxt->gameObject->SetActive(!team && !thankYouImg->IsActiveSelf());
    noTeamTxt->SetText(TextTable::GetText(portal.StatusDef == RoundStatusDef::AVAILABLE
                                              ? "competition_portal_no_team"
                                              : "competition_portal_between_rounds"));
    if (!team) return;
    teamRedBackImg->SetActive(portal.LottedTeamColor == TeamColor::Red);
    teamBlueBackImg->SetActive(portal.LottedTeamColor == TeamColor::Blue);
    CompetitionUtil::LoadAssetTeamIcon(team->IconName, teamIconImg);
    teamNameTxt->SetText(team->TeamName);
    teamTxt->SetText(TextTable::GetText("competition_portal_team"));
    teamPointView->SetupUI(portal);
}

void View::UpdatePanelDetailView(const CompetitionPanelView& tapped, const CompetitionPanelData& panel,
                                 const CompetitionPanelInfoData& info) {
    constexpr float PANEL_LEFT_ADJUST = 62, PANEL_RIGHT_ADJUST = -76, PANEL_Y_ADJUST = 78;
    const float adjust = tapped.panelXPositionDef == PanelXPositionDef::LEFT    ? PANEL_LEFT_ADJUST
                         : tapped.panelXPositionDef == PanelXPositionDef::RIGHT ? PANEL_RIGHT_ADJUST
                                                                                : 0;
    const Engine::Vector3 place = tapped.transform->LocalPosition();
    panelDetailView->transform->SetLocalPosition({place.x + adjust, place.y + PANEL_Y_ADJUST, 0});
    panelDetailView->pointer->SetAnchoredPosition({-adjust, panelDetailView->pointer->AnchoredPosition().y});
    panelDetailView->SetupUI(panel, info);
    panelDetailView->gameObject->SetActive(true);
    panelDetailCloseButton->gameObject->SetActive(true);
}

void View::ClosePanelDetailView() {
    panelDetailView->gameObject->SetActive(false);
    panelDetailCloseButton->gameObject->SetActive(false);
}

void Control::OnStart() {
    if (view_) return;
    MainMenuView::Create()->SetState(MainMenuView::State::Etc);
    view_ = ZLKIT::GUI::Manager::Create<View>("Prefabs/Competition/info_portal_top", nullptr, "Competition", "",
                                              ZLKIT::GUI::Layer::BG);
    Bind();
    BgmPlayer::Play(CompetitionUtil::GetPortalBgmFileName(), 0.5f);
    const auto call = Http::Competition::GetCompetitionPortalRequest::Create(
        Context::data().CompetitionRepository().GetHomeCompetitionData()->CompetitionId);
    IVKT::Common::Connect::Request(
        call, [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
            if (answer) Context::data().CompetitionRepository().UpdateCompetitionPortalData(answer);
            if (self) answer ? self->CallbackRequestPortal() : CompetitionUtil::GoHome();
        });
}

void Control::CallbackRequestPortal() {
    model_->PortalData = Context::data().CompetitionRepository().GetPortalData();
    view_->SetupUI(*model_->competitionData, *model_->PortalData);
}

void Control::Bind() {
    const auto openRounds = [this](const char* scene) {
        return [this, scene] {
            if (!model_->PortalData) return;
            SceneManager::AddScene(scene,
                                   std::make_shared<RoundsArgument>(model_->competitionData, model_->PortalData));
        };
    };
    view_->scheduleButton->Setup(TextTable::GetText("competition_schedule_dialog_title"),
                                 openRounds("Competition.InfoPortal.Schedule"));
    view_->historyButton->Setup(TextTable::GetText("competition_past_dialog_title"),
                                openRounds("Competition.InfoPortal.History"));
    view_->helpButton->onClick = &CompetitionUtil::OpenHelp;
    view_->homeButton->onClick = &CompetitionUtil::GoHome;
    view_->panelDetailCloseButton->onClick.AddListener(this, [this] { view_->ClosePanelDetailView(); });
}

void Control::OnOverrideDestroy() {
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
}

// The map menu's buttons stay away.
void Scene::OnStartControl() {
    if (MainMenuView* const menu = MainMenuView::GetInstance()) menu->footer_menu->SetEnableFooterMenu(true);
}

}  // namespace Ivra::Scenes::Competition::InfoPortal

REGISTER_COMPONENT(Ivra::Scenes::Competition::InfoPortal::View)
VIEW_TEMPLATE("Prefabs/Competition/info_portal_top", Ivra::Scenes::Competition::InfoPortal::View)
REGISTER_SCENE(Ivra::Scenes::Competition::InfoPortal)
