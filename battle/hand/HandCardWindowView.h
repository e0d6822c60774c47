#pragma once

#include <array>

#include "battle/hand/CardListWindow.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Text.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Battle {

// Where the hand window shows one player's cards.
struct HandPanel {
    Engine::Ref<Engine::SceneObject> root;
    Engine::Ref<Engine::Text> name;
    std::array<Engine::Ref<Engine::SceneObject>, 4> iconObject;
    RECORD(HandPanel, root, name, iconObject)
};

// What the others in a shared battle hold in their hands.
class HandCardWindowView : public CardListWindow {
public:
    void Setup();
    void ClickButton();

protected:
    void Fill() override;

    std::array<HandPanel, 3> HandPanels;

public:
    RECORD(HandCardWindowView, HandPanels)

private:
    std::array<std::array<Engine::Ref<Common::CharaIconView>, 4>, 3> icons_;
};

}  // namespace Ivra::Scenes::Battle
