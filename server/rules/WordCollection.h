#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "api/battle/BattleResult.h"
#include "api/collectword/CollectWord.h"
#include "server/Call.h"

// A player's points in a word collection: while one runs, battles earn them for certain words, letters and cards.
struct WordCollection {
    int32_t base_id{};  // the collection; the next one begins at 0
    int32_t points{};
    RECORD(WordCollection, base_id, points)

    // Where he stands in the one that runs now; empty when none does. It is closed to him during the tutorial.
    static std::vector<std::shared_ptr<Ivra::Http::CollectWord::CollectWordInfo>> Of(PlayerCall& call);
    // Counts what his battle has done for it, and tells its worth.
    static void Earn(PlayerCall& call, int32_t questId, Ivra::Http::Battle::BattleResultResponse& answer);
};
