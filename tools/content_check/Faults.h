#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace ContentCheck {

// Everything that is wrong with the master tables of a folder, each in one line that names the row.
// What rows say about each other is looked at only when every row by itself is sound.
std::vector<std::string> FindFaults(const std::filesystem::path& folder);

}  // namespace ContentCheck
