#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Ivra::Util {

// Asks the player for a permission of the system, such as the one to know where the device is. Screens drive it: they
// start the flow, wait while a request is open, look again when the application comes back to the front, and show one
// of the dialogs here when the player has refused.
class RuntimePermissionHelper {
public:
    // A request is open. Whoever waits for it clears this when the application comes back to the front.
    static inline bool permissionRequestWait_ = false;
    // The flow can't go on: the system failed, or wants the reason explained to the player first.
    static inline bool isException_ = false;
    static inline std::string permission_;  // that of the present flow

    // Whether the system lets players decide while the application runs.
    static bool IsAndroidMOrGreater();
    static bool HasPermission(const std::string& permission);
    static bool ShouldShowRequestPermissionRationale(const std::string& permission);
    static void RequestPermission(const std::vector<std::string>& permissiions);

    static void StartRuntimePermission(const std::string& permission);
    // Asks even though the player has refused before.
    static void StartForceRequestPermission(const std::string& permission);

    static void ShowPermissionCheckFirstDialog(std::function<void()> OnClickAction);
    static void ShowPermissionCheckSecondDialog(std::function<void()> OnClickAction);
    static void ShowPermissionCheckCommonDialog(const std::string& title, const std::string& message,
                                                std::function<void()> OnClickAction);
    // Leads to the system's page where the permission can still be given.
    static void ShowPermissionDisableDialog();

private:
    static void Start(const std::string& permission);
};

// Some systems want players to agree before they are followed across applications. Those that the client runs on don't:
// only their version is logged.
struct AppTrackingPermissionHelper {
    static void AppTrackingStatusExecute();
};

}  // namespace Ivra::Util
