#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace Ivra::Util {

// Where the device was found.
struct LocationReading {
    float latitude = 0, longitude = 0, altitude = 0;
    float horizontalAccuracy = 0, verticalAccuracy = 0;
    double timestamp = 0;
};

// What phones offer and a desktop doesn't. This is how the client asks for it; the answer here is "not available". A
// version for phones, or a later part of the client, fills in what it has before the first frame.
struct PlatformServices {
    // Whom crash reports name: the public user id and the player's name.
    std::function<void(const std::string& userId)> setCrashReportUserId = [](const std::string&) {};
    std::function<void(const std::string& name)> setCrashReportUserName = [](const std::string&) {};

    // Finds the device. Since version 12 of the system a library of its own does it, before that the system.
    struct Location {
        enum class Status { Initializing, Running, Failed };
        std::function<void()> start = [] {};
        std::function<void()> stop = [] {};
        std::function<Status()> status = [] { return Status::Failed; };
        std::function<LocationReading()> lastReading = [] { return LocationReading{}; };
    };
    Location locationLibrary, locationService;
    std::function<bool()> isLocationEnabledByUser = [] { return false; };

    // Permissions that the player gives while the client runs, by the system's names for them. All may throw.
    std::function<int32_t()> sdkVersion = [] { return 0; };  // asking began with 23
    std::function<bool(const std::string& permission)> checkSelfPermission = [](const std::string&) { return false; };
    std::function<bool(const std::string& permission)> shouldShowRequestPermissionRationale = [](const std::string&) {
        return false;
    };
    std::function<void(const std::vector<std::string>& permissions)> requestPermissions =
        [](const std::vector<std::string>&) {};
    std::function<void()> openApplicationSettings = [] {};

    static PlatformServices current;
};

}  // namespace Ivra::Util
