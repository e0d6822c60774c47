#pragma once

#include <functional>
#include <string_view>

namespace ZLKIT::Http {

// Whether the device has a network at all. What lies on this machine is always within reach.
class Network {
public:
    static bool IsReachable(std::string_view address);
    // Answers in place of the device; tests play without a network this way. An empty function brings the device back.
    static void SetProbe(std::function<bool()> probe);
};

}  // namespace ZLKIT::Http
