#pragma once

#include <functional>
#include <memory>

#include "engine/base/Value.h"

namespace Ivra::Scenes::Common {
struct QuestSelect;
}

// How other screens open the overlay "Map.Quest.Multi", the way into a quest with other players.
namespace Ivra::Scenes::Map::Quest::Multi {

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Common::QuestSelect> quest, std::function<void()> callback)
        : quest_select(std::move(quest)), callback(std::move(callback)) {}

    std::shared_ptr<Common::QuestSelect> quest_select;
    std::function<void()> callback;  // the overlay has gone
};

}  // namespace Ivra::Scenes::Map::Quest::Multi
