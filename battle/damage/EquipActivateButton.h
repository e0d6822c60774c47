/*
 * Holds the scene parts of the equipment button and the two things it remembers: the item on show
 * and the callback for a tap. Initialize comes first, since it sets the callback and clears both
 * energy and item. After that SetEnergy and SetEquipItem change what is shown, while
 * PlayHasEnoughEnergyAnimation is given item and energy anew and doesn't read the stored item.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
class EquipData;
}

namespace Ivra::Scenes::Battle {

// Shows the party's energy and a player's equipment, and uses it on a tap. While it is hidden nothing reaches it.
class EquipActivateButton : public Engine::Component {
public:
    // The values index the state names in PlayAnimation, so both must keep the same order.
    enum class AnimationType { In, Wait, Off };  // has just become usable, is usable, is not
    using Equipment = std::shared_ptr<Common::EquipData>;

    void Initialize(std::function<void()> onClick);
    void SetEnergy(int32_t energy, bool playsCharge);
    void SetEquipItem(Equipment item);
    const Equipment& CurrentEquipData() const { return currentEquipData; }
    Engine::SceneObject* ItemIconBase() const { return itemIconBase; }
    Engine::Image* ItemIconImage() const { return equipItemIcon; }

    void PlayAnimation(AnimationType type);
    // chargedLastTurn is a part already contained in energy, not an amount to add to it.
    void PlayHasEnoughEnergyAnimation(const Equipment& item, int32_t energy, int32_t chargedLastTurn,
                                      bool hasActivated);
    void PlayDeactivateAnimation();
    void OnClickActivateButton() const;

protected:
    Engine::Ref<Engine::Image> typeIcon;
    Engine::Ref<Engine::Image> equipItemIcon;
    Engine::Ref<Engine::SceneObject> emptyIconObj;
    Engine::Ref<Engine::SceneObject> itemIconBase;
    Engine::Ref<Engine::SceneObject> needEnergyRoot;
    Engine::Ref<Engine::Text> needEnergyText;
    Engine::Ref<Engine::Text> energyPointText;
    Engine::Ref<Engine::Button> acitivateButton;
    Engine::Ref<Engine::Text> activateButtonText;
    Engine::Ref<Engine::Animator> buttonAnimator;
    Engine::Ref<Engine::Animator> pointTextAnimator;

public:
    RECORD(EquipActivateButton, typeIcon, equipItemIcon, emptyIconObj, itemIconBase, needEnergyRoot, needEnergyText,
           energyPointText, acitivateButton, activateButtonText, buttonAnimator, pointTextAnimator)

private:
    std::function<void()> onClickActivateButton;
    // Null while there is no equipment; SetEquipItem then shows emptyIconObj instead of the icons.
    Equipment currentEquipData;
};

}  // namespace Ivra::Scenes::Battle
