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
};

}  // namespace Ivra::Scenes::Result::Amulet
