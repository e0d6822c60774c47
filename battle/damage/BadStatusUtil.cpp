/*
 * Gathers the active player's cards that bear a given bad state and adds up what they cost. The
 * hand and the words on the row are searched separately, and the count joins both lists before it
 * sums the values. Nothing is kept between calls, so a result holds only for the moment it is
 * asked for.
 */
#include "battle/damage/BadStatusUtil.h"

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/hand/Word.h"
#include "battle/party/PlayerDeck.h"

namespace Ivra::Scenes::Battle {

using Common::CharaDatas;

int32_t BadStatusUtil::GetBadStatusCount(BadStateType type, int64_t& sum) {
    using enum BadStateType;
    // Cleared before the early return, so that a state without a cost leaves 0 and not the
    // caller's old number.
    sum = 0;
    if (type != Poison && type != Burning && type != Debilitation) return 0;
    CharaDatas cards = GetBadStatusCharaListInHand(type);
    // Placing a card ends burning, so for that state the hand alone counts.
    if (type != Burning) {
        const CharaDatas placed = GetBadStatusCharaListInDisplayWords(type);
        cards.insert(cards.end(), placed.begin(), placed.end());
    }
    for (const auto& card : cards) sum += card->BadStatus.GetBadStatusValue(type);
    return static_cast<int32_t>(cards.size());
}

CharaDatas BadStatusUtil::GetBadStatusCharaListInHand(BadStateType type) {
    CharaDatas cards;
    for (const auto& card : Party().ActivePlayer()->Deck().HandCards) {
        if (card && card->BadStatus.IsAffectValidated(type)) cards.push_back(card);
    }
    return cards;
}

CharaDatas BadStatusUtil::GetBadStatusCharaListInDisplayWords(BadStateType type) {
    CharaDatas cards;
    // A slot may hold no word, a word no attacker and an attacker no card; each gap is passed
    // over.
    for (const Word* word : Game().Words()) {
        const auto attacker = word ? word->Attacker() : nullptr;
        const auto card = attacker ? attacker->charaData : nullptr;
        if (card && card->BadStatus.IsAffectValidated(type)) cards.push_back(card);
    }
    return cards;
}

std::string BadStatusUtil::GetBadStatusDamageEffectPrefab(BadStateType type) {
    switch (type) {
        case BadStateType::Debilitation:
            return "Effects/btl_eff_P_card_sufferSkill_debilitation";
        case BadStateType::Burning:
            return "Effects/eff_skill_mlt_hit_burn_a_00_turnend";
        case BadStateType::Poison:
            return "Effects/eff_skill_mlt_hit_poison_a_00_turnend";
        default:
            return "";
    }
}

std::string BadStatusUtil::GetBadStatusHealEffectPrefab(BadStateType type) {
    return type == BadStateType::Debilitation ? "Effects/btl_eff_P_card_sufferSkill_debilitation_heal" : "";
}

}  // namespace Ivra::Scenes::Battle
