#include "api/user/User.h"
#include "data/cards/EquipData.h"
#include "data/store/IDataRepository.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/deck/Arguments.h"
#include "tests/scenes/SceneTest.h"

using namespace Ivra::Scenes::Common;
using Ivra::Util::Context;

namespace {

class EquipListTest : public SceneTest {
protected:
    EquipListTest() { Gallery::Cast::Load(); }
    ~EquipListTest() override { Context::DeleteRepository(); }

    static EquipList::Argument::Items Items(int32_t count) {
        EquipList::Argument::Items items;
        for (int32_t id = 1; id <= count; ++id)
            items.push_back(std::make_shared<Ivra::Http::User::EquipItem>(Ivra::Http::User::EquipItem{id, false}));
        return items;
    }
    static void Open(int32_t equipped, std::optional<EquipList::Argument::Items> items) {
        SceneTest::Open("Common.EquipList", std::make_shared<EquipList::Argument>(equipped, std::move(items)));
    }
    static std::string Text(const char* name) {
        return Engine::SceneObject::Find(name)->GetComponent<Engine::Text>()->GetText();
    }
};

TEST_F(EquipListTest, TheButtonSaysWhatItDoes) {
    Open(12, Items(12));
    Show("equip-list");
    EXPECT_TRUE(Button("equip_cancel")) << "the deck carries it";
    EXPECT_EQ(Text("txtEquipName"), Context::data().GetEquipItemData(12)->master->equip_item_name);
    Tap("cells0");
    EXPECT_TRUE(Button("equip_exec"));
    Show("equip-list-other");
    Tap("equipConditonBtn");
    ASSERT_EQ(Current(), "Common.EquipList.Detail");
    Show("equip-detail");
    Tap("abilityDetailToggle");
    Show("equip-detail-effect");
    Tap("closeButton");
    Tap("closeButton");

    Open(0, Items(12));  // the first one is proposed
    EXPECT_TRUE(Button("equip_exec"));
    EXPECT_EQ(Text("txtEquipName"), Context::data().GetEquipItemData(1)->master->equip_item_name);
    Tap("closeButton");

    Open(3, std::nullopt);  // only shown: there is no way to take it away
    Show("equip-shown");
    EXPECT_FALSE(Button("equip_cancel"));
}

}  // namespace
