#pragma once

#include "engine/ui/Button.h"

namespace Ivra::Scenes::Home {

// The way to the trials that are closed now, and can be opened again for points.
class ButtonTrialLibrary : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> _trialLibraryBadge, _labelCampaign;
    RECORD(ButtonTrialLibrary, _trialLibraryBadge, _labelCampaign)

protected:
    void OnCreate() override;
    void OnFrame() override;
};

// The way to the timetable of the trials to come.
class ButtonTrialSchedule : public Engine::Component {
public:
    RECORD(ButtonTrialSchedule)

protected:
    void OnCreate() override;
};

}  // namespace Ivra::Scenes::Home
