#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Value.h"

namespace Ivra::Scenes::Common {
class BattleData;
}

// What the battle's dialogs are opened with.
namespace Ivra::Scenes::Battle {

namespace Menu {
struct Argument : Engine::Boxed {
    explicit Argument(std::function<void(int32_t button)> closed) : closed(std::move(closed)) {}
    std::function<void(int32_t button)> closed;  // closes the menu
};
}  // namespace Menu

namespace Continue {
struct Argument : Engine::Boxed {
    std::function<void()> callback;  // when the dialog is gone; may be none
};
namespace Hint {
struct Argument : Engine::Boxed {
    bool isRecommend = false;
    std::vector<int32_t> cardIds;  // of the characters that the quest recommends
};
}  // namespace Hint
namespace Disconnect {
struct Argument : Engine::Boxed {
    std::string reason;             // for which the player is alone, as he reads it
    std::function<void()> execute;  // the battle goes on alone
};
}  // namespace Disconnect
}  // namespace Continue

namespace ExtraEncount {
struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Common::BattleData> battle, std::function<void(int32_t)> callback)
        : battleData(std::move(battle)), callback(std::move(callback)) {}
    std::shared_ptr<Common::BattleData> battleData;
    std::function<void(int32_t)> callback;
};
}  // namespace ExtraEncount

}  // namespace Ivra::Scenes::Battle
