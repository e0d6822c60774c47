#pragma once

#include <cstdint>

namespace Ivra::Http::Quest {
struct QuestRewardBase;
}

namespace Ivra::Util {

class IDataRepository;

// What lists of a quest's rewards have in common, whoever makes them.
struct QuestRewards {
    // When a pack of the quest is given.
    enum PackType : int32_t { FirstClear = 4, MultiOwner, MultiGuest, Luck, MultiGuestDrop = 9, MultiFace = 11 };

    // The most precious has the highest rank: currency, then cards by their rarity, then items.
    static int32_t RankOf(const IDataRepository& store, const Http::Quest::QuestRewardBase& reward);
};

}  // namespace Ivra::Util
