#pragma once

#include <cstdint>

namespace Ivra::Http::Quest {
struct QuestRewardBase;
}

namespace Ivra::Util {

class IDataRepository;

// What lists of a quest's rewards have in common, whoever makes them.
struct QuestRewards {
    // The most precious has the highest rank: currency, then cards by their rarity, then items.
    static int32_t RankOf(const IDataRepository& store, const Http::Quest::QuestRewardBase& reward);
};

}  // namespace Ivra::Util
