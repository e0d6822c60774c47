#pragma once

#include <vector>

#include "engine/object/Component.h"

// Switches objects off some time after the start.
class DisableCrystal : public Engine::Component {
public:
    float startTime = 0;  // seconds
    std::vector<Engine::Ref<Engine::SceneObject>> objs;
    RECORD(DisableCrystal, startTime, objs)

protected:
    void OnFirstFrame() override;
};
