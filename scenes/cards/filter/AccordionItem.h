#pragma once

#include <string>

#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common::CardFilter {

// A section that a tap on its title opens and closes. Closed, the title still tells what is chosen inside.
class AccordionItem : public Engine::Component {
public:
    static constexpr float EXPAND_DURATION = 0.15f;

    Engine::Ref<Engine::Button> btnSelectButton;
    Engine::Ref<Engine::Text> txtTitle, txtChosen;
    Engine::Ref<Engine::Image> imgArrow;
    Engine::SpriteAsset spriteOpen, spriteClosed;
    Engine::Ref<Engine::SceneObject> badge;
    Engine::Ref<Engine::LayoutGroup> controlItemsRoot;
    RECORD(AccordionItem, btnSelectButton, txtTitle, txtChosen, imgArrow, spriteOpen, spriteClosed, badge,
           controlItemsRoot)

    void Setup(bool isExpanded);
    void SetCheckMark(const std::string& names);

private:
    void OnClickItem();
    Engine::Routine Expand();
    void Show(float share);

    bool isExpanded_ = false, isMoving_ = false;
};

}  // namespace Ivra::Scenes::Common::CardFilter
