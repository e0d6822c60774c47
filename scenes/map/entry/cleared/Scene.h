#pragma once

#include <functional>
#include <memory>

#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/deck/view/DeckView.h"
#include "scenes/map/entry/cleared/Argument.h"

// The overlay "Map.Quest.Entry.ClearDeck": a party that isn't one of the player's decks yet. One button takes it over,
// by way of the deck editor, the server or whoever has made it.
namespace Ivra::Scenes::Map::Quest::Entry::ClearDeck {

class Model : public Common::Dialog::Model {
public:
    DeckEditType editType = DeckEditType::SampleDeck;
    DefaultTabType defaultTabType = DefaultTabType::Left;
    std::vector<Argument::DeckPtr> deckList;
    Argument::Callback callback;
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickDeckEdit;
    std::function<void(size_t tab)> onClickTab;
    Common::DeckView::CardEvent onClickDeckCardIcon;
    Common::DeckView::DeckEvent onDeckListScrollFix;

    Engine::Ref<Engine::Text> txtNote;
    Engine::Ref<Engine::Transform> transDeckViewRoot;
    Engine::Ref<Engine::SceneObject> toggleRoot;
    Engine::Ref<Engine::Toggle> tabLeft, tabRight;
    Engine::Ref<Engine::Text> txtLeft, txtRight;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnDeckEdit;
    DERIVED_RECORD(View, Common::Dialog::View, txtNote, transDeckViewRoot, toggleRoot, tabLeft, tabRight, txtLeft,
                   txtRight, btnDeckEdit)

    static View* Create(DeckEditType type);
    // Two decks that belong together, side by side; nullptr and empty ones can't be chosen.
    void SetTabs(const char* left, const char* right, const std::vector<Argument::DeckPtr>& decks, size_t chosen);
    void ShowDeck(const Common::DeckData& deck);
    // To swipe through. These aren't the player's, so none of them becomes the selected one.
    void ShowDecks(std::vector<Argument::DeckPtr> decks);

    // The deck editor needs the widget while it lies above.
    void LendDeckView() { lent = Common::DeckView::EvacuateDeckView(); }
    void TakeDeckViewBack();

private:
    Engine::Ref<Common::DeckView> deck_view, lent;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnClosed(int32_t index) override;
    void OnOverrideDestroy() override;

private:
    const Model& Shown() const { return Own<Model>(); }
    void OnClickTab(size_t tab);
    void OnClickDeckEdit();
    void RequestSetClearedDeck();
    void OnClickDeckCardIcon(const Common::DeckCardData& card) const;

    Argument::DeckPtr select_other_deck_data;
    size_t tab_ = 0;
    bool is_close_to_entry_dialog = false;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Entry::ClearDeck
