#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Ivra::Util::OS {

struct OSVersion {
    // "Linux 6.1.0-13-amd64", "Android OS 11 / API-30"
    static std::string GetOSVersion();
    // The numbers of the first version in the text (by default the system's own): {8, 1, 0} for "Android OS 8.1.0".
    // What is no number counts as 0. Empty when the text has no version.
    static std::vector<int32_t> GenerateOSVersionInts(const std::optional<std::string>& osVersion = {});
};

}  // namespace Ivra::Util::OS
