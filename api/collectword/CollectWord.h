#pragma once

#include <cstdint>

#include "engine/reflect/Record.h"

namespace Ivra::Http::CollectWord {

// The player's standing in a word collection.
struct CollectWordInfo {
    int32_t base_id{};  // the collection's id
    bool is_open{};
    int32_t gold_ivra{};  // the points collected so far
    int32_t ranking{};
    RECORD(CollectWordInfo, base_id, is_open, gold_ivra, ranking)
};

}  // namespace Ivra::Http::CollectWord
