/*
 * Holds the results of the last draw and works out what a further draw would cost the player. A
 * draw answer passes through UpdatGachaData, which empties the old results first, while
 * UpdateGachaData adds to them. The cost getters go through Cost, which picks the single or the
 * multi price, and each has its own answer for a lottery without that price.
 */
#include "data/cards/GachaData.h"

#include <algorithm>
#include <utility>

#include "api/gacha/Gacha.h"
#include "data/cards/ItemData.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"

namespace Ivra::Scenes::Common {
namespace {

constexpr int32_t FreeCategory = 1;
constexpr size_t EffectSteps = 4;

// The two lists must be different objects, because a vector may not insert a range of its own
// elements.
template <class List>
void Append(List& list, const List& more) {
    list.insert(list.end(), more.begin(), more.end());
}

}  // namespace

// SelectedGachaId and bannerName survive this; the offered lotteries go only when the flag asks
// for it.
void GachaData::Init(bool isInitGahcaList) {
    cards.clear();
    prizes.clear();
    bonuses.clear();
    effectTypes.clear();
    if (isInitGahcaList) gachaList.clear();
}

void GachaData::UpdatGachaData(const Http::Gacha::GachaExecResponse& answer, bool isInitGahcaList) {
    Init(isInitGahcaList);
    cards = answer.cards;
    prizes = answer.prizes;
    bonuses = answer.bonuses;
    effectTypes = answer.effect_types;
    // Resizing fills with zeros: {2, 3} becomes {2, 3, 0, 0}. A longer list keeps all its entries.
    if (effectTypes.size() < EffectSteps) effectTypes.resize(EffectSteps);  // the plain effect where none is named
    bannerName = answer.free_gacha_banner;
}

// The effect types stay those of the draw before, since a choice brings none of its own.
void GachaData::UpdateGachaData(std::shared_ptr<Http::Card::CardInfo> acquired_card,
                                const Records<Http::Gacha::GachaItem>& newPrizes,
                                const Records<Http::Result::RewardItem>& newBonuses) {
    cards.push_back(std::move(acquired_card));
    Append(prizes, newPrizes);
    Append(bonuses, newBonuses);
    bannerName.clear();
}

int32_t GachaData::GetTotalPrizeType(int32_t type) const { return static_cast<int32_t>(GetPrizeItem(type).size()); }

// Filters a copy, so prizes keeps its entries and order; the records themselves are shared with
// the result. Null entries are dropped before their type is read.
GachaData::Records<Http::Gacha::GachaItem> GachaData::GetPrizeItem(int32_t type) const {
    Records<Http::Gacha::GachaItem> items = prizes;
    std::erase_if(items, [&](const auto& item) { return !item || item->type != type; });
    return items;
}

// May be nullptr. The record belongs to the lottery, so the pointer must not outlive it.
const Http::Gacha::Resource* GachaData::Cost(const GachaTop& gacha, bool isSingle) {
    return (isSingle ? gacha.item : gacha.multi_item).get();
}

std::string GachaData::GetName(const GachaTop& gacha, bool isSingle) {
    const auto* cost = Cost(gacha, isSingle);
    const auto item = cost ? Expect(StoreOr(nullptr).GetItemData(cost->item_id), "items", cost->item_id) : nullptr;
    return item ? item->master->item_name : "";
}

// -1 tells a missing price from a price of 0.
int32_t GachaData::GetNum(const GachaTop& gacha, bool isSingle) {
    const auto* cost = Cost(gacha, isSingle);
    return cost ? cost->num : -1;
}

int32_t GachaData::GetCount(const GachaTop& gacha, bool isSingle) { return isSingle ? 1 : gacha.multi_count; }

int32_t GachaData::GetType(const GachaTop& gacha, bool isSingle) {
    const auto* cost = Cost(gacha, isSingle);
    return cost ? cost->type : 0;
}

int32_t GachaData::GetOwnItem(const GachaTop& gacha, bool isSingle) {
    const auto* cost = Cost(gacha, isSingle);
    return cost ? Util::ItemUtil::GetItemPossessionNum(cost->item_id) : 0;
}

// Negative when the player has too little: 3 owned at a price of 5 gives -2.
int32_t GachaData::GetUseAfter(const GachaTop& gacha, bool isSingle) {
    const auto* cost = Cost(gacha, isSingle);
    return GetOwnItem(gacha, isSingle) - (cost ? cost->num : 0);
}

// Whole draws only: 17 owned at a price of 5 gives 3. The check for a positive price also keeps
// the division from dividing by zero.
int32_t GachaData::GetSummonCount(const GachaTop& gacha, bool isSingle) {
    const auto* cost = Cost(gacha, isSingle);
    return cost && cost->num > 0 ? GetOwnItem(gacha, isSingle) / cost->num : 0;
}

// A lottery answers to two ids, one for the single and one for the multi draw.
bool GachaData::IsExistGachaID(const GachaTop* gacha, int32_t id) {
    return gacha && (gacha->gacha_id == id || gacha->multi_gacha_id == id);
}

// The first match in list order wins. Entries of gachaList must not be null, as they are read
// unchecked.
std::shared_ptr<GachaData::GachaTop> GachaData::GetFreeGacha() const {
    const auto free =
        std::ranges::find_if(gachaList, [](const auto& gacha) { return gacha->category == FreeCategory; });
    return free == gachaList.end() ? nullptr : *free;
}

int32_t GachaData::GetFreeSummonCount() const {
    const auto free = GetFreeGacha();
    return free ? GetSummonCount(*free, true) : 0;
}

}  // namespace Ivra::Scenes::Common
