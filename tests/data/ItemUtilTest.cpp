#include "data/util/ItemUtil.h"

#include "api/master/Item.h"
#include "api/result/Result.h"
#include "tests/data/MasterRows.h"

using namespace Ivra::Util;
using IconSize = ItemUtil::IconSize;

namespace {

class ItemUtilTest : public MasterRows::World {
protected:
    ItemUtilTest() {
        Context::data().CreateCardBase({MasterRows::CardRow(1001)});
        Ivra::Http::Item::ItemBase item;
        item.item_id = 5;
        item.item_type = 4;
        item.item_img = "item_icon_005";
        Context::data().UpdateItemBase({item});
        Ivra::Http::Amulet::AmuletBase amulet;
        amulet.amulet_id = 9;
        amulet.rarity = 5;
        Context::data().UpdateAmuletBase({amulet});
    }
};

TEST_F(ItemUtilTest, RewardsHaveThePicturesOfTheirKind) {
    struct Case {
        int32_t type, id;
        const char* picture;
    };
    for (const Case& c : {Case{1, 1001, "icon_s_0001001.png"}, Case{1, 1002, ""}, Case{2, 5, "item_icon_005_01.png"},
                          Case{3, 5, "item_icon_005_01.png"}, Case{2, 6, ""}, Case{4, 5, ""}, Case{5, 1001, ""},
                          Case{6, 9, "amulet_icon_000_01.png"}, Case{6, 8, ""}, Case{7, 12, "spr_stamp_12.png"}}) {
        EXPECT_EQ(ItemUtil::GetRewardImagePath(c.id, c.type), c.picture) << c.type << " " << c.id;
    }
    Ivra::Http::Result::RewardItem reward;
    reward.item_id = 5;
    EXPECT_TRUE(ItemUtil::IsRewardItemZavuveri(&reward));
    EXPECT_FALSE(ItemUtil::IsRewardItemZavuveri(nullptr));
}

TEST_F(ItemUtilTest, RaritiesHaveTheirOwnPictures) {
    EXPECT_EQ(ItemUtil::GetZavuveriIconPath(2, IconSize::LARGE), "spr_icon_zavuveri_001_01.png");
    EXPECT_EQ(ItemUtil::GetZavuveriIconPath(9, IconSize::SMALL), "spr_icon_zavuveri_000_00.png");
    EXPECT_EQ(ItemUtil::GetDropIconPath(0, IconSize::MIDDLE), "item_icon_drop_004_00.png");
    EXPECT_EQ(ItemUtil::GetDropIconPath(6, IconSize::LARGE), "item_icon_drop_003_01.png");
    EXPECT_EQ(ItemUtil::GetDropIconPath(7, IconSize::LARGE), "");
    EXPECT_EQ(ItemUtil::GetRaceIconPath(3, IconSize::MIDDLE), "spr_icon_race03_l.png");
}

TEST_F(ItemUtilTest, AQuestsCostIsTakenOnlyFromWhatThePlayerHas) {
    const auto questThatCosts = [](int32_t questId, int32_t itemId) {
        Ivra::Http::Quest::QuestBase row;
        row.quest_id = questId;
        row.ap_item_id = itemId;
        row.ap = 3;
        return row;
    };
    Context::data().UpdateQuestBase({questThatCosts(1, 5), questThatCosts(2, 0), questThatCosts(3, 6)});
    for (const int32_t quest : {1, 2, 3, 4}) ItemUtil::SubtractApItem(quest);  // without a player
    auto player = std::make_shared<Ivra::Http::User::UserInfo>();
    player->items = {std::make_shared<Ivra::Http::User::Item>()};
    player->items[0]->item_id = 5;
    player->items[0]->num = 10;
    Context::data().UpdateUser(player);
    for (const int32_t quest : {1, 2, 3, 4}) ItemUtil::SubtractApItem(quest);
    EXPECT_EQ(ItemUtil::GetItemPossessionNum(5), 7);
    EXPECT_EQ(ItemUtil::GetItemPossessionNum(6), 0);
}

}  // namespace
