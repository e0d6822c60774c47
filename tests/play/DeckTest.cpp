#include "api/card/Card.h"
#include "data/cards/CardData.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "scenes/cards/CardCollectionView.h"
#include "scenes/deck/view/DeckView.h"
#include "tests/play/Road.h"

using Ivra::Scenes::Common::CardCollectionView;
using Ivra::Scenes::Common::CharaIconView;
using Ivra::Scenes::Common::DeckView;
using Ivra::Util::Context;

// A player makes up his parties.
class DeckTest : public Road {
protected:
    DeckTest() : Road(Tutorial::IsOver) {}

    void GoToSortie() {
        if (SceneName() != "Home") ArriveAtHome();
        GoToFirstQuest();
        Play("wait 1");
    }
    // Puts the first cards of the list into the deck.
    static void PutCards(size_t count) {
        const auto cards = CardCollectionView::GetInstance()->GetContents().cardDataList;
        for (size_t i = 0; i < count; ++i) {
            CharaIconView* icon = CardCollectionView::GetInstance()->FindIcon(cards.at(i)->individual->card_id);
            if (icon) icon->onClick(*icon);  // it may lie outside the list's window
            PlayScript::StepFrame();
        }
    }
    // From one card of the deck to another.
    static void Swipe() {
        const auto* list = DeckView::GetInstance();
        Drag(*list->GetObjectDeckCard(4), *list->GetObjectDeckCard(0));
        PlayScript::StepFrame();
    }
    // Another leader; only the client knows.
    static void Lead(int32_t deckNo, size_t place) {
        auto deck = std::make_shared<Ivra::Http::Card::Deck>();
        deck->deck_no = deckNo;
        const auto cards = Context::data().GetUserDeck(deckNo)->cards;
        for (const auto& card : cards) deck->cards.push_back(card->individual);
        std::swap(deck->cards.front(), deck->cards.at(place));
        Context::data().UpdateDeckData(std::move(deck));
    }
    static int64_t LeaderOf(int32_t deckNo) {
        return Context::data().GetUserDeck(deckNo)->cards.front()->individual->card_id;
    }
};

// The work survives a refused save and the back key.
TEST_F(DeckTest, APlayerMakesASecondPartyAndFightsWithIt) {
    ArriveAtHome();
    ComeBack([](Player& player) {
        for (auto& card : player.cards) card.hp = card.atk = 3000;  // however badly his cards are placed, he wins
    });
    GoToSortie();
    Play("picture deck_first.png");
    Swipe();
    Play(R"(wait 1
            tap btnDeckEditor
            scene Common.DeckEdit
            wait 0.5
            picture deck_editor_empty.png)");
    PutCards(12);
    ASSERT_EQ(Context::data().GetUserDeck(2)->Length(), 0);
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
    EXPECT_EQ(Context::data().GetUserDeck(2)->Length(), 0) << "nothing was saved";
    Server().Fail("UpdateDeck.do", "");
    Play(R"(tap btnUpdate
            scene Map.Quest.Entry
            wait 1
            picture deck_saved.png)");
    EXPECT_EQ(Context::data().GetUserDeck(2)->Length(), 12);
    const int64_t leader = LeaderOf(2);
    Play(R"(tap entrySingle/btnEntry
            scene Battle)");
    EXPECT_EQ(LeaderOf(Context::data().selectedDeckNo()), leader);
    ASSERT_TRUE(PlayToTheEnd(600));
}

