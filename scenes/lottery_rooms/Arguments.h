#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Value.h"

// How the ways into a lottery room are opened; all for one lottery.
namespace Ivra::Scenes::Gacha::Multi {

struct EntryArgument : Engine::Boxed {
    explicit EntryArgument(int32_t gachaId, std::function<void()> callback = nullptr)
        : GachaId(gachaId), Callback(std::move(callback)) {}

    int32_t GachaId;
    std::function<void()> Callback;  // "Gacha.Multi.HostOrGuest" has gone
};

namespace HostOrGuest {
using Argument = EntryArgument;
}
namespace RoomCreate {
using Argument = EntryArgument;
}
namespace RoomList {
using Argument = EntryArgument;
}

}  // namespace Ivra::Scenes::Gacha::Multi
