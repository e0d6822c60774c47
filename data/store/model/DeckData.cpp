/*
 * Keeps a deck's cards and the fighters made from them in two parallel lists, where the same index
 * means the same place. The constructor, Update, SetCard and EjectCard change both together;
 * writing to one list directly would leave the other stale. Length and HP are taken from the
 * cards, while the ability checks work on the fighters, with the leader at index 0. A leader
 * ability counts when it reaches a member and really raises something, an equipment ability as
 * soon as a member fits.
 */
#include "data/store/model/DeckData.h"

#include <algorithm>

#include "api/card/Card.h"
#include "api/master/Quest.h"
#include "data/cards/AbilityTargets.h"
#include "data/cards/CharaData.h"
#include "data/cards/CharaLuck.h"
#include "data/util/Extensions.h"

namespace Ivra::Scenes::Common {

using Battle::AbilityTargets;

namespace {

std::shared_ptr<CharaData> CharaOf(const std::shared_ptr<CardData>& card) {
    return card ? std::make_shared<CharaData>(card) : nullptr;
}

// Whether an effect of the leader gives a member anything that counts from the beginning of a battle.
bool Strengthens(const AbilityAffect& affect, const CharaData& leader, const CharaDatas& members) {
    // Worked out once up front because both the attack and the HP rate depend on the leader's luck
    // and on the count from the deck.
    const Engine::Decimal luck = CharaLuck::GetLuckBoostLeaderRate(affect.luckBoost.get(), leader);
    const int32_t count = AbilityTargets::CheckAbilityConditionNumInDeck(affect, members);
    if (AbilityTypeExtension::IsBaseAtkUpType(affect.type) && CharaData::GetAddAtkRate(affect, luck, count) > 0) {
        return true;
    }
    if (AbilityTypeExtension::IsBaseHpUpType(affect.type) && CharaData::GetAddHpRate(affect, luck, count) > 0) {
        return true;
    }
    // Resistance comes as a list of rates, and a single one above zero is enough.
    return AbilityTypeExtension::IsBadStatusRegist(affect.type) &&
           std::ranges::any_of(Battle::BadStatusData::GetRegistValue(affect, members, luck, 0),
                               [](int32_t rate) { return rate > 0; });
}

}  // namespace

DeckData::DeckData(int32_t deckNo, std::vector<std::shared_ptr<CardData>> cards, int32_t equipId)
    : deckNo(deckNo), equipId(equipId), cards(std::move(cards)) {
    // The parameter of the same name has been moved from, so `this->` is needed to reach the
    // member. Short lists are filled up with nullptr, and cards beyond the twelfth are cut off.
    this->cards.resize(MAX_CARD_NUM);
    UpdateCharas();
}

void DeckData::UpdateCharas() {
    // The list must have its full size first, as transform writes over existing elements and
    // doesn't append.
    charaDatas.assign(MAX_CARD_NUM, nullptr);
    std::ranges::transform(cards, charaDatas.begin(), CharaOf);
}

int32_t DeckData::Length() const { return static_cast<int32_t>(cards.size() - std::ranges::count(cards, nullptr)); }

std::string DeckData::name() const { return "デッキ" + std::to_string(deckNo); }

int32_t DeckData::hpSum() const {
    int32_t sum = 0;
    for (const auto& card : cards) {
        // Empty places and cards without an individual record add nothing.
        if (card && card->individual) sum += card->individual->hp + card->individual->koedama_hp;
    }
    return sum;
}

// The card pointers are shared with the other deck, not cloned. A later SetCard here swaps the
// pointer and leaves the other deck alone. The resize matters for a default-built deck, whose card
// list is empty.
void DeckData::Update(const DeckData* other) {
    if (!other) return;
    equipId = other->equipId;
    cards = other->cards;
    cards.resize(MAX_CARD_NUM);
    UpdateCharas();
}

// The individual record is cloned so that later changes to the player's card don't reach the deck.
// The index is not checked and must lie within `cards`, which is empty in a default-built deck
// until Update.
void DeckData::SetCard(size_t index, const CardData& card) {
    auto record = card.individual
                      ? std::make_shared<Http::Card::CardInfo>(Util::ObjectExtension::DeepClone(*card.individual))
                      : nullptr;
    cards[index] = std::make_shared<CardData>(std::move(record), card.BaseMaster);
    charaDatas[index] = CharaOf(cards[index]);
}

void DeckData::EjectCard(size_t index) { cards[index] = nullptr, charaDatas[index] = nullptr; }

bool DeckData::HasLeaderAbility() const {
    return leader() && leader()->leaderAbility && !leader()->leaderAbility->IsNullOrNoneTypeMainAffect();
}

bool DeckData::IsTargetOfLeaderAbility(const CharaData& target) const {
    if (!leader() || !leader()->leaderAbility) return false;
    // One affect has to pass all the tests by itself. Strengthens judges the effect over the whole
    // deck, so the target test before it is what ties the answer to this member.
    return std::ranges::any_of(leader()->leaderAbility->abilityAffect(), [&](const auto& affect) {
        return affect && AbilityTypeExtension::IsAutoActiveAbility(affect->type) &&
               AbilityTargets::CheckAbilityTarget(*affect, target, &charaDatas, false) &&
               Strengthens(*affect, *leader(), charaDatas);
    });
}

bool DeckData::IsLeaderAbilityActive() const {
    if (!leader() || !leader()->leaderAbility) return false;
    // This type is asked for separately because Strengthens accepts only attack, HP and
    // resistance.
    return leader()->leaderAbility->HasType(AbilityType::DeckPlayerExpUp) ||
           std::ranges::any_of(charaDatas, [&](const auto& chara) { return chara && IsTargetOfLeaderAbility(*chara); });
}

bool DeckData::IsTargetOfEquipAbility(const CharaData& target, const AbilityAffects& affects) const {
    return std::ranges::any_of(affects, [&](const auto& affect) {
        return affect && AbilityTypeExtension::IsEquipCondtionAbility(affect->type) &&
               AbilityTargets::CheckAbilityTarget(*affect, target, &charaDatas, true);
    });
}

bool DeckData::IsEquipAbilityActive(const AbilityAffects& affects) const {
    return std::ranges::any_of(charaDatas,
                               [&](const auto& chara) { return chara && IsTargetOfEquipAbility(*chara, affects); });
}

int32_t DeckData::SeekUnUseDeckNo(const std::vector<std::shared_ptr<DeckData>>& decks) {
    int32_t candidate = 1;
    // Numbers 1, 2, 4 move the candidate to 2, then 3, where it stays, so 3 is returned. This
    // single pass works only on ascending numbers.
    for (const auto& deck : decks) candidate += deck->deckNo == candidate;
    return candidate;
}

int32_t RecommendDeckData::questId() const { return row_->quest_id; }

std::vector<int32_t> RecommendDeckData::GetCardIds(int32_t deckType) const {
    const auto deck = std::ranges::find(row_->recommend_decks, deckType, &Http::Quest::RecommendDeck::deck_type);
    return deck == row_->recommend_decks.end() ? std::vector<int32_t>() : deck->card_base_ids;
}

}  // namespace Ivra::Scenes::Common
