#pragma once

#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/competition/Arguments.h"

namespace Ivra::Scenes::Competition {
struct CompetitionRoundData;
struct CompetitionTeamData;
}  // namespace Ivra::Scenes::Competition

// The scene "Competition.LotteryTeam": the player is drawn into a team for a round. He sees both teams, draws, and
// learns which is his. The scene stays until whoever opened it leads on.
namespace Ivra::Scenes::Competition::LotteryTeam {

class Model : public IVKT::Scene::ModelBase {
public:
    std::shared_ptr<Argument> argument;
};

// One of the two teams.
class TeamPanelView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> TeamName;
    Engine::Ref<Engine::Image> icon;
    RECORD(TeamPanelView, TeamName, icon)
};

class View : public IVKT::Scene::ViewBase {
public:
    using Button = IVKT::Scene::UI::ButtonCommon;

    // Three pages, one after the other: the teams, the draw, the player's team.
    Engine::Ref<Engine::SceneObject> vsDialog, lottery, checkDialog;

    Engine::Ref<Engine::Text> title, message;
    std::vector<Engine::Ref<TeamPanelView>> teamView;
    Engine::Ref<Button> vsNextButton, helpButton;

    Engine::Ref<Button> startButton, nextButton;
    Engine::Ref<Engine::Animator> lotteryAnim;  // "open_lottery" turns the slip over
    Engine::Ref<Engine::Image> lottedTeamIcon;
    Engine::Ref<Engine::SceneObject> lottedColorRed, lottedColorBlue;

    Engine::Ref<Engine::Text> checkTitle, checkMessage, teamName;
    Engine::Ref<Engine::Image> teamIcon;
    Engine::Ref<Engine::SceneObject> teamBgRed, teamBgBlue;
    Engine::Ref<Button> closeButton;
    RECORD(View, vsDialog, lottery, checkDialog, title, message, teamView, vsNextButton, helpButton, startButton,
           nextButton, lotteryAnim, lottedTeamIcon, lottedColorRed, lottedColorBlue, checkTitle, checkMessage, teamName,
           teamIcon, teamBgRed, teamBgBlue, closeButton)

    void ShowTeams(const CompetitionRoundData& round);
    void ShowLottery();
    void StartLotteryAnim(const CompetitionTeamData& team);
    void ShowTeam(const CompetitionTeamData& team);

private:
    void ShowPage(const Engine::SceneObject* page);
    Engine::Routine ShowNextButton();
};

class Control : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<Model> model_;

    void OnStart();
    void OnOverrideDestroy();

private:
    void OnStartLottery();
    void CallbackRequestLotteryTeam(int32_t team);
    void Close();

    Engine::Ref<View> view_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnStartScene() override { control_->OnStart(); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        model_->argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Competition::LotteryTeam
