#pragma once

#include <functional>

#include "data/context/Context.h"
#include "engine/object/Component.h"

namespace Ivra::Scenes::Common {

// Looks for the device before a screen offers rooms of players nearby. The player is asked for the permission, as often as
// the system wants it, and hears why the device can't be found. Where nothing can find it, as on any desktop, he isn't
// troubled at all. The place itself goes to the rooms' manager.
//
//   gameObject->AddComponent<DeviceLocation>()->Find([this](bool isFound) { ... });
class DeviceLocation : public Engine::Component {
public:
    using Finished = std::function<void(bool isFound)>;
    void Find(Finished finished);
    // The same where nothing can be done without the place: the player hears why on any machine.
    void Need(Finished finished);

protected:
    void OnPause(bool isPaused) override;

private:
    using Failed = std::function<void(Util::Context::LocationFailType)>;
    Engine::Routine Look(std::function<void()> found, Failed failed);
    Engine::Routine AskForPermission();
};

}  // namespace Ivra::Scenes::Common
