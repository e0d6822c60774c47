#pragma once

#include <cstdint>
#include <memory>

#include "data/cards/CharaData.h"
#include "engine/base/Decimal.h"

namespace Ivra::Scenes::Common::DeckEdit {

// What the automatic deck looks at in one card. It takes a while to find out, so it is done once a card.
struct CardTraits {
    explicit CardTraits(std::shared_ptr<CardData> card);

    std::shared_ptr<CardData> card;
    CharaData chara;
    std::shared_ptr<AbilityData> leaderAbility;
    uint32_t gimmicks = 0;  // a bit for each kind that a limit bonus resists
    bool isHealer = false;
    std::vector<Kana> addedKanas;
};

// How well one of the player's cards can take the place of a suggested one.
class Evaluation {
public:
    Evaluation(const CardTraits& candidate, const CardTraits& sample) : candidate(candidate), sample(sample) {}

    // 1 for the same element, -1 for one that has the better of it.
    int32_t CompareElement() const;
    // By how much its leader ability makes the party stronger than the other's at its best.
    Engine::Decimal GetLeaderAbilityParamDiff() const;
    // The same for the resistance against the bad state that the other's resists.
    Engine::Decimal GetLeaderAbilityRegistDiff() const;
    int32_t GetSameGimmickCount() const;
    // Its letters go with this one, which goes with nearly all.
    bool IsConnectWord(char16_t connect) const;
    // Its letter is found in the same places of words as the other's.
    bool IsAxis() const;

private:
    static Engine::Decimal GetLeaderAbilityParamPoint(const AbilityData* ability, int32_t luck, int32_t rarity);

    const CardTraits& candidate;
    const CardTraits& sample;
};

}  // namespace Ivra::Scenes::Common::DeckEdit
