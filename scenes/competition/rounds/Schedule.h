#pragma once

#include "scenes/competition/rounds/Rounds.h"

// The scene "Competition.InfoPortal.Schedule": when the rounds are, and their teams. Those of rounds to come are a
// secret.
namespace Ivra::Scenes::Competition::InfoPortal::Schedule {

class RoundTeamPanel : public Engine::Component {
public:
    Engine::Ref<Engine::Text> teamNameTxt;
    Engine::Ref<Engine::Image> teamIconImg;
    Engine::Ref<Engine::SceneObject> hideTeamIconImg;
    RECORD(RoundTeamPanel, teamNameTxt, teamIconImg, hideTeamIconImg)
};

class Model : public RoundsModel {};

class View : public RoundsView {
public:
    std::vector<Engine::Ref<RoundTeamPanel>> roundTeamPanel;  // by the teams' numbers
    Engine::Ref<Engine::Text> openTimeLabelTxt, openTimeTxt;
    DERIVED_RECORD(View, RoundsView, roundTeamPanel, openTimeLabelTxt, openTimeTxt)

    void UpdateScheduleView(const RoundsArgument& rounds, int32_t round);
};

class Control : public RoundsControl<View> {
public:
    void OnStart() override;
};

class Scene : public RoundsScene {};

}  // namespace Ivra::Scenes::Competition::InfoPortal::Schedule
