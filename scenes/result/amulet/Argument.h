#pragma once

#include <memory>
#include <vector>

#include "engine/base/Value.h"

namespace Ivra::Http::Result {
struct RewardItem;
}

namespace Ivra::Scenes::Result::Amulet {

// What "Result.Amulet" is opened with: the amulets that a battle has brought, for the player to choose from.
struct Argument : Engine::Boxed {
    std::vector<std::shared_ptr<Http::Result::RewardItem>> items;

    // Those that wait for their choice on this device, for which "Result.Amulet" deletes them; nullptr without any.
    static std::shared_ptr<Argument> OfStored();
};

}  // namespace Ivra::Scenes::Result::Amulet
