#pragma once

#include <functional>
#include <memory>

#include "data/context/Context.h"
#include "engine/object/Component.h"
#include "framework/core/state/Mode.h"

namespace ZLKIT::Scene {
class Base;
}

namespace Ivra::Scenes::Common {

// Looks for the device before a screen offers rooms of players nearby. The player is asked for the permission, as often
// as the system wants it, and hears why the device can't be found. Where nothing can find it, as on any desktop, he
// isn't troubled at all. The place itself goes to the rooms' manager.
//
//   gameObject->AddComponent<DeviceLocation>()->Find([this](bool isFound) { ... });
class DeviceLocation : public Engine::Component {
public:
    static constexpr const char* ANDROID_PERMISSION_ACCESS_FINE_LOCATION = "android.permission.ACCESS_FINE_LOCATION";

    // First the player reads what the permission is for, then the system asks him. Whoever has refused before reads
    // another text, and whoever never wants to be asked again is shown the way to the system's settings. All ways end
    // with Location.
    STATES(State, None, ConfirmPermissionFirst, Permission, ConfirmPermissionSecond, PermissionForce, PermissionDisable,
           Location)

    using Finished = std::function<void(bool isFound)>;
    void Find(Finished finished);
    // The same where nothing can be done without the place: the player hears why on any machine.
    void Need(Finished finished);

protected:
    void OnCreate() override { mode_ = ZLKIT::Common::Mode::create<State>(this); }
    void OnFrame() override { mode_->proc(); }
    void OnPause(bool isPaused) override;

private:
    void Begin();
    void ConfirmPermissionFirst_Init();
    void Permission_Init();
    void Permission_Proc();
    void ConfirmPermissionSecond_Init();
    void PermissionForce_Init();
    void PermissionForce_Proc();
    void PermissionDisable_Init();
    void PermissionDisable_Proc();
    void Location_Init();
    // For a button of a dialog, which may outlive this.
    std::function<void()> ChangeState(State state);
    void OnFailed(Util::Context::LocationFailType why);

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Finished finished_;
    bool isNeeded_ = false;
    std::shared_ptr<ZLKIT::Scene::Base> screen_;  // above which the way to the settings is shown
    bool isCovered_ = false;
};

}  // namespace Ivra::Scenes::Common
