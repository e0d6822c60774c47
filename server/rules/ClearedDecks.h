#pragma once

#include <cstdint>
#include <vector>

#include "server/Call.h"

// A party that has won a quest, as it was then.
struct ClearedDeck {
    int32_t quest_id{};
    int32_t quest_mode{};  // 1: alone, 2: with others
    std::shared_ptr<Ivra::Http::Card::Deck> deck;
    RECORD(ClearedDeck, quest_id, quest_mode, deck)
};

// Of one player: his last one of each quest and mode.
struct ClearedDecks {
    std::vector<ClearedDeck> decks;
    RECORD(ClearedDecks, decks)

    const ClearedDeck* Find(int64_t questId, int64_t mode) const;
    static void Note(PlayerCall& call, int32_t questId, int32_t deckNo, bool isMulti);
};
