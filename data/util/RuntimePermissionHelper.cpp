#include "data/util/RuntimePermissionHelper.h"

#include <exception>

#include "data/context/PlatformServices.h"
#include "data/context/ScreenServices.h"
#include "data/util/OSVersion.h"
#include "engine/base/Log.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Util {

using Color = ScreenServices::Button::Color;
using ZLKIT::Text::Manager;

namespace {

constexpr int32_t kFirstSdkThatAsks = 23;

// What the system answers; false after any failure of it.
template <class Call>
bool Ask(const Call& call) {
    try {
        return call(PlatformServices::current);
    } catch (const std::exception&) {
        RuntimePermissionHelper::isException_ = true;
        return false;
    }
}

void OpenDialog(const std::string& title, const std::string& message, std::vector<ScreenServices::Button> buttons) {
    ScreenServices::current.openDialog({.title = title,
                                        .msg = message,
                                        .buttons = std::move(buttons),
                                        .hasBaseDeco = false,
                                        .isCloseBtn = false,
                                        .closed = {}});
}

}  // namespace

bool RuntimePermissionHelper::IsAndroidMOrGreater() {
    return Ask([](const auto& system) { return system.sdkVersion() >= kFirstSdkThatAsks; });
}

bool RuntimePermissionHelper::HasPermission(const std::string& permission) {
    return IsAndroidMOrGreater() && Ask([&](const auto& system) { return system.checkSelfPermission(permission); });
}

bool RuntimePermissionHelper::ShouldShowRequestPermissionRationale(const std::string& permission) {
    return IsAndroidMOrGreater() &&
           Ask([&](const auto& system) { return system.shouldShowRequestPermissionRationale(permission); });
}

void RuntimePermissionHelper::RequestPermission(const std::vector<std::string>& permissiions) {
    if (!IsAndroidMOrGreater()) return;
    permissionRequestWait_ = Ask([&](const auto& system) { return system.requestPermissions(permissiions), true; });
}

void RuntimePermissionHelper::Start(const std::string& permission) {
    isException_ = false;
    permissionRequestWait_ = false;
    permission_ = permission;
}

void RuntimePermissionHelper::StartRuntimePermission(const std::string& permission) {
    Start(permission);
    if (HasPermission(permission)) return;
    if (ShouldShowRequestPermissionRationale(permission)) {
        isException_ = true;
    } else {
        RequestPermission({permission});
    }
}

void RuntimePermissionHelper::StartForceRequestPermission(const std::string& permission) {
    Start(permission);
    RequestPermission({permission});
}

void RuntimePermissionHelper::ShowPermissionCheckFirstDialog(std::function<void()> OnClickAction) {
    ShowPermissionCheckCommonDialog(Manager::GetText("multi_room_permission_confirm_title"),
                                    Manager::GetText("multi_room_permission_confirm"), std::move(OnClickAction));
}

void RuntimePermissionHelper::ShowPermissionCheckSecondDialog(std::function<void()> OnClickAction) {
    ShowPermissionCheckCommonDialog(Manager::GetText("multi_room_permission_confirm_disable_title"),
                                    Manager::GetText("multi_room_permission_confirm_disable"),
                                    std::move(OnClickAction));
}

void RuntimePermissionHelper::ShowPermissionCheckCommonDialog(const std::string& title, const std::string& message,
                                                              std::function<void()> OnClickAction) {
    OpenDialog(title, message, {{Manager::GetText("common_ok"), Color::Red, std::move(OnClickAction)}});
}

void RuntimePermissionHelper::ShowPermissionDisableDialog() {
    const auto openSettings = [] { Ask([](const auto& system) { return system.openApplicationSettings(), true; }); };
    OpenDialog(Manager::GetText("multi_room_permission_ignore_title"), Manager::GetText("multi_room_permission_ignore"),
               {{Manager::GetText("common_close"), Color::Brown, {}},
                {Manager::GetText("multi_room_permission_setting_btn"), Color::Red, openSettings}});
}

void AppTrackingPermissionHelper::AppTrackingStatusExecute() {
    const std::string version = OS::OSVersion::GetOSVersion();
    Engine::Log::Info("[idfa] AppTrackingStatusExecute == " + version);
    const auto numbers = OS::OSVersion::GenerateOSVersionInts(version);
    if (numbers.empty()) return;
    Engine::Log::Info("[idfa] osVersionInt == " + std::to_string(numbers.size()));
    Engine::Log::Info("[idfa] majorOsVersionValue == " + std::to_string(numbers[0]));
}

}  // namespace Ivra::Util
