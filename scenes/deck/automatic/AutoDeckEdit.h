#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace Ivra::Http::Card {
struct RecommendDeckResponse;
}

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::Common::DeckEdit {

struct CardTraits;

// Makes a party for a quest out of the player's own cards, and puts it into his selected deck if he likes it. The
// server may name the cards; otherwise each place gets the card that comes closest to the one that the game suggests
// there.
//
//   AutoDeckEdit::Execute(code, answer, [] { /* the deck is saved */ });
class AutoDeckEdit {
public:
    using Cards = std::vector<std::shared_ptr<CardData>>;
    using Answer = std::shared_ptr<Http::Card::RecommendDeckResponse>;

    // Ends the waiting that the caller has shown the player since he asked.
    static void Execute(int32_t resCode, const Answer& recommendDeckRes, std::function<void()> saved);

    // Twelve cards, or all that he has if these are fewer, each once and in the form in which it goes. Nothing for a
    // quest without suggestions.
    static Cards Propose(int32_t questId, const std::vector<int32_t>& card_base_ids = {});

private:
    static void UpdateDeckRequest(int32_t deckNo, const Cards& cards, std::function<void()> saved);
    static const CardTraits* GetLeaderCard(const std::vector<const CardTraits*>& free, const CardTraits& sample);
    static const CardTraits* GetMemberCard(const std::vector<const CardTraits*>& free, const CardTraits& sample);
    static char16_t GetConnectWord(const CardTraits& sample);
};

}  // namespace Ivra::Scenes::Common::DeckEdit
