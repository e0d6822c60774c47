#pragma once

#include <functional>
#include <optional>

#include "scenes/common/card_get/Scene.h"

namespace Ivra::Http::Result {
struct RewardItem;
}

namespace Ivra::Scenes::Common {

// How the player sees that he has got something, wherever he gets it: a character introduces itself, anything else is
// announced in a small window. The data store has it already.
class RewardShow {
public:
    // `closed` comes once in any case; at once when there is nothing to show.
    static void Open(const Http::Result::RewardItem& reward, std::function<void()> closed);

    // What "Common.CardGet" needs for a card; nothing for everything else.
    static std::optional<CardGet::Gift> GiftOf(const Http::Result::RewardItem& reward);
};

}  // namespace Ivra::Scenes::Common
