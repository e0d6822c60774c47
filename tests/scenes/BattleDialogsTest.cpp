#include "api/quest/QuestInfo.h"
#include "api/result/Result.h"
#include "battle/dialogs/BattlePopups.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"
#include "scenes/battle_dialogs/DropItems.h"
#include "scenes/battle_dialogs/disconnect/Scene.h"
#include "tests/scenes/SceneTest.h"

namespace Ivra::Scenes::Battle {
namespace {

TEST(DropItemsTest, CountsTheDropsOfEachCategoryInTheOrderOfTheirComing) {
    Util::LoadMasterTable(Util::Context::data(), "cards",
                          R"([{"base_id":1,"rarity":2},{"base_id":2,"rarity":6},{"base_id":3,"rarity":7}])");
    const auto drop = [](std::vector<std::pair<int32_t, int32_t>> items) {
        auto enemy = std::make_shared<Http::Result::EnemyItem>();
        for (const auto& [type, id] : items) {
            auto item = std::make_shared<Http::Result::RewardItem>();
            item->type = type;
            item->item_id = id;
            item->num = 5;
            enemy->items.push_back(item);
        }
        return enemy;
    };
    struct Case {
        std::vector<std::shared_ptr<Http::Result::EnemyItem>> drops;
        int32_t quizRewards;
        std::vector<std::pair<int32_t, int32_t>> entries;  // item and count
    };
    for (const Case& test :
         {Case{{}, 0, {}}, Case{{}, 3, {{0, 3}}},
          Case{{drop({{1, 1}, {1, 1}}), drop({{2, 9}, {1, 2}, {4, 8}})}, 0, {{1, 2}, {9, 2}, {2, 1}}},
          Case{{drop({{2, 9}, {6, 5}, {1, 3}})}, 2, {{9, 3}, {5, 2}}}}) {
        std::vector<std::pair<int32_t, int32_t>> entries;
        for (const auto& entry : DropItems::Summarise(test.drops, test.quizRewards))
            entries.emplace_back(entry->item_id, entry->num);
        EXPECT_EQ(entries, test.entries);
    }
    Util::Context::DeleteRepository();
}

TEST_F(SceneTest, WhoeverWaitsForTheHostReadsThatHeHasGivenUp) {
    bool isRead = false;
    auto* const popup = ContinueThinkingPopup::Create(Scenes::CurrentScene()->parentTransform, [] {});
    Wait(1);
    popup->Close(false, [&isRead](int32_t) { isRead = true; });
    ASSERT_TRUE(StepUntil([] { return Current() == "Common.Dialog"; }));
    Wait(0.5f);
    Show("host_gave_up");
    TapButton("common_close");
    EXPECT_TRUE(isRead);
}

TEST(DisconnectTest, AnnouncesTheDiscountsOfPlayersWhoAreNewToAQuest) {
    using Continue::Disconnect::Discount;
    Http::Quest::QuestInfo fresh, entered, cleared;
    entered.multi_ap = 5;
    cleared.ap = 5;
    cleared.is_clear_multi = true;
    struct Case {
        int32_t flag;
        const Http::Quest::QuestInfo* player;
        bool hasBadge, hasBonusText;
    };
    for (const Case& test :
         {Case{0, &fresh, false, false}, Case{1, nullptr, true, false}, Case{1, &entered, true, false},
          Case{1, &cleared, false, false}, Case{2, nullptr, false, false}, Case{2, &cleared, false, true},
          Case{3, &fresh, true, false}, Case{3, &entered, false, false}, Case{4, &fresh, false, true},
          Case{4, &cleared, false, false}}) {
        const Discount discount = Discount::Of(test.flag, test.player);
        EXPECT_EQ(discount.hasBadge, test.hasBadge) << test.flag;
        EXPECT_EQ(discount.hasBonusText, test.hasBonusText) << test.flag;
    }
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
