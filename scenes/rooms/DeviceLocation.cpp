#include "scenes/rooms/DeviceLocation.h"

#include "data/context/PlatformServices.h"
#include "data/util/RuntimePermissionHelper.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes::Common {

using Util::Context;
using Helper = Util::RuntimePermissionHelper;

namespace {

constexpr const char* kPermission = DeviceLocation::ANDROID_PERMISSION_ACCESS_FINE_LOCATION;

bool HasLocationService() {
    return Helper::IsAndroidMOrGreater() || Util::PlatformServices::current.isLocationEnabledByUser();
}

}  // namespace

void DeviceLocation::Find(Finished finished) {
    if (!HasLocationService()) return finished(false);
    finished_ = std::move(finished);
    Begin();
}

void DeviceLocation::Need(Finished finished) {
    isNeeded_ = true;
    finished_ = std::move(finished);
    Begin();
}

void DeviceLocation::Begin() {
    if (!Helper::IsAndroidMOrGreater() || Helper::HasPermission(kPermission)) return mode_->init(State::Location);
    mode_->init(Helper::ShouldShowRequestPermissionRationale(kPermission) ? State::ConfirmPermissionSecond
                                                                          : State::ConfirmPermissionFirst);
}

std::function<void()> DeviceLocation::ChangeState(State state) {
    return [self = Engine::Ref<DeviceLocation>(this), state] {
        if (self) self->mode_->set(state);
    };
}

void DeviceLocation::ConfirmPermissionFirst_Init() {
    Helper::ShowPermissionCheckFirstDialog(ChangeState(State::Permission));
}

void DeviceLocation::Permission_Init() { Helper::StartRuntimePermission(kPermission); }

void DeviceLocation::Permission_Proc() {
    if (Helper::permissionRequestWait_) return;
    const bool hasRefused =
        !Helper::HasPermission(kPermission) && Helper::ShouldShowRequestPermissionRationale(kPermission);
    mode_->set(hasRefused ? State::ConfirmPermissionSecond : State::Location);
}

void DeviceLocation::ConfirmPermissionSecond_Init() {
    Helper::ShowPermissionCheckSecondDialog(ChangeState(State::PermissionForce));
}

void DeviceLocation::PermissionForce_Init() { Helper::StartForceRequestPermission(kPermission); }

void DeviceLocation::PermissionForce_Proc() {
    if (Helper::permissionRequestWait_) return;
    const bool isOver =
        !Helper::HasPermission(kPermission) && !Helper::ShouldShowRequestPermissionRationale(kPermission);
    mode_->set(isOver ? State::PermissionDisable : State::Location);
}

void DeviceLocation::PermissionDisable_Init() {
    screen_ = ZLKIT::Scene::Manager::CurrentScene();
    Helper::ShowPermissionDisableDialog();
}

// Goes on when the dialog has gone.
void DeviceLocation::PermissionDisable_Proc() {
    const bool isOnTop = ZLKIT::Scene::Manager::CurrentScene() == screen_;
    if (!isOnTop) isCovered_ = true;
    if (isOnTop && isCovered_) mode_->set(State::Location);
}

void DeviceLocation::Location_Init() {
    screen_ = nullptr;
    const std::function<void()> found = [finished = finished_] { finished(true); };
    const std::function<void(Context::LocationFailType)> failed = [this](Context::LocationFailType why) {
        OnFailed(why);
    };
    StartRoutine(Context::LocationServiceStart(found, failed));
}

void DeviceLocation::OnFailed(Context::LocationFailType why) {
    using Why = Context::LocationFailType;
    const Finished finished = finished_;
    if (!isNeeded_) return Context::OpenNoLocationDialog(why, [finished] { finished(false); });
    const char* const message = why == Why::TimedOut      ? "multi_room_location_timeout_near"
                                : why == Why::StatusFaild ? "multi_room_location_failed_near"
                                                          : "multi_room_location_diable_near";
    using ZLKIT::Text::Manager;
    ZLKIT::Scene::Manager::AddScene("Common.Dialog", std::make_shared<Dialog::Argument>(
                                                         Manager::GetText("common_confirm"), Manager::GetText(message),
                                                         [finished](int32_t) { finished(false); }, Dialog::Size::Medium,
                                                         false, Dialog::Buttons{Dialog::Button::Close()}));
}

// Back from the system's question.
void DeviceLocation::OnPause(bool isPaused) {
    if (!isPaused) Helper::permissionRequestWait_ = false;
}

}  // namespace Ivra::Scenes::Common