// A party for this quest, out of what the player has. It goes into the deck that he was looking at.
TEST_F(DeckTest, TheGameMakesUpASecondParty) {
    GoToSortie();
    ASSERT_EQ(Context::data().allUserDecks().size(), 10u);
    Swipe();
    Play("wait 1\npicture deck_second.png");
    ASSERT_EQ(Context::data().selectedDeckNo(), 2);
    Play(R"(tap btnRecommendDeck
            scene Map.Quest.Entry.RecommendTop
            wait 0.5
            picture deck_ways.png
            tap btnRecommend
            scene Map.Quest.Entry.ClearDeck
            wait 1
            picture deck_suggested.png
            tap btnDeckEdit
            scene Common.DeckEdit
            wait 1
            picture deck_suggested_edit.png)");
    // Whoever couldn't save what he was offered is back at the offers.
    Server().Fail("UpdateDeck.do", "12001");
    Play(R"(tap btnUpdate
            scene Common.Dialog
            wait 0.5
            picture deck_lacking.png
            tap btn_m_red
            scene Common.DialogError
            wait 0.5
            tap btn_m_brown
            scene Common.DeckEdit
            wait 0.5)");
    Server().Fail("UpdateDeck.do", "");
    Play(R"(back
            scene Common.Dialog
            wait 0.5
            tap btn_m_brown
            scene Map.Quest.Entry.ClearDeck
            wait 1
            picture deck_suggested_again.png
            tap closeButton
            scene Map.Quest.Entry.RecommendTop
            wait 0.5
            tap btnAutoEdit
            scene Map.Quest.Entry.ClearDeck
            wait 1
            picture deck_automatic.png
            tap btnDeckEdit
            scene Map.Quest.Entry
            wait 1
            picture deck_taken.png)");
    EXPECT_EQ(Context::data().GetUserDeck(2)->Length(), 12);
    EXPECT_EQ(Context::data().selectedDeckNo(), 2);

    // A party that is there already doesn't go without a question.
    const int64_t leader = LeaderOf(2);
    Lead(2, 11);
    ASSERT_NE(LeaderOf(2), leader);
    Play(R"(tap btnRecommendDeck
            scene Map.Quest.Entry.RecommendTop
            wait 0.5
            tap btnAutoEdit
            scene Map.Quest.Entry.ClearDeck
            wait 1
            tap btnDeckEdit
            scene Common.Dialog
            wait 0.5
            picture deck_replace.png
            tap btn_m_brown
            scene Map.Quest.Entry.RecommendTop
            wait 0.5)");
    EXPECT_NE(LeaderOf(2), leader);
    Play(R"(tap btnAutoEdit
            scene Map.Quest.Entry.ClearDeck
            wait 1
            tap btnDeckEdit
            scene Common.Dialog
            wait 0.5
            tap btn_m_red
            scene Map.Quest.Entry
            wait 1)");
    EXPECT_EQ(LeaderOf(2), leader);
}

// Whoever leaves the first sortie at once does so before the party's pages are made.
TEST_F(DeckTest, ThePartyIsThereForWhoeverComesBack) {
    const auto borrow = [](std::function<void(DeckView*)> ready) {
        return DeckView::ViewDeckList(nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, std::move(ready), true);
    };
    ArriveAtHome();
    const DeckView* shown = nullptr;
    borrow([](DeckView*) { ADD_FAILURE() << "its pages are made over several frames"; });
    PlayScript::StepFrame();
    DeckView::ReplaceParent(true);
    PlayScript::StepFrame();
    borrow([&shown](DeckView* list) { shown = list; });
    ASSERT_TRUE(Until([&shown] { return shown != nullptr; }, 5));
    EXPECT_TRUE(shown->GetObjectDeckCard(0));
    DeckView::ReplaceParent(true);
    GoToSortie();
    Play("picture deck_again.png");
}

// Nine of ten parties are empty at first. Wherever he meets one, he reads what to do.
TEST_F(DeckTest, AnEmptyPartyTellsHowToFillIt) {
    const auto tells = [](const char* hint) { return Engine::SceneObject::Find(hint) != nullptr; };
    ArriveAtHome();
    Play("wait 1\ntap toggleBringUp\nscene BringUp\nwait 1.5\npicture party_full.png");
    EXPECT_FALSE(tells("emptyHint"));
    Swipe();
    Play("wait 1.5\npicture party_empty.png");
    EXPECT_TRUE(tells("emptyHint"));
    EXPECT_FALSE(tells("imgGrare")) << "nobody stands on it";
    Play("tap btnDeckEdit\nscene Common.DeckEdit\nwait 0.5");
    const Engine::SceneObject* const hint = Engine::SceneObject::Find("objEmptyTextList0");
    ASSERT_TRUE(hint);
    EXPECT_EQ(hint->transform->SiblingIndex() + 1, hint->transform->Parent()->Children().size()) << "it is covered";
}

// What he has been given, the party carries.
TEST_F(DeckTest, APartyCarriesEquipment) {
    ArriveAtHome();
    Play(R"(wait 1
            tap btnPresentBox
            scene Map.PresentBoxDialog
            wait 0.5
            picture deck_presents.png
            tap allBtn
            scene Map.PresentBoxDialog.PresentGetList
            wait 0.5
            picture deck_presents_taken.png
            tap closeBtn
            scene Map.PresentBoxDialog
            wait 0.3
            tap closeButton
            scene Home
            wait 0.5)");
    GoToSortie();
    Play(R"(tap btnEquipChange
            scene Common.EquipList
            wait 0.5
            picture deck_equip.png
            tap equipBtn
            scene Map.Quest.Entry
            wait 1
            picture deck_equipped.png)");
    EXPECT_EQ(Context::data().GetUserDeck(1)->equipId, 4);
    Play(R"(tap btnDeckEditor
            scene Common.DeckEdit
            wait 1
            tap btnEquip
            scene Common.EquipList
            wait 0.5
            tap equipBtn
            scene Common.DeckEdit
            wait 0.5
            picture deck_editor_unequipped.png
            tap closeButton
            scene Map.Quest.Entry)");
    EXPECT_EQ(Context::data().GetUserDeck(1)->equipId, 0);
}
