#include "api/card/Card.h"
#include "data/cards/CardData.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "scenes/cards/CardCollectionView.h"
#include "tests/play/Road.h"

using Ivra::Scenes::Common::CardCollectionView;
using Ivra::Scenes::Common::CharaIconView;
using Ivra::Util::Context;

// A player makes up his parties.
class DeckTest : public Road {
protected:
    DeckTest() : Road(Tutorial::IsOver) {}

    void GoToSortie() {
        ArriveAtHome();
        Play(R"(tap btnNormal
                wait 1
                tap 0/button
                scene Map
                wait 2
                tap stage_cell
                scene Map.Quest.Entry
                wait 1)");
    }
    // Puts the first cards of the list into the deck.
    static void PutCards(size_t count) {
        const auto cards = CardCollectionView::GetInstance()->GetContents().cards;
        for (size_t i = 0; i < count; ++i) {
            CharaIconView* icon = CardCollectionView::GetInstance()->FindIcon(cards.at(i)->individual->card_id);
            if (icon) icon->onClick(*icon);  // it may lie outside the list's window
            PlayScript::StepFrame();
        }
    }
    static int64_t LeaderOf(int32_t deckNo) {
        return Context::data().GetUserDeck(deckNo)->cards.front()->individual->card_id;
    }
};

// The work survives a refused save and the back key.
TEST_F(DeckTest, APlayerMakesAPartyAndFightsWithIt) {
    GoToSortie();
    Play(R"(picture deck_first.png
            tap btnDeckEditor
            scene Common.DeckEdit
            wait 1
            tap btnRelease
            scene Common.Dialog
            wait 0.5
            tap btn_m_red
            scene Common.DeckEdit
            wait 0.5
            picture deck_editor_empty.png)");
    PutCards(12);
    const int64_t leader = LeaderOf(1);
    Server().Fail("UpdateDeck.do", "12001");
    Play(R"(wait 0.5
            picture deck_editor_full.png
            tap btnUpdate
            scene Common.DialogError
            wait 0.5
            tap btn_m_brown
            scene Common.DeckEdit
            wait 0.5
            back
            scene Common.Dialog
            wait 0.5
            picture deck_unsaved.png
            tap closeButton
            scene Common.DeckEdit
            wait 0.5)");
    EXPECT_EQ(LeaderOf(1), leader) << "nothing was saved";
    Server().Fail("UpdateDeck.do", "");
    Play(R"(tap btnUpdate
            scene Map.Quest.Entry
            wait 1
            picture deck_saved.png)");
    EXPECT_NE(LeaderOf(1), leader);
    Play(R"(tap entrySingle/btnEntry
            scene Battle)");
    ASSERT_TRUE(PlayToTheEnd(600));
}
