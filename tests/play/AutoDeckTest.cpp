#include <set>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "framework/core/scene/Manager.h"
#include "scenes/deck/automatic/AutoDeckEdit.h"
#include "tests/play/BattleStage.h"

using Ivra::Scenes::Common::CardData;
using Ivra::Scenes::Common::DeckData;
using Ivra::Scenes::Common::DeckEdit::AutoDeckEdit;
using Ivra::Util::Context;

namespace {

constexpr int32_t kFirstDeck = 1, kOwnDeck = 2;

// A player who has met everybody, and still goes with those of the first day.
class AutoDeckTest : public BattleStage {
protected:
    AutoDeckTest() {
        Ivra::Util::Records<Ivra::Http::Card::CardInfo> cards;
        for (const auto& [id, row] : Context::data().CardBaseDataList()) {
            if (row->card_type != 1 || row->evolve_base_id != id) continue;
            auto card = std::make_shared<Ivra::Http::Card::CardInfo>();
            card->card_id = card->base_id = card->current_base_id = id;
            card->lv = 45;
            card->luk = 1;
            card->get_date = 1;
            card->hp = CardData::LvUpHp(card->lv, *row);
            card->atk = CardData::LvUpAtk(card->lv, *row);
            cards.push_back(std::move(card));
        }
        Context::data().UpdateUserCardDataList(cards);
        // The first deck's cards have grown, too.
        AutoDeckEdit::Cards first = Context::data().GetUserDeck(kFirstDeck)->cards;
        for (auto& card : first) card = Context::data().GetCardDataByCardId(card->individual->card_id);
        Store(kFirstDeck, first);
    }

    static void Store(int32_t number, const AutoDeckEdit::Cards& cards) {
        auto deck = std::make_shared<Ivra::Http::Card::Deck>();
        deck->deck_no = number;
        for (const auto& card : cards) deck->cards.push_back(card->individual);
        Context::data().UpdateDeckData(std::move(deck));
    }
    // How many turns the deck takes; many when it loses.
    int32_t Turns(int32_t questId, int32_t deckNo) {
        constexpr int32_t kLost = 50;
        Context::data().SelectUserDeck(deckNo);
        Context::data().resultBattleData = nullptr;
        Enter(questId);
        Until([] { return ZLKIT::Scene::Manager::CurrentScene()->sceneId.name == "Battle"; });
        PlayToTheEnd(600);
        const auto& result = Context::data().resultBattleData;
        return result && result->result == 1 ? result->totalElapsedTurn : kLost;
    }
};

TEST_F(AutoDeckTest, ItBeatsTheFirstDeckInTenQuests) {
    int32_t first = 0, own = 0;
    for (const int32_t quest : {110100101, 110100201, 110100301, 110100401, 110100501, 110100601, 110100901, 110101001,
                                110101101, 110101201}) {
        const AutoDeckEdit::Cards cards = AutoDeckEdit::Propose(quest);
        std::set<int64_t> ids;
        for (const auto& card : cards) ids.insert(card ? card->individual->card_id : 0);
        ASSERT_EQ(ids.size(), DeckData::MAX_CARD_NUM) << quest;
        ASSERT_FALSE(ids.contains(0)) << quest;
        Store(kOwnDeck, cards);
        first += Turns(quest, kFirstDeck);
        own += Turns(quest, kOwnDeck);
    }
    EXPECT_LT(own, first);
}

// A month's player has brought some far, and knows many others.
TEST_F(AutoDeckTest, WhoHasHardlyGrownStaysAtHome) {
    constexpr int32_t kWaterfall = 110200601, kRare = 4;
    for (const auto& card : Context::data().GetUserCardData()) {
        if (card->BaseMaster->rarity >= kRare) continue;
        card->individual->lv = 1;
        card->individual->hp = card->BaseMaster->hp;
        card->individual->atk = card->BaseMaster->atk;
    }
    for (const auto& card : AutoDeckEdit::Propose(kWaterfall))
        EXPECT_GT(card->individual->lv, 1) << card->BaseMaster->name;
}

}  // namespace
