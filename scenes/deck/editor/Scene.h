#pragma once

#include <memory>
#include <vector>

#include "scenes/cards/CardCollectionView.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/deck/Arguments.h"
#include "scenes/deck/view/DeckView.h"

// The deck editor, the overlay "Common.DeckEdit": the deck above, all of the player's cards below. A tap on a card puts
// it into the deck or takes it out; tapping a card of the deck first swaps it with the next one.
namespace Ivra::Scenes::Common::DeckEdit {

class Model : public Dialog::Model {
public:
    std::shared_ptr<DeckData> extra_deck_data;  // to be taken over, as far as the player has its cards
    std::vector<int32_t> UnAvailableCardIdList;

    bool IsAvailableCard(const CardData& card) const;
};

class View : public Dialog::View {
public:
    std::function<void()> onClickUpdate, onClickSort, onClickFilter, onClickRelease, onClickEquip;
    std::function<void(const DeckCardData&)> onClickDeckIcon, onLongClickDeckIcon;
    CharaIconView::Tapped onClickCollectionIcon, onLongClickCollectionIcon;

    Engine::Ref<Engine::Transform> deckRoot, collectionAnchorPoint;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnUpdate, btnSort, btnFilter, btnRelease, btnEquip;
    Engine::Ref<Engine::Image> imgSortDesc, imgSortAsc;
    Engine::Ref<Engine::Image> imgFilter;  // some cards are left out
    Engine::Ref<Engine::Text> txtSortType;
    DERIVED_RECORD(View, Dialog::View, deckRoot, collectionAnchorPoint, btnUpdate, btnSort, btnFilter, btnRelease,
                   btnEquip, imgSortDesc, imgSortAsc, imgFilter, txtSortType)

    std::shared_ptr<DeckData> edit_deck_data;

    static View* Create();
    static View* Open() { return open; }  // the newest; nullptr when there is none
    // Makes the deck and the list of cards; `ready` follows.
    void SetDeckView(std::function<void()> ready);
    void SetCollectionData(const std::vector<int32_t>& unavailable);
    // Shows the deck as it is now; `selected` is the card that waits to be swapped.
    void UpdateDeck(const CardData* selected);
    void SetDispOrderType();
    void SetupFilterBtnStatus();
    void SetEnableChangeEquip(bool hasEquipment) { btnEquip->gameObject->SetActive(hasEquipment); }
    CardCollectionView* CollectionView() const { return collectionView; }
    // What the lesson about decks points at: a card of the deck, and the first of the list that isn't in it.
    const Engine::SceneObject* DeckIcon(size_t slot) const;
    const Engine::SceneObject* FreeIcon() const;

private:
    static inline Engine::Ref<View> open;

    Engine::Ref<DeckView> deck_view;
    Engine::Ref<CardCollectionView> collectionView;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override;
    void OnClosed(int32_t index) override;
    void OnOverrideDestroy() override;

private:
    using CardPtr = std::shared_ptr<CardData>;
    using Color = Dialog::Button::Color;
    struct Choice {
        Color color;
        const char* text;
        void (Control::*action)() = nullptr;
    };

    DeckData& Deck() const { return *OwnView<View>()->edit_deck_data; }
    void CompleteDeckView();
    std::shared_ptr<DeckData> AdoptDeck(const DeckData& given) const;
    void SetupButtonEvent(bool status);
    void UpdateDeckEditView();
    // A card that was changed in its detail is shown as it is now.
    void UpdateCardView();
    // The list of equipment saves its choice itself: the deck has what the stored one has.
    void UpdateEquipment();

    void OnClickDeckIcon(const DeckCardData& tapped);
    void OnClickCollectionIcon(const CardPtr& card);
    void ChangeDeckCard(size_t from, size_t to);
    void SetDeckCard(const CardPtr& card);
    void DetachDeckCard(int32_t place);
    void ChangeCollectionCard(const CardPtr& card);
    void OnClickRelease();
    void ReleaseAll();
    void OnClickSort();
    void OnClickFilter();
    void OnClickEquip();
    void ShowCharaDetail(const CardPtr& card, bool isFromCollection);

    void OnClickUpdate();
    void OnClickCancel();
    bool CheckDeckUpdate() const;
    bool IsLacking() const { return Deck().Length() < static_cast<int32_t>(DeckData::MAX_CARD_NUM); }
    void RequestUpdateDeck();
    void Leave();
    // After a save, or when there is nothing to save.
    void LeaveSaved();
    bool CheckDeckEditLeaderCard();
    bool AlertRoom();
    void Ask(const char* message, Dialog::Size size, std::vector<Choice> choices,
             const char* title = "deck_edit_title");

    int32_t selected_ = -1;    // the place of the tapped card of the deck
    bool isOpneEquip = false;  // what was chosen there is to be read back
    bool is_close_to_entry_dialog = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::DeckEdit
