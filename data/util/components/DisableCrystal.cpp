/*
 * Starts a routine on the first frame that waits `startTime` seconds, then deactivates the listed
 * objects, passing over those that are gone by then.
 */
#include "data/util/components/DisableCrystal.h"

#include "engine/object/ClassRegistry.h"

namespace {

// The list is taken by value, since the routine goes on after `OnFirstFrame` has returned.
Engine::Routine SwitchOff(std::vector<Engine::Ref<Engine::SceneObject>> objects, float seconds) {
    co_await Engine::Seconds{seconds};
    for (const auto& object : objects) {
        if (object) object->SetActive(false);
    }
}

}  // namespace

void DisableCrystal::OnFirstFrame() { StartRoutine(SwitchOff(objs, startTime)); }

REGISTER_COMPONENT(DisableCrystal)
