#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Value.h"

// How other screens open the overlay "Common.Stamp.Edit", where the player chooses the stamps that he sends to others.
namespace Ivra::Scenes::Common::Stamp::Edit {

struct Argument : Engine::Boxed {
    Argument(std::function<void(int32_t)> closed, bool isRequiredShopStamp, bool isShopStampDisp)
        : closed(std::move(closed)), isRequiredShopStamp(isRequiredShopStamp), isShopStampDisp(isShopStampDisp) {}

    std::function<void(int32_t)> closed;
    bool isRequiredShopStamp;  // asks the server what can be bought
    bool isShopStampDisp;      // shows it
};

}  // namespace Ivra::Scenes::Common::Stamp::Edit
