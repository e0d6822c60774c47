#pragma once

#include <map>
#include <string>

namespace Engine {

// Writes several secrets of the SecretStore in one go: whatever happens, all of them are there afterwards, or none. An
// empty text deletes. False when that failed.
bool StoreTogether(const std::map<std::string, std::string>& secrets);

}  // namespace Engine
