#include "scenes/common/requests/EntryRules.h"

#include "api/card/Card.h"
#include "api/master/Quest.h"
#include "api/quest/QuestInfo.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "devtools/gallery/game/Cast.h"
#include "engine/ui/Text.h"
#include "tests/scenes/SceneTest.h"

namespace Ivra::Scenes::Common {
namespace {

using Gallery::Cast;
using Util::Context;

class EntryRulesTest : public SceneTest {
protected:
    EntryRulesTest() { Cast::Load(); }
    ~EntryRulesTest() override { Context::DeleteRepository(); }

    static void FormParty(size_t members, bool hasAmulet) {
        auto deck = std::make_shared<Http::Card::Deck>();
        deck->deck_no = 1;
        Util::Records<Http::Card::CardInfo> cards;
        for (size_t i = 0; i < members; ++i) {
            auto card = Cast::Make(2010001 + static_cast<int32_t>(i), 5, 1)->individual;
            card->card_id = card->base_id;
            if (hasAmulet && i == 0) card->amulet = {621};
            deck->cards.push_back(card);
            cards.push_back(std::move(card));
        }
        Context::data().UpdateUserCardDataList(cards);
        Context::data().UpdateDeckData(Util::Records<Http::Card::Deck>{deck});
        Context::data().SelectUserDeck(1);
    }
};

TEST_F(EntryRulesTest, APartyHearsWhatItLacks) {
    constexpr int32_t kStory = 0, kWorkshop = 9001;  // there, leaders wear an amulet
    const struct {
        size_t members;
        bool hasAmulet;
        int32_t event, lucky;
        EntryError error;
        const char* said;
    } cases[] = {{12, false, kStory, 0, EntryError::None, ""},
                 {11, false, kStory, 0, EntryError::LessDeckCard, "12人"},
                 {12, false, kWorkshop, 0, EntryError::Amulet, "根付"},
                 {12, true, kWorkshop, 0, EntryError::None, ""},
                 {12, true, kWorkshop, 90, EntryError::LuckMax, "90人"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << each.members << " " << each.event << " " << each.lucky);
        FormParty(each.members, each.hasAmulet);
        auto row = std::make_shared<Http::Quest::QuestBase>();
        row->event_id = each.event;
        row->max_luk_num = each.lucky;
        const QuestData quest(nullptr, row);
        EXPECT_EQ(EntryRules::Find(&quest), each.error);
        if (each.error == EntryError::None) continue;

        int closed = 0;
        EntryRules::Tell(each.error, &quest, [&closed] { ++closed; });
        Wait(0.5f);
        EXPECT_THAT(Engine::SceneObject::Find("txtMsg")->GetComponent<Engine::Text>()->GetText(),
                    testing::HasSubstr(each.said));
        TapButton("common_close");
        EXPECT_EQ(closed, 1);
    }
}

}  // namespace
}  // namespace Ivra::Scenes::Common
