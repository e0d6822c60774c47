#pragma once

#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/competition/Arguments.h"
#include "scenes/competition/portal/Panels.h"

// The scene "Competition.InfoPortal": the board of the round that runs, the player's team, and the ways to the schedule
// and to what has been. The board stays as the server told it until the player comes again.
namespace Ivra::Scenes::Competition::InfoPortal {

class Model : public IVKT::Scene::ModelBase {
public:
    CompetitionPtr competitionData;
    std::shared_ptr<CompetitionPortalData> PortalData;
};

class View : public IVKT::Scene::ViewBase {
public:
    using Button = IVKT::Scene::UI::ButtonCommon;

    Engine::Ref<Button> scheduleButton, historyButton;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> helpButton, homeButton;
    std::vector<Engine::Ref<CompetitionPanelView>> panelViews;  // in the order of the panels' numbers
    Engine::Ref<CompetitionPanelDetailView> panelDetailView;
    Engine::Ref<Engine::Button> panelDetailCloseButton;
    Engine::Ref<Engine::Text> roundTxt, termTxt, teamTxt, teamNameTxt, noTeamTxt;
    Engine::Ref<Engine::SceneObject> goTerm, teamTop;
    Engine::Ref<Engine::SceneObject> teamRedBackImg, teamBlueBackImg, thankYouImg;  // the last when all is over
    Engine::Ref<Engine::Image> teamIconImg;
    Engine::Ref<CompetitionTeamPointView> teamPointView;
    RECORD(View, scheduleButton, historyButton, helpButton, homeButton, panelViews, panelDetailView,
           panelDetailCloseButton, roundTxt, termTxt, teamTxt, teamNameTxt, noTeamTxt, goTerm, teamTop, teamRedBackImg,
           teamBlueBackImg, thankYouImg, teamIconImg, teamPointView)

    void SetupUI(const CompetitionData& competition, const CompetitionPortalData& portal);
    // Beside the panel that was tapped.
    void UpdatePanelDetailView(const CompetitionPanelView& tapped, const CompetitionPanelData& panel,
                               const CompetitionPanelInfoData& info);
    void ClosePanelDetailView();

private:
    void SetupTerm(const CompetitionPortalData& portal, const CompetitionRoundData& round,
                   const CompetitionRoundData* next);
    void SetupTeam(const CompetitionPortalData& portal, const CompetitionRoundData& round, bool isLast);
};

class Control : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<Model> model_;

    void OnStart();
    void OnOverrideDestroy();

private:
    void Bind();
    void CallbackRequestPortal();

    Engine::Ref<View> view_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        model_->competitionData = std::move(argument->competitionData);
    }
};

}  // namespace Ivra::Scenes::Competition::InfoPortal
