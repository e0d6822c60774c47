#include "scenes/competition/portal/Panels.h"

#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/competition/CompetitionUtil.h"

namespace Ivra::Scenes::Competition::InfoPortal {

using TextTable = ZLKIT::Text::Manager;
using Situation = PanelSituationDef;

namespace {

bool IsLead(Situation situation) { return situation == Situation::LITTLE_SUPERIOR || situation == Situation::SUPERIOR; }

}  // namespace

Engine::SceneObject* CompetitionPanelView::FaceOf(const CompetitionPanelInfoData& info, TeamColor own) const {
    if (info.StatusDef != PanelStatusDef::AVAILABLE) return goOffPanel;
    if (info.SituationDef == Situation::EVEN) return goNormalPanel;
    if (!IsLead(info.SituationDef)) return goOffPanel;
    const bool isOwnForSure = info.SituationDef == Situation::SUPERIOR && info.TakenTeamColor == own;
    if (info.TakenTeamColor == TeamColor::Red) return isOwnForSure ? goTeam1OnPanel : goTeam1Panel;
    if (info.TakenTeamColor == TeamColor::Blue) return isOwnForSure ? goTeam2OnPanel : goTeam2Panel;
    return goOffPanel;
}

void CompetitionPanelView::SetupUI(const CompetitionPortalData& portal, const CompetitionPanelData& panel,
                                   const CompetitionPanelData* next, const CompetitionPanelInfoData& info) {
    const Engine::SceneObject* const shown = FaceOf(info, portal.LottedTeamColor);
    for (const auto& face : {goNormalPanel, goOffPanel, goTeam1Panel, goTeam2Panel, goTeam1OnPanel, goTeam2OnPanel})
        face->SetActive(face.Get() == shown);

    const bool isOpen = info.StatusDef == PanelStatusDef::AVAILABLE;
    const bool isCounted = info.StatusDef == PanelStatusDef::AGGREGATING;
    const bool isOver = info.StatusDef == PanelStatusDef::FINISHED;
    const bool hasLeader = isOpen && IsLead(info.SituationDef);
    imgAggregate->SetActive(isCounted);
    imgCloseIcon->SetActive(isOver && !next);
    const TeamColor own = portal.LottedTeamColor;
    imgBonus->SetActive(hasLeader && own != TeamColor::None && own != info.TakenTeamColor);

    // What there is to do, or when there will be something again.
    const CompetitionPanelData* const awaited = isOver                                       ? next
                                                : info.StatusDef == PanelStatusDef::NOT_OPEN ? &panel
                                                                                             : nullptr;
    txtPanelMission->gameObject->SetActive(!awaited);
    txtPanelMission->SetText(panel.PanelText);
    txtPanelPreparationTerm->gameObject->SetActive(awaited != nullptr);
    if (awaited) {
        txtPanelPreparationTerm->SetText(
            TextTable::GetText("competition_panel_start_time", CompetitionUtil::DateOf(awaited->StartTs)));
    }

    const bool isFought = hasLeader || (isOpen && info.SituationDef == Situation::EVEN);
    imgBarDefault->SetActive(!isFought);
    imgBarBlue->SetActive(isFought);
    imgBarRed->gameObject->SetActive(isFought);
    float lead = BarDispEvenRatio;
    if (hasLeader) lead = info.SituationDef == Situation::SUPERIOR ? BarDispSuperiorRatio : BarDispLittleSuperiorRatio;
    imgBarRed->SetFillAmount(info.TakenTeamColor == TeamColor::Blue ? 1 - lead : lead);
    buttonPanel->SetInteractable(isOpen || isCounted);
}

void CompetitionPanelDetailView::SetupUI(const CompetitionPanelData& panel, const CompetitionPanelInfoData& info) {
    missionTxt->SetText(panel.PanelText);
    achieveLabelTxt->SetText(TextTable::GetText("competition_panel_achieve_label"));
    achieveCountTxt->SetText(Util::IvraCommon::MakeFormatedStringByNum(info.AchieveCount));
    const bool isSum = panel.MissionTypeDef == PanelMissionTypeDef::TOTAL_COMBO_COUNT;
    achieveFormatTxt->SetText(
        TextTable::GetText(isSum ? "competition_panel_mission_format_2" : "competition_panel_mission_format_1"));
    bonusGo->SetActive(info.RealBonusPoint > 0);
    bonusPointTxt->SetText(Engine::Format("+{0}", {info.RealBonusPoint}));
}

void CompetitionTeamPointView::SetupUI(const CompetitionPortalData& portal) {
    gameObject->SetActive(pointImg.size() == portal.PanelInfoDatas.size());
    const TeamColor own = portal.LottedTeamColor, other = own == TeamColor::Red ? TeamColor::Blue : TeamColor::Red;
    size_t painted = 0;
    for (const TeamColor team : {own, other}) {
        for (int32_t held = portal.GetAvailableTeamPanelCount(team); held > 0 && painted < pointImg.size(); --held)
            pointImg[painted++]->SetColor(team == TeamColor::Blue ? blue : red);
    }
    const std::string count = portal.StatusDef == RoundStatusDef::AVAILABLE
                                  ? std::to_string(portal.GetAvailableTeamPanelCount(own))
                              : portal.StatusDef == RoundStatusDef::AGGREGATING ? "?"
                                                                                : "";
    pointCountTxt->SetText(
        TextTable::GetText("competition_portal_team_panel_count", {count, portal.PanelInfoDatas.size()}));
}

}  // namespace Ivra::Scenes::Competition::InfoPortal

REGISTER_COMPONENT(Ivra::Scenes::Competition::InfoPortal::CompetitionPanelView)
REGISTER_COMPONENT(Ivra::Scenes::Competition::InfoPortal::CompetitionPanelDetailView)
REGISTER_COMPONENT(Ivra::Scenes::Competition::InfoPortal::CompetitionTeamPointView)
