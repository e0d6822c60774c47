/*
 * Loads card master rows and the player's own cards into tables_, and answers lookups that join
 * the two. A base id leads to a master record, whose evolve_base_id names the family its forms
 * share. Owned cards are keyed by card id, and two indexes lead from a base id or a family to that
 * card id. Master rows have to be loaded before owned cards, because a card without a master
 * record is refused. Once the set of owned cards has changed, UpdateCardIndex must run before the
 * indexes are read again.
 */
#include <algorithm>

#include "api/card/Card.h"
#include "api/card/EvolveNavi.h"
#include "api/master/Ability.h"
#include "api/master/Card.h"
#include "api/master/Item.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/Store.h"
#include "data/store/Tables.h"

namespace Ivra::Util {

using Http::Card::CardBase;
using Http::Card::CardInfo;
using Scenes::Common::CardData;

namespace {

constexpr int32_t kEvolvedDistance = 10000;  // from a family's id to the base id of its evolved form
constexpr int32_t kFullLuck = 99;
constexpr int32_t kHighestLevel = 99;
constexpr int32_t kDefaultLeaderFamily = 2010001;

// A family's list shows its first form and the evolved one. What the forms of battle events add to it stays out.
bool IsListed(const CardBase& card) {
    const int32_t family = card.evolve_base_id;
    // With family 2010001, base id 2020001 leaves a remainder of 10000 and is listed, while
    // 2030001 leaves 20000 and is not. The test for zero comes first because a remainder by zero
    // is undefined.
    return card.base_id == family || (family != 0 && card.base_id % family == kEvolvedDistance);
}

bool IsAtFullLuck(const CardInfo& card, const CardBase& master) {
    // A master whose cap is below 99 never counts, however high the card's own luck is. Callers
    // add and subtract this result as 1 or 0.
    return master.max_luk >= kFullLuck && card.luk >= kFullLuck;
}

}  // namespace

// Indexes the rows by family and raises the HP and ATK ceilings before Load takes the rows over.
// Neither the index nor the ceilings are reset here, so a repeated load adds to them, and isKnown
// keeps an id from entering its family twice.
int32_t IDataRepository::CreateCardBase(std::vector<CardBase> rows) {
    Tables& tables = *tables_;
    for (const CardBase& row : rows) {
        std::vector<int32_t>& family = tables.CardBaseIndexByEvolveBaseId[row.evolve_base_id];
        const bool isKnown = std::ranges::find(family, row.base_id) != family.end();
        // The first row seen for a family goes in even if IsListed rejects it, so a family in the
        // index has at least one form. Later rows have to pass IsListed.
        if (!isKnown && (family.empty() || IsListed(row))) family.push_back(row.base_id);
        tables.CardBase_MaxHp =
            std::max(tables.CardBase_MaxHp, static_cast<float>(row.max_hp + row.max_koedama_hp_num));
        tables.CardBase_MaxATK =
            std::max(tables.CardBase_MaxATK, static_cast<float>(row.max_atk + row.max_koedama_atk_num));
    }
    return Load(tables.cardBaseDataList, std::move(rows), &CardBase::base_id);
}

const Table<const CardBase>& IDataRepository::CardBaseDataList() const { return tables_->cardBaseDataList; }

std::shared_ptr<const CardBase> IDataRepository::GetCardBase(int32_t card_base_id) const {
    return Find(tables_->cardBaseDataList, card_base_id);
}

std::vector<std::pair<int32_t, std::shared_ptr<const CardBase>>> IDataRepository::GetCardBaseAllEvolve(
    int32_t evolve_base_id) const {
    std::vector<std::pair<int32_t, std::shared_ptr<const CardBase>>> forms;
    for (const int32_t baseId : ListOf(tables_->CardBaseIndexByEvolveBaseId, evolve_base_id)) {
        // Ids without a master record are skipped, so callers get pairs whose card is not null, in
        // the order the index took them in.
        if (auto card = GetCardBase(baseId)) forms.emplace_back(baseId, std::move(card));
    }
    return forms;
}

float IDataRepository::GetCardMaxHp() const { return tables_->CardBase_MaxHp; }
float IDataRepository::GetCardMaxATK() const { return tables_->CardBase_MaxATK; }

int32_t IDataRepository::CreateCardGroupBase(const std::vector<Http::CardGroup::CardGroupBase>& rows) {
    auto& groups = tables_->cardGroupList;
    groups.clear();
    // A repeated group id overwrites the earlier name, so the returned count is that of distinct
    // ids and can be lower than the number of rows.
    for (const auto& row : rows) groups[row.card_group_id] = row.card_group_name;
    return static_cast<int32_t>(groups.size());
}

const std::map<int32_t, std::string>& IDataRepository::CardGroupList() const { return tables_->cardGroupList; }

// The indexes hold card ids, so they are emptied together with the cards those ids point to.
void IDataRepository::InitUserCardData() {
    tables_->CardUserDataList.clear();
    tables_->CardIndexByCardBaseId.clear();
    tables_->CardIndexByEvolveBaseId.clear();
}

// Rebuilds both indexes and the full luck count from the owned cards, dropping whatever they held
// before.
void IDataRepository::UpdateCardIndex() {
    Tables& tables = *tables_;
    tables.CardIndexByCardBaseId.clear();
    tables.CardIndexByEvolveBaseId.clear();
    tables.full_luck_card_num = 0;
    for (const auto& [cardId, card] : tables.CardUserDataList) {
        const auto master = GetCardBase(card->base_id);
        // Without a master record the family is unknown. Such a card stays in CardUserDataList but
        // is found through neither index and is not counted.
        if (!master) continue;
        tables.CardIndexByCardBaseId.emplace(card->base_id, cardId);
        tables.CardIndexByEvolveBaseId.emplace(master->evolve_base_id, cardId);
        tables.full_luck_card_num += IsAtFullLuck(*card, *master);
    }
}

// Stores one owned card and returns 1 if it is new or replaces another form, 0 if it merely
// refreshes a known card or is refused. A caller that passes false for isUpdateIndex has to call
// UpdateCardIndex itself after a 1.
int32_t IDataRepository::UpdateUserCardData(std::shared_ptr<CardInfo> newCardData, bool isUpdateIndex) {
    const auto master = newCardData ? GetCardBase(newCardData->base_id) : nullptr;
    if (!master) {
        if (newCardData) Scenes::Common::ReportMissing("cards", newCardData->base_id);
        return 0;
    }
    // A card that is gained in place of another form of its family may come with an id of its own.
    auto& cards = tables_->CardUserDataList;
    auto known = cards.find(newCardData->card_id);
    if (known == cards.end()) {
        const auto relative = tables_->CardIndexByEvolveBaseId.find(master->evolve_base_id);
        // During a list update the index still shows the state from before the first card, so its
        // id may already be gone from cards. Looking it up again turns that case into end(), and
        // the card is added as new.
        if (relative != tables_->CardIndexByEvolveBaseId.end()) known = cards.find(relative->second);
    }

    // The base id must match too: a card that keeps its id but changes form would otherwise stay
    // indexed under the old base id.
    const bool isSame =
        known != cards.end() && known->first == newCardData->card_id && known->second->base_id == newCardData->base_id;
    if (isSame) {
        // The difference is -1, 0 or 1. Luck going from 98 to 99 under a cap of 99 gives 1 - 0, so
        // the count rises by one. This has to happen before the old record is overwritten; the
        // other branch leaves the count to the index rebuild.
        tables_->full_luck_card_num += IsAtFullLuck(*newCardData, *master) - IsAtFullLuck(*known->second, *master);
        known->second = newCardData;
    } else {
        if (known != cards.end()) {
            // Deck slots point to card records and are later resolved by card id. A slot that kept
            // the old form would come up empty in GetUserDeck once that card is erased. The loop
            // also reads known->first, so it has to run before the erase.
            for (const auto& [deckNo, deck] : tables_->decks) {
                for (auto& card : deck->cards) {
                    if (card && card->card_id == known->first) card = newCardData;
                }
            }
            cards.erase(known);
        }
        cards[newCardData->card_id] = newCardData;
    }
    if (isUpdateIndex) UpdateCardIndex();
    return !isSame;
}

// Rebuilds the index once at the end instead of after each card, and not at all if cards were
// merely refreshed, since the luck count is then kept by differences. The result is the number of
// records passed in, refused ones included.
int32_t IDataRepository::UpdateUserCardDataList(const Records<CardInfo>& cards) {
    bool isChanged = false;
    for (const auto& card : cards) isChanged |= UpdateUserCardData(card, false) != 0;
    if (isChanged) UpdateCardIndex();
    return static_cast<int32_t>(cards.size());
}

bool IDataRepository::hasUserCards() const {
    // Owning cards is not enough: as long as requestInformation contains CARD_REQUEST, the answer
    // is false.
    return !tables_->CardUserDataList.empty() && !requestInformation.contains(REQUEST::CARD_REQUEST);
}

std::shared_ptr<CardInfo> IDataRepository::GetUserCardByBaseId(int32_t card_base_id) const {
    const auto cardId = tables_->CardIndexByCardBaseId.find(card_base_id);
    return cardId == tables_->CardIndexByCardBaseId.end() ? nullptr : Find(tables_->CardUserDataList, cardId->second);
}

std::vector<int32_t> IDataRepository::GetUserCardEvolveIds() const {
    std::vector<int32_t> families;
    for (const auto& [cardId, card] : tables_->CardUserDataList) {
        // Adds one entry per owned card with a master record, without removing duplicates.
        if (const auto master = GetCardBase(card->base_id)) families.push_back(master->evolve_base_id);
    }
    return families;
}

int32_t IDataRepository::GetFullLuckCardNum() const { return tables_->full_luck_card_num; }

Records<CardData> IDataRepository::GetUserCardData() const {
    Records<CardData> cards;
    cards.reserve(tables_->CardUserDataList.size());
    for (const auto& [cardId, card] : tables_->CardUserDataList) {
        // Cards without a master record are included here, so a caller has to check master()
        // before using it.
        cards.push_back(std::make_shared<CardData>(card, GetCardBase(card->base_id)));
    }
    return cards;
}

std::shared_ptr<CardData> IDataRepository::GetCardDataByBaseId(int32_t card_base_id) const {
    auto master = GetCardBase(card_base_id);
    auto card = GetUserCardByBaseId(card_base_id);
    // One half is enough. A card the player does not own comes back with its master data and a
    // null individual.
    return master || card ? std::make_shared<CardData>(std::move(card), std::move(master)) : nullptr;
}

// Covers owned cards alone, so individual is set in the result, unlike with GetCardDataByBaseId.
std::shared_ptr<CardData> IDataRepository::GetCardDataByCardId(int64_t card_id) const {
    const auto card = Find(tables_->CardUserDataList, card_id);
    return card ? std::make_shared<CardData>(card, GetCardBase(card->base_id)) : nullptr;
}

std::shared_ptr<CardData> IDataRepository::GetCardDataByEvolveId(int32_t evolveCardBaseId) const {
    const auto cardId = tables_->CardIndexByEvolveBaseId.find(evolveCardBaseId);
    return cardId == tables_->CardIndexByEvolveBaseId.end() ? nullptr : GetCardDataByCardId(cardId->second);
}

// Prefers the form the player owns over the one asked for. An unknown leader falls back to the
// owned card of the default family, which is null if the player has none.
std::shared_ptr<CardData> IDataRepository::GetLeaderCardData(int32_t leader_chara_id) const {
    auto leader = GetCardDataByBaseId(leader_chara_id);
    if (!leader) return GetCardDataByEvolveId(kDefaultLeaderFamily);
    auto owned = leader->master() ? GetCardDataByEvolveId(leader->Family()) : nullptr;
    if (!owned) return leader;
    // An img_no of 1 or more is taken as the base id of the form to show. If 2020001 is owned with
    // img_no 0, it is returned itself; with img_no 2010001 the data of 2010001 is returned
    // instead, or the requested leader if that id is unknown.
    if (owned->individual->img_no < 1) return owned;
    auto chosen = GetCardDataByBaseId(owned->individual->img_no);
    return chosen ? chosen : leader;
}

int32_t IDataRepository::UpdateEvolveBase(std::vector<Http::Card::EvolveBase> rows) {
    const int32_t count = Load(tables_->evolveDatas, std::move(rows), &Http::Card::EvolveBase::evolve_id);
    auto& byBaseId = tables_->evolvesByBaseId;
    byBaseId.clear();
    for (const auto& [evolveId, evolve] : tables_->evolveDatas) {
        // Filed under both ids, so the same record is found from the form before evolving and from
        // the one after. This follows Load because the index shares the objects Load has just
        // made.
        byBaseId.emplace(evolve->master->before_id, evolve);
        byBaseId.emplace(evolve->master->after_id, evolve);
    }
    return count;
}

std::shared_ptr<Scenes::Common::EvolveData> IDataRepository::GetEvolveDataByEvolveId(int32_t evolveId) const {
    return Find(tables_->evolveDatas, evolveId);
}

std::shared_ptr<Scenes::Common::EvolveData> IDataRepository::GetEvolveDataByBaseId(int32_t baseId) const {
    return Find(tables_->evolvesByBaseId, baseId);
}

void IDataRepository::UpdateEvolveNaviCards(const Records<Http::Card::EvolveNaviCard>& evolveCards,
                                            const Records<Http::Card::EvolveNaviCard>& evolveLessCards) {
    tables_->evolveNaviCards.clear();
    // Both lists end up in one table, so a lookup by base id does not tell which list a card came
    // from.
    for (const auto* cards : {&evolveCards, &evolveLessCards}) {
        for (const auto& card : *cards) {
            if (card) tables_->evolveNaviCards.emplace(card->base_id, card);
        }
    }
}

bool IDataRepository::hasEvolveNaviCards() const { return !tables_->evolveNaviCards.empty(); }

std::shared_ptr<Http::Card::EvolveNaviCard> IDataRepository::GetEvolveNaviCard(int32_t baseId) const {
    return Find(tables_->evolveNaviCards, baseId);
}

int32_t IDataRepository::UpdateLvUpBase(std::vector<Http::Card::CardLvExpBase> rows) {
    tables_->lvUpDatas.clear();
    for (const auto& row : Share(std::move(rows))) {
        tables_->lvUpDatas[row->rarity][row->level] = std::make_shared<Scenes::Common::CardLvExp>(row);
    }
    // Counts rarities, not rows: two rarities with 99 levels each return 2.
    return static_cast<int32_t>(tables_->lvUpDatas.size());
}

std::shared_ptr<Scenes::Common::CardLvExp> IDataRepository::GetLvUpData(int32_t rarity, int32_t level) const {
    return Find(ListOf(tables_->lvUpDatas, rarity), level);
}

// Collects the steps from level up to and including maxLv, but not beyond 99. It stops at the
// first gap: from level 5 to 8 with rows for 5, 6 and 8, it returns 5 and 6. If the starting level
// has no row, the list is empty.
Records<Scenes::Common::CardLvExp> IDataRepository::GetLvUpDataToMax(int32_t rarity, int32_t level,
                                                                     int32_t maxLv) const {
    Records<Scenes::Common::CardLvExp> steps;
    const auto& levels = ListOf(tables_->lvUpDatas, rarity);
    auto step = levels.find(level);
    for (; step != levels.end() && step->first == level && level <= std::min(maxLv, kHighestLevel); ++step, ++level) {
        steps.push_back(step->second);
    }
    return steps;
}

int32_t IDataRepository::UpdateLimitBonusBase(std::vector<Http::Battle::LimitBonusBase> rows) {
    std::map<int32_t, std::vector<Scenes::Common::LimitBonusData::Row>> bonuses;
    for (const auto& row : Share(std::move(rows))) bonuses[row->limit_bonus_id].push_back(row);

    auto& table = tables_->limitBonusDatas;
    table.clear();
    for (auto& [id, levels] : bonuses) {
        std::ranges::stable_sort(levels, {}, [](const auto& row) { return row->level; });
        const Http::Battle::LimitBonusBase nothingBought{.limit_bonus_id = id};
        // Goes in front after sorting, so position 0 stands for no level bought. Rows for levels 2
        // and 1 become this entry, 1, 2, and the position then equals the level as long as the
        // levels run from 1 without gaps.
        levels.insert(levels.begin(), std::make_shared<const Http::Battle::LimitBonusBase>(nothingBought));
        table.emplace(id, std::make_shared<Scenes::Common::LimitBonusData>(std::move(levels)));
    }
    return static_cast<int32_t>(table.size());
}

std::shared_ptr<Scenes::Common::LimitBonusData> IDataRepository::GetLimitBonusData(int32_t limitBonusId) const {
    return Find(tables_->limitBonusDatas, limitBonusId);
}

// Stores the rows in both directions. If families 1 and 2 each have a row for item 7, both list
// item 7 and its target count is 2.
int32_t IDataRepository::UpdateLimitBonusItemGroupBase(
    const std::vector<Http::LimitBonusItemGroup::LimitBonusItemGroupBase>& rows) {
    tables_->LimitBonusItemCardGroupBases.clear();
    tables_->LimitBonusItemTargetCount.clear();
    for (const auto& row : rows) {
        tables_->LimitBonusItemCardGroupBases[row.evolve_card_base_id].push_back(row.limit_bonus_item_id);
        ++tables_->LimitBonusItemTargetCount[row.limit_bonus_item_id];
    }
    return static_cast<int32_t>(rows.size());
}

Records<Scenes::Common::ItemData> IDataRepository::GetLimitBonusItemDataByCardID(int32_t cardID) const {
    Records<Scenes::Common::ItemData> items;
    // The argument is matched against evolve_card_base_id, so it has to be a family id rather than
    // the id of an owned card.
    for (const int32_t itemId : ListOf(tables_->LimitBonusItemCardGroupBases, cardID))
        items.push_back(GetItemData(itemId));
    return items;
}

int32_t IDataRepository::CountLimitBonusItemTarget(int32_t itemID) const {
    const auto count = tables_->LimitBonusItemTargetCount.find(itemID);
    // A counted item has at least 1, so -1 clearly marks an item that no row names.
    return count == tables_->LimitBonusItemTargetCount.end() ? -1 : count->second;
}

}  // namespace Ivra::Util
