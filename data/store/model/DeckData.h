#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "data/cards/AbilityData.h"

namespace Ivra::Http {
struct RecommendDeckBase;
}

namespace Ivra::Scenes::Common {

class CardData;
class CharaData;

// A party for the battle: twelve places for cards, the first of them for the leader, and one piece of equipment. The
// cards are the deck's own copies: neither do they change with the player's cards, nor do these change with them.
class DeckData {
public:
    static constexpr size_t MAX_CARD_NUM = 12;

    DeckData() = default;
    DeckData(int32_t deckNo, std::vector<std::shared_ptr<CardData>> cards, int32_t equipId);

    int32_t deckNo = 0;
    int32_t equipId = 0;                                  // below 1: none
    std::vector<std::shared_ptr<CardData>> cards;         // nullptr in an empty place; changed by the functions below
    std::vector<std::shared_ptr<CharaData>> charaDatas =  // the same as they fight
        std::vector<std::shared_ptr<CharaData>>(MAX_CARD_NUM);

    const std::shared_ptr<CharaData>& leader() const { return charaDatas.front(); }  // nullptr when his place is empty
    int32_t Length() const;                                                          // the places that are taken
    std::string name() const;
    int32_t hpSum() const;

    // Takes over another deck's cards and equipment; this one keeps its number.
    void Update(const DeckData* other);
    void SetCard(size_t index, const CardData& card);
    void EjectCard(size_t index);

    // Whether the leader's ability makes a member stronger, or anyone.
    bool HasLeaderAbility() const;
    bool IsTargetOfLeaderAbility(const CharaData& target) const;
    bool IsLeaderAbilityActive() const;
    // Whether a member is one of those that a piece of equipment asks for, or anyone is.
    bool IsTargetOfEquipAbility(const CharaData& target, const AbilityAffects& affects) const;
    bool IsEquipAbilityActive(const AbilityAffects& affects) const;

    // The first number that no deck has, for decks in the order of their numbers.
    static int32_t SeekUnUseDeckNo(const std::vector<std::shared_ptr<DeckData>>& decks);
    static std::vector<int64_t> CreateEnptyDeckMembers() { return std::vector<int64_t>(MAX_CARD_NUM); }

private:
    void UpdateCharas();
};

// A card of a deck that the player has pressed.
struct DeckCardData {
    int32_t DeckIndex = 0;
    int32_t DeckNo = 0;
    int32_t EquipId = 0;
    std::shared_ptr<Common::CardData> CardData;
};

// The decks that the game suggests for a quest.
class RecommendDeckData {
public:
    explicit RecommendDeckData(std::shared_ptr<const Http::RecommendDeckBase> row) : row_(std::move(row)) {}

    int32_t questId() const;
    // The base ids of the cards of one type of deck (Game::RECOMMEND_DECK_TYPE_...). Empty when there is none.
    std::vector<int32_t> GetCardIds(int32_t deckType) const;

private:
    std::shared_ptr<const Http::RecommendDeckBase> row_;
};

}  // namespace Ivra::Scenes::Common
