#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace Ivra::Scenes::Common {

// What is offered to a player who can't pay for what he wants to do. The screens that sell or restore it fill this in
// at start; without them the player reads what is missing. `closed` may be empty.
struct ShortageServices {
    using Closed = std::function<void()>;

    // The scene "Map.Quest.Entry.Stamina": no stamina, with the server's words for it.
    std::function<void(int32_t resCode, const std::string& errMsg, Closed closed)> openStaminaShortage;
    // The scene "Common.PopupItemUseStamina": something that the player has would restore it.
    std::function<void(Closed closed)> openStaminaRecovery;
    // The scene "Shop.CPShop".
    std::function<void(Closed closed)> openCpShop;

    static ShortageServices current;
};

}  // namespace Ivra::Scenes::Common
