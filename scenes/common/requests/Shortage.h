#pragma once

#include <cstdint>
#include <functional>
#include <string>

// What is offered to a player who can't pay for what he wants to do. `closed` may be empty.
namespace Ivra::Scenes::Common::Shortage {

using Closed = std::function<void()>;

// The scene "Map.Quest.Entry.Stamina": no stamina, with the server's words for it.
void OpenStaminaShortage(int32_t resCode, const std::string& errMsg, Closed closed);
// The scene "Common.PopupItemUseStamina": something that the player has would restore it.
void OpenStaminaRecovery(Closed closed);
// The scene "Shop.CPShop".
void OpenCpShop(Closed closed);

}  // namespace Ivra::Scenes::Common::Shortage
