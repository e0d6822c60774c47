#pragma once

#include <functional>
#include <vector>

#include "data/store/model/CompetitionData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

// The board of the competition: its panels, what is told about one of them, and how many each team holds.
namespace Ivra::Scenes::Competition::InfoPortal {

// Where a panel lies, so that what is told about it stays on the screen.
NAMED_ENUM(PanelXPositionDef, NORMAL, LEFT, RIGHT)

// One panel. It shows who holds it and how clearly, and what there is to do for it, or when it opens.
class CompetitionPanelView : public Engine::Component {
public:
    // One of them is shown: nobody leads; nothing is known; held by a team; held clearly by the player's own team.
    Engine::Ref<Engine::SceneObject> goNormalPanel, goOffPanel, goTeam1Panel, goTeam2Panel, goTeam1OnPanel,
        goTeam2OnPanel;
    Engine::Ref<Engine::SceneObject> imgBarDefault, imgBarBlue;
    Engine::Ref<Engine::Image> imgBarRed;  // over the blue one, as far as red leads
    Engine::Ref<Engine::Text> txtPanelMission, txtPanelPreparationTerm;
    Engine::Ref<Engine::SceneObject> imgBonus, imgAggregate, imgCloseIcon;  // to catch up; being counted; over for good
    Engine::Ref<Engine::Button> buttonPanel;
    // How far the bar goes for the team that leads.
    float BarDispSuperiorRatio = 0.8f, BarDispLittleSuperiorRatio = 0.6f, BarDispEvenRatio = 0.5f;
    PanelXPositionDef panelXPositionDef = PanelXPositionDef::NORMAL;
    RECORD(CompetitionPanelView, goNormalPanel, goOffPanel, goTeam1Panel, goTeam2Panel, goTeam1OnPanel, goTeam2OnPanel,
           imgBarDefault, imgBarBlue, imgBarRed, txtPanelMission, txtPanelPreparationTerm, imgBonus, imgAggregate,
           imgCloseIcon, buttonPanel, BarDispSuperiorRatio, BarDispLittleSuperiorRatio, BarDispEvenRatio,
           panelXPositionDef)

    // `next` is the panel in the next round's place, if there is one.
    void SetupUI(const CompetitionPortalData& portal, const CompetitionPanelData& panel,
                 const CompetitionPanelData* next, const CompetitionPanelInfoData& info);

private:
    Engine::SceneObject* FaceOf(const CompetitionPanelInfoData& info, TeamColor own) const;
};

// What there is to do for the panel that was tapped, and how much the player has done.
class CompetitionPanelDetailView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> missionTxt, achieveLabelTxt, achieveFormatTxt, achieveCountTxt, bonusPointTxt;
    Engine::Ref<Engine::SceneObject> bonusGo;
    Engine::Ref<Engine::Transform> pointer;  // to the panel that was tapped
    RECORD(CompetitionPanelDetailView, missionTxt, achieveLabelTxt, achieveFormatTxt, achieveCountTxt, bonusPointTxt,
           bonusGo, pointer)

    void SetupUI(const CompetitionPanelData& panel, const CompetitionPanelInfoData& info);
};

// A mark for each panel, in the colour of the team that holds it: the player's own team first.
class CompetitionTeamPointView : public Engine::Component {
public:
    std::vector<Engine::Ref<Engine::Image>> pointImg;
    Engine::Color red, blue;
    Engine::Ref<Engine::Text> pointCountTxt;
    RECORD(CompetitionTeamPointView, pointImg, red, blue, pointCountTxt)

    void SetupUI(const CompetitionPortalData& portal);
};

}  // namespace Ivra::Scenes::Competition::InfoPortal
