#include "api/card/Card.h"
#include "data/cards/CardData.h"
#include "data/settings/PrefsManager.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/cards/SortTool.h"
#include "scenes/cards/collection/Scene.h"
#include "tests/scenes/SceneTest.h"

using namespace Ivra::Scenes::Common;
using CardSort::BUTTON_TYPE;
using CardSort::SortTool;
using Gallery::Cast;

namespace {

class CardListTest : public SceneTest {
protected:
    ~CardListTest() override { Ivra::Util::Context::DeleteRepository(); }

    // Cards with ids in this order, as the player got them.
    static SortTool::Cards MakeCards() {
        struct Row {
            int32_t baseId, level, luck;
        };
        SortTool::Cards cards;
        for (const Row& row : {Row{2010001, 12, 5}, Row{2010008, 30, 2}, Row{2011323, 12, 9}, Row{2010036, 1, 99},
                               Row{2011529, 40, 1}, Row{2010040, 5, 3}}) {
            cards.push_back(Cast::Make(row.baseId, row.level, row.luck));
            cards.back()->individual->card_id = static_cast<int64_t>(cards.size());
            cards.back()->individual->get_date = 1;
        }
        return cards;
    }
};

TEST_F(CardListTest, SortsByEachKeyInBothDirections) {
    struct Case {
        BUTTON_TYPE type;
        std::vector<int64_t> descending;  // the cards' ids
    };
    // 1 and 3 have the same level, and 3 is less rare; the luck of 4 counts up to 60.
    const Case cases[] = {{BUTTON_TYPE::NEW, {6, 5, 4, 3, 2, 1}},
                          {BUTTON_TYPE::LV, {5, 2, 1, 3, 6, 4}},
                          {BUTTON_TYPE::LUK, {4, 3, 1, 6, 2, 5}}};
    for (const Case& c : cases) {
        SCOPED_TRACE(Engine::EnumName(c.type));
        const auto idsOf = [&c](bool isAscending) {
            SortTool::Cards cards = MakeCards();
            SortTool::Sort(cards, c.type, isAscending);
            std::vector<int64_t> ids;
            for (const auto& card : cards) ids.push_back(card->individual->card_id);
            return ids;
        };
        EXPECT_EQ(idsOf(false), c.descending);
        EXPECT_EQ(idsOf(true), std::vector<int64_t>(c.descending.rbegin(), c.descending.rend()));
    }
}

TEST_F(CardListTest, PlayerSortsTheListAndPicksACard) {
    int32_t picked = 0;
    const SortTool::Cards cards = MakeCards();
    Open("Common.CardCollection",
         std::make_shared<CardCollection::Argument>(CardCollection::Options{
             .type = CardCollection::Type::Select,
             .listupCards = cards,
             .default_select_card = {cards[1]},
             .onClickIcon = [&picked](CharaIconView& icon) { picked = icon.cardData()->baseId(); }}));
    Wait(1.2f);
    Show("card-collection");
    auto* list = CardCollectionView::GetInstance();
    ASSERT_TRUE(list);
    EXPECT_TRUE(list->FindIcon(2)->check());
    EXPECT_FALSE(list->FindIcon(2)->active());
    EXPECT_FALSE(list->FindIcon(1)->check());

    Tap("btnSort");
    ASSERT_EQ(Current(), "Common.CardSort");
    Tap("btnTypeLv");
    Tap("btnASC");
    Show("card-sort");
    TapButton("collection_sort");
    ASSERT_EQ(Current(), "Common.CardCollection");
    Engine::Settings::Reload();  // as after a sudden end
    EXPECT_EQ(SortTool::GetSortType(), BUTTON_TYPE::LV);
    EXPECT_TRUE(SortTool::IsAscending());
    EXPECT_EQ(list->GetContents().cardDataList.front()->individual->card_id, 4);
    TapButton("collection_filter_btn");
    ASSERT_EQ(Current(), "Common.CardFilter");
    Tap("closeButton");  // and nothing has changed
    ASSERT_EQ(Current(), "Common.CardCollection");
    Wait(1.2f);
    Tap(*list->FindIcon(4)->gameObject);
    EXPECT_EQ(picked, 2010036);
    EXPECT_EQ(Current(), "Empty");
}

}  // namespace
