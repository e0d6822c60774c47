#pragma once

#include <array>

#include "battle/hand/CardListWindow.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Text.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Battle {

// Where the deck window shows the cards.
struct DeckPanel {
    Engine::Ref<Engine::SceneObject> root;
    std::array<Engine::Ref<Engine::SceneObject>, 12> iconObject;
    RECORD(DeckPanel, root, iconObject)
};

// The twelve cards of the player who is being looked at, and what their leader does.
class DeckCardWindowView : public CardListWindow {
public:
    void Setup();
    void ClickButton();  // the hands button

protected:
    void Fill() override;

    DeckPanel deckPanel;
    Engine::Ref<Engine::Text> leaderAbilityText;

public:
    RECORD(DeckCardWindowView, deckPanel, leaderAbilityText)

private:
    std::array<Engine::Ref<Common::CharaIconView>, 12> icons_;
};

}  // namespace Ivra::Scenes::Battle
