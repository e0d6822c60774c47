#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Value.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Http::Result {
struct RewardItem;
}

// The exchange: the player gives things, or the luck of his cards, for other things. "Map.Exchange.ExchangeList" lists
// the shops, "Map.Exchange" what one of them offers; from there he chooses how often, and whose luck he gives. Both are
// overlays. How other screens open them:
namespace Ivra::Scenes::Map::Exchange {

// What a shop takes.
enum class CatalogType : int32_t { Default, Luck };

struct Argument : Engine::Boxed {
    Argument(int32_t shopId, int32_t type, Common::Dialog::Closed callback = {})
        : shopId_(shopId), gameDefExchangeShopType_(static_cast<CatalogType>(type)), callback(std::move(callback)) {}

    int32_t shopId_;
    CatalogType gameDefExchangeShopType_;
    Common::Dialog::Closed callback;
};

// Without an argument, "Map.Exchange.ExchangeList" lists all shops.
namespace ExchangeList {
struct Argument : Engine::Boxed {
    explicit Argument(int32_t EventPortalId) : EventPortalId(EventPortalId) {}

    int32_t EventPortalId;  // only the shops of this event; 0: all
};
}  // namespace ExchangeList

// The overlay "Map.Exchange.ItemSetList": several things at once, such as those in a pack.
namespace ItemSetList {
struct Argument : Engine::Boxed {
    using Items = std::vector<std::shared_ptr<Http::Result::RewardItem>>;

    Argument(Items items, bool isFailed, std::string title, Common::Dialog::Closed callback = {})
        : items(std::move(items)), isFailed_(isFailed), title_(std::move(title)), callback(std::move(callback)) {}

    Items items;
    bool isFailed_;  // they found no room with the player
    std::string title_;
    Common::Dialog::Closed callback;
};
// What the player has just received, or couldn't.
void Open(const Argument::Items& items, bool isFailed, const std::function<void()>& closed);
}  // namespace ItemSetList

}  // namespace Ivra::Scenes::Map::Exchange
