#include "server/rules/ClearedDecks.h"

#include <algorithm>

#include "server/rules/Decks.h"

const ClearedDeck* ClearedDecks::Find(int64_t questId, int64_t mode) const {
    const auto found = std::ranges::find_if(
        decks, [&](const ClearedDeck& deck) { return deck.quest_id == questId && deck.quest_mode == mode; });
    return found == decks.end() ? nullptr : &*found;
}

void ClearedDecks::Note(PlayerCall& call, int32_t questId, int32_t deckNo, bool isMulti) {
    if (deckNo < 1) return;  // a story is won without a party
    const int32_t mode = isMulti ? 2 : 1;
    auto& decks = call.Mine<ClearedDecks>().decks;
    std::erase_if(decks, [&](const ClearedDeck& deck) { return deck.quest_id == questId && deck.quest_mode == mode; });
    decks.push_back({questId, mode, Decks::Describe(call.player, Decks::Find(call.player, deckNo))});
}
