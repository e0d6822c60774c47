#include "scenes/common/room_list/DeviceLocation.h"

#include <memory>

#include "data/context/PlatformServices.h"
#include "data/util/RuntimePermissionHelper.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes::Common {

using Util::Context;
using Helper = Util::RuntimePermissionHelper;

namespace {

constexpr const char* kPermission = "android.permission.ACCESS_FINE_LOCATION";

bool HasLocationService() {
    return Helper::IsAndroidMOrGreater() || Util::PlatformServices::current.isLocationEnabledByUser();
}

}  // namespace

void DeviceLocation::Find(Finished finished) {
    if (!HasLocationService()) return finished(false);
    StartRoutine(Look([finished] { finished(true); },
                      [finished](Context::LocationFailType why) {
                          Context::OpenNoLocationDialog(why, [finished] { finished(false); });
                      }));
}

void DeviceLocation::Need(Finished finished) {
    using Why = Context::LocationFailType;
    StartRoutine(Look([finished] { finished(true); },
                      [finished](Why why) {
                          const char* const message = why == Why::TimedOut      ? "multi_room_location_timeout_near"
                                                      : why == Why::StatusFaild ? "multi_room_location_failed_near"
                                                                                : "multi_room_location_diable_near";
                          using ZLKIT::Text::Manager;
                          ZLKIT::Scene::Manager::AddScene(
                              "Common.Dialog", std::make_shared<Dialog::Argument>(
                                                   Manager::GetText("common_confirm"), Manager::GetText(message),
                                                   [finished](int32_t) { finished(false); }, Dialog::Size::Medium,
                                                   false, Dialog::Buttons{Dialog::Button::Close()}));
                      }));
}

Engine::Routine DeviceLocation::Look(std::function<void()> found, Failed failed) {
    if (Helper::IsAndroidMOrGreater() && !Helper::HasPermission(kPermission)) co_await AskForPermission();
    co_await Context::LocationServiceStart(std::move(found), std::move(failed));
}

// First the player reads what it is for, then the system asks him. Whoever has refused before reads another text, and
// whoever never wants to be asked again is shown the way to the system's settings.
Engine::Routine DeviceLocation::AskForPermission() {
    const auto hasRead = std::make_shared<bool>(false);
    const std::function<void()> read = [hasRead] { *hasRead = true; };
    bool hasRefused = Helper::ShouldShowRequestPermissionRationale(kPermission);
    if (!hasRefused) {
        Helper::ShowPermissionCheckFirstDialog(read);
        while (!*hasRead) co_await Engine::NextFrame{};
        Helper::StartRuntimePermission(kPermission);
        while (Helper::permissionRequestWait_) co_await Engine::NextFrame{};
        hasRefused = !Helper::HasPermission(kPermission) && Helper::ShouldShowRequestPermissionRationale(kPermission);
        if (!hasRefused) co_return;
    }
    *hasRead = false;
    Helper::ShowPermissionCheckSecondDialog(read);
    while (!*hasRead) co_await Engine::NextFrame{};
    Helper::StartForceRequestPermission(kPermission);
    while (Helper::permissionRequestWait_) co_await Engine::NextFrame{};
    if (Helper::HasPermission(kPermission) || Helper::ShouldShowRequestPermissionRationale(kPermission)) co_return;

    const auto screen = ZLKIT::Scene::Manager::CurrentScene();
    Helper::ShowPermissionDisableDialog();
    while (ZLKIT::Scene::Manager::CurrentScene() == screen) co_await Engine::NextFrame{};
    while (ZLKIT::Scene::Manager::CurrentScene() != screen) co_await Engine::NextFrame{};
}

// Back from the system's question.
void DeviceLocation::OnPause(bool isPaused) {
    if (!isPaused) Helper::permissionRequestWait_ = false;
}

}  // namespace Ivra::Scenes::Common
