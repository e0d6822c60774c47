/*
 * Sums up the drops of a battle by category and shows them in rows of icons. `Current` collects
 * the running battle's drops and quiz rewards, `Summarise` counts them into fresh entries, and
 * `Show` hands these to a reusable list, which has `DropItemView` fill each row. The original
 * drops are only read.
 */
#include "scenes/battle_dialogs/DropItems.h"

#include <algorithm>
#include <map>

#include "api/base/Game.h"
#include "api/master/Card.h"
#include "api/result/Result.h"
#include "battle/flow/GameManager.h"
#include "data/cards/BattleData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::Continue::DropItemView)
VIEW_TEMPLATE("Prefabs/Battle/drop_item_row", Ivra::Scenes::Battle::Continue::DropItemView)

namespace Ivra::Scenes::Battle {

using Http::Result::RewardItem;
using Util::ItemUtil;

namespace {

using Kind = Server::Define::Game;

// A card that isn't found has rarity 0, which `CategoryOf` puts under `Exp`.
int32_t RarityOf(const RewardItem& card) {
    const auto row = Util::Context::data().GetCardBase(card.item_id);
    return row ? row->rarity : 0;
}

}  // namespace

DropItems::DispItemType DropItems::CategoryOf(const RewardItem& item) {
    using enum DispItemType;
    // Takes in every type between the two constants, so their numeric order matters here.
    if (item.type >= Kind::PRIZE_TYPE_ITEM && item.type <= Kind::PRIZE_TYPE_PRIZEPACK) return Item;
    if (item.type != Kind::PRIZE_TYPE_CHARACTER) return Exp;
    switch (RarityOf(item)) {
        case 1:
        case 2:
            return Chara1;
        case 3:
            return Chara2;
        case 4:
            return Chara3;
        case 5:
        case 6:
            return Chara4;
        default:
            return Exp;
    }
}

DropItems::Entries DropItems::Summarise(const std::vector<std::shared_ptr<Http::Result::EnemyItem>>& drops,
                                        int32_t quizRewards) {
    Entries entries;
    // Finds the entry of a category again, while `entries` keeps the order of first appearance.
    // Both point to the same object, so a count raised through one shows in the other.
    std::map<DispItemType, Entry> known;
    const auto entryOf = [&](DispItemType category, int32_t itemId, int32_t type) -> RewardItem& {
        Entry& entry = known[category];
        if (!entry) {
            entry = std::make_shared<RewardItem>();
            // The first drop lends its id and type to the whole category. If a card of rarity 1
            // comes before one of rarity 2, their common entry shows the icon for rarity 1.
            entry->item_id = itemId;
            entry->type = type;
            entries.push_back(entry);
        }
        return *entry;
    };
    for (const auto& drop : drops) {
        // Adds one for each drop, whatever number the item itself carries. An item, a card of
        // rarity 3 and another item give two entries: `Item` with 2, then `Chara2` with 1.
        for (const auto& item : drop->items) ++entryOf(CategoryOf(*item), item->item_id, item->type).num;
    }
    // Joins the `Item` entry if there is one, and otherwise adds one at the end.
    if (quizRewards > 0) entryOf(DispItemType::Item, 0, Kind::PRIZE_TYPE_ITEM).num += quizRewards;
    return entries;
}

DropItems::Entries DropItems::Current(bool countsQuiz) {
    const auto battle = Util::Context::data().selectedBattleData;
    const bool isQuiz = countsQuiz && battle && battle->IsQuiz();
    return Summarise(GameManager::Instance()->dropItems, isQuiz ? battle->quizData->QuizCorrectRewardNum : 0);
}

void DropItems::Show(const Entries& entries, ZLKIT::GUI::ReuseScroll& list, Engine::SceneObject& noItem) {
    static constexpr size_t width = Continue::DropItemView::Length;
    noItem.SetActive(entries.empty());
    // The list calls this after `Show` has returned, so it captures its own copy of the vector;
    // the entries themselves are shared. Starting and updating a row are the same work.
    list.onStartItem = list.onUpdateItem = [entries](int row, Engine::SceneObject* item) {
        // Clamped, so that a row past the end gets an empty span. With 7 entries, row 2 starts at
        // 6 and shows one.
        const size_t first = std::min(static_cast<size_t>(row) * width, entries.size());
        const size_t count = std::min(width, entries.size() - first);
        item->GetComponent<Continue::DropItemView>()->Setup(std::span(entries).subspan(first, count));
    };
    // Rounds up: 7 entries need (7 + 2) / 3 = 3 rows, and none need 0.
    list.Setup(static_cast<int>((entries.size() + width - 1) / width), 0);
}

void Continue::DropItemView::Setup(std::span<const DropItems::Entry> entries) {
    for (size_t i = 0; i < Length; ++i) {
        const bool isUsed = i < entries.size();
        // Set both ways, since a reused row may have hidden this place before.
        imgIcon[i]->transform->Parent()->gameObject->SetActive(isUsed);
        if (!isUsed) continue;
        const RewardItem& entry = *entries[i];
        const std::string icon = entry.type == Kind::PRIZE_TYPE_CHARACTER
                                     ? ItemUtil::GetZavuveriIconPath(RarityOf(entry), ItemUtil::IconSize::LARGE)
                                     : ItemUtil::GetDropIconPath(1, ItemUtil::IconSize::LARGE);
        if (!icon.empty()) Util::ImageResourceManager::LoadFromAB(icon, imgIcon[i]);
        txtItemCount[i]->SetText(std::to_string(entry.num));
    }
}

}  // namespace Ivra::Scenes::Battle
