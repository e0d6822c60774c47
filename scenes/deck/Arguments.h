#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Value.h"

namespace Ivra::Http::User {
struct EquipItem;
}
namespace Ivra::Scenes::Common {
class DeckData;
class EquipData;
}  // namespace Ivra::Scenes::Common

// How other screens open those in which the player makes up his party.

// The overlay "Common.DeckEdit".
namespace Ivra::Scenes::Common::DeckEdit {

struct Argument : Engine::Boxed {
    using Callback = std::function<void(int32_t)>;

    // Without a deck, the selected one is edited.
    Argument(std::shared_ptr<DeckData> deck, Callback callback)
        : extra_deck_data(std::move(deck)), callback(std::move(callback)) {}
    Argument(std::vector<int32_t> unavailable, Callback callback)
        : callback(std::move(callback)), unAvailableCardIdList(std::move(unavailable)) {}

    std::shared_ptr<DeckData> extra_deck_data;
    Callback callback;                           // the editor has gone
    std::vector<int32_t> unAvailableCardIdList;  // whose families may not be placed, by base ids
};

}  // namespace Ivra::Scenes::Common::DeckEdit

// The overlay "Common.EquipList", and "Common.EquipList.Detail" with the words of one piece.
namespace Ivra::Scenes::Common::EquipList {

struct Argument : Engine::Boxed {
    using Items = std::vector<std::shared_ptr<Http::User::EquipItem>>;

    Argument(int32_t equipmentId, std::optional<Items> equipItems)
        : equipmentId(equipmentId), equipItems(std::move(equipItems)) {}

    int32_t equipmentId;
    std::optional<Items> equipItems;  // to choose from; without a list, the one piece is only shown
};

namespace Detail {

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<EquipData> equipData, bool isCondition, std::function<void(int32_t)> closed = {})
        : equipData(std::move(equipData)), isCondition(isCondition), closed(std::move(closed)) {}

    std::shared_ptr<EquipData> equipData;
    bool isCondition;  // opens on what the piece asks for
    std::function<void(int32_t button)> closed;
};

}  // namespace Detail
}  // namespace Ivra::Scenes::Common::EquipList
