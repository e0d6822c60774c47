/*
 * Sorts cards by a stored choice of criterion and direction, and passes the result to the newest
 * open CardCollectionView. PlaceOf turns a card into three numbers that Sort compares one after
 * the other. GetSortType is the common source for the order, the label and the numbers under the
 * icons, so these agree as long as the stored choice stays the same. The two methods that update
 * the open list do nothing if there is none.
 */
#include "scenes/cards/SortTool.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Settings.h"
#include "framework/ui/text/Manager.h"
#include "scenes/cards/CardCollectionView.h"

namespace Ivra::Scenes::Common::CardSort {

using Setting::PrefsManager;
using Keys = PrefsManager::Sort;

namespace {

// By what a card is compared first, second and third.
using Place = std::tuple<int64_t, int64_t, int64_t>;

// Later numbers count only when the earlier ones are equal: of two cards at level 50, rarity
// decides, and then card_no. The card must have a master row.
Place PlaceOf(const CardData& card, BUTTON_TYPE type) {
    // Stands in for the missing individual of a sample, which is then compared by the default
    // values of a CardInfo.
    static const Http::Card::CardInfo none;
    const Http::Card::CardBase& row = *card.master();
    const Http::Card::CardInfo& owned = card.individual ? *card.individual : none;
    switch (type) {
        case BUTTON_TYPE::LV:
            return {owned.lv, row.rarity, row.card_no};
        case BUTTON_TYPE::HP:
            return {owned.hp + owned.koedama_hp, row.rarity, card.baseId()};
        case BUTTON_TYPE::ELEMENT:
            return {row.element, row.rarity, row.card_no};
        case BUTTON_TYPE::WORD:
            // Compared as an unsigned 16-bit number, so it never counts as negative.
            return {static_cast<uint16_t>(row.base_word), row.rarity, row.card_no};
        case BUTTON_TYPE::RARITY:
            return {row.rarity, row.card_no, 0};
        case BUTTON_TYPE::ATK:
            return {owned.atk + owned.koedama_atk, row.rarity, row.card_no};
        case BUTTON_TYPE::SPECIES:
            return {row.species, row.card_no, 0};
        case BUTTON_TYPE::LUK:
            // Luck beyond the card's maximum doesn't count: 120 with a maximum of 99 is compared
            // as 99. The inner max keeps the upper bound from falling below 0, which std::clamp
            // requires.
            return {std::clamp(owned.luk, 0, std::max(card.BaseMaster->max_luk, 0)), row.rarity, row.card_no};
        case BUTTON_TYPE::NO:
            return {row.card_no, 0, 0};
        case BUTTON_TYPE::LB:
            return {owned.bonus_pt, 0, 0};
        case BUTTON_TYPE::NEW:
            break;
    }
    // For NEW, the card_id of the individual decides alone.
    return {owned.card_id, 0, 0};
}

bool HasOpenLimitBonus(const std::shared_ptr<CardData>& card) {
    return card->ExistLimitbonus() && !card->IsCompleteLimitBonus();
}

}  // namespace

BUTTON_TYPE SortTool::GetSortType() {
    const int32_t stored = PrefsManager::GetInt(Keys::SortType, Keys::DEFAULT_SORT_TYPE, true);
    // LB is the last value of the enum, so 0 to 10 are accepted; a stored 11 or -1 gives NEW.
    // GetSortTypeText relies on this when it uses the type as an index.
    const bool isKnown = stored >= 0 && stored <= static_cast<int32_t>(BUTTON_TYPE::LB);
    return isKnown ? static_cast<BUTTON_TYPE>(stored) : BUTTON_TYPE::NEW;
}

bool SortTool::IsAscending() { return PrefsManager::GetBool(Keys::IS_ASC, Keys::DEFAULT_IS_ASC, true); }

void SortTool::Store(BUTTON_TYPE type, bool isAscending) {
    PrefsManager::SetInt(Keys::SortType, static_cast<int32_t>(type));
    PrefsManager::SetBool(Keys::IS_ASC, isAscending);
    // Written out once, after both halves of the choice are set.
    Engine::Settings::Flush();
}

std::string SortTool::GetSortTypeText() {
    // The order must follow BUTTON_TYPE, as its number is the index: 3 is NEW with "get", 4 is
    // WORD with "kana". A new type needs its key at the same position.
    static constexpr const char* keys[] = {"lv",  "hp",   "elements", "get", "kana", "rarity",
                                           "atk", "race", "luk",      "no",  "lb"};
    const auto key = keys[static_cast<size_t>(GetSortType())];
    return ZLKIT::Text::Manager::GetText(std::string("collection_sort_btn_") + key);
}

CharaParamPart::ParamType SortTool::GetParamType() {
    using enum CharaParamPart::ParamType;
    switch (GetSortType()) {
        case BUTTON_TYPE::HP:
            return ONLY_HP;
        case BUTTON_TYPE::ATK:
            return ONLY_ATK;
        case BUTTON_TYPE::NO:
            return ONLY_NO;
        case BUTTON_TYPE::LB:
            return ONLY_LB;
        default:
            return LEVEL_AND_LUK;
    }
}

// Works out each card's place once, sorts the pairs and writes the cards back into the same
// vector. For LB a second, stable pass then brings forward the cards with an open bonus, in either
// direction, without disturbing the order inside the two groups.
void SortTool::Sort(Cards& cards, BUTTON_TYPE type, bool isAscending) {
    std::vector<std::pair<Place, std::shared_ptr<CardData>>> placed;
    placed.reserve(cards.size());
    for (const auto& card : cards) placed.emplace_back(PlaceOf(*card, type), card);
    std::ranges::stable_sort(placed, [isAscending](const auto& a, const auto& b) {
        // Descending order swaps the operands instead of reversing the result, so cards with equal
        // places keep their given order both ways. The swap also turns round the second and third
        // numbers.
        return isAscending ? a.first < b.first : b.first < a.first;
    });
    std::ranges::transform(placed, cards.begin(), [](const auto& entry) { return entry.second; });
    // Whoever still has something to gain comes first.
    if (type == BUTTON_TYPE::LB) std::ranges::stable_partition(cards, HasOpenLimitBonus);
}

// Only LB masks anything, namely the cards that Sort puts last for it: those without a limit bonus
// or with a complete one. For other types the list is empty.
SortTool::Cards SortTool::GetMaskList(BUTTON_TYPE type, const Cards& cards) {
    Cards masked;
    if (type == BUTTON_TYPE::LB) std::ranges::remove_copy_if(cards, std::back_inserter(masked), HasOpenLimitBonus);
    return masked;
}

// Takes the cards by value, so the caller's list keeps its order.
void SortTool::CreateCharaIconList(Cards cards, const Cards& check_mark_card_list) {
    Sort(cards);
    auto* grid = CardCollectionView::GetInstance();
    if (!grid) return;
    CardCollectionView::Contents contents{.cardDataList = std::move(cards), .checkCardList = check_mark_card_list};
    // Reads the list from the contents, since cards has been moved from by now.
    contents.maskCardList = GetMaskList(GetSortType(), contents.cardDataList);
    contents.param_type = GetParamType();
    contents.maskUnpossess = true;
    grid->SetCardData(std::move(contents));
}

void SortTool::SortUnavailableList(const std::vector<int32_t>& unAvailableCardIdList) {
    auto* grid = CardCollectionView::GetInstance();
    if (!grid || unAvailableCardIdList.empty()) return;
    std::set<int32_t> families;
    for (const int32_t id : unAvailableCardIdList) {
        // The id of any form stands for its whole family. Ids without a master row are passed
        // over.
        if (const auto row = Util::Context::data().GetCardBase(id)) families.insert(row->evolve_base_id);
    }
    // A copy, which keeps the check marks, masks and display settings of the open list while its
    // order changes.
    CardCollectionView::Contents contents = grid->GetContents();
    const auto isAvailable = [&](const auto& card) { return !families.contains(card->Family()); };
    // Returns the part with the unavailable cards. From A, B, C with B unavailable the list
    // becomes A, C, B, and that part holds B; both groups keep their order.
    const auto unavailable = std::ranges::stable_partition(contents.cardDataList, isAvailable);
    contents.unavailableList.assign(unavailable.begin(), unavailable.end());
    grid->SetCardData(std::move(contents));
}

}  // namespace Ivra::Scenes::Common::CardSort
