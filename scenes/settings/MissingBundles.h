#pragma once

#include <string>
#include <vector>

namespace Ivra::Scenes::Setting {

// Leaves for the scene that downloads whatever the device lacks of these tags and categories.
void FetchMissingBundles(const std::vector<std::string>& tags, const std::vector<std::string>& categories);
// Asks the player first; then everything comes but the voices.
void OfferBatchDownload();

}  // namespace Ivra::Scenes::Setting
