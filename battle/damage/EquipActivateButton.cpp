/*
 * Keeps the equipment button in step with the energy and the item that callers hand in. Initialize
 * wires the tap and starts from zero energy and no item; the setters then fill texts and icons,
 * and the animation calls choose among the states of one animator. A tap only runs the callback,
 * so checking and spending energy is the callback's business.
 */
#include "battle/damage/EquipActivateButton.h"

#include "battle/damage/EquipEnergy.h"
#include "data/cards/EquipData.h"
#include "data/resources/ImageResourceManager.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::EquipActivateButton)

namespace Ivra::Scenes::Battle {

void EquipActivateButton::Initialize(std::function<void()> onClick) {
    if (!IsActive()) return;
    onClickActivateButton = std::move(onClick);
    // Without the removal a second Initialize would make one tap run the callback twice.
    acitivateButton->onClick.RemoveListeners(this);
    acitivateButton->onClick.AddListener(this, [this] { OnClickActivateButton(); });
    activateButtonText->SetText(ZLKIT::Text::Manager::GetText("battle_equip_activate"));
    SetEnergy(0, true);
    SetEquipItem(nullptr);
}

void EquipActivateButton::SetEnergy(int32_t energy, bool playsCharge) {
    if (!IsActive()) return;
    energyPointText->SetText(Engine::Format("{0:00}/{1:00}", {energy, EquipEnergy::Max}));
    if (playsCharge) pointTextAnimator->Play("Btl_equip_point_on");
}

void EquipActivateButton::SetEquipItem(Equipment item) {
    if (!IsActive()) return;
    currentEquipData = std::move(item);
    const bool hasItem = currentEquipData != nullptr;
    equipItemIcon->gameObject->SetActive(hasItem);
    typeIcon->gameObject->SetActive(hasItem);
    needEnergyRoot->SetActive(hasItem);
    emptyIconObj->SetActive(!hasItem);
    // An item that gets past here must have its master, whose energy is the cost shown.
    if (!hasItem) return;
    Util::ImageResourceManager::LoadFromAB(currentEquipData->GetEquipIconPath(), equipItemIcon);
    Util::ImageResourceManager::LoadFromAB(currentEquipData->GetTypeIconPath(), typeIcon);
    needEnergyText->SetText(std::to_string(currentEquipData->master->energy));
}

void EquipActivateButton::PlayAnimation(AnimationType type) {
    if (!IsActive()) return;
    constexpr const char* Names[] = {"in", "wait", "off"};
    const char* name = Names[static_cast<int32_t>(type)];
    // A state that is already playing isn't triggered again.
    if (!buttonAnimator->IsInState(name)) buttonAnimator->SetTrigger(name);
}

void EquipActivateButton::PlayHasEnoughEnergyAnimation(const Equipment& item, int32_t energy, int32_t chargedLastTurn,
                                                       bool hasActivated) {
    if (!IsActive()) return;
    if (!item || hasActivated || energy < item->master->energy) {
        PlayAnimation(AnimationType::Off);
    } else if (!buttonAnimator->IsInState("wait")) {
        // What the pool held before the last charge decides. At a cost of 50, energy 55 with 10
        // charged was 45 before, so the item has just come into reach and In plays; with 3 charged
        // it was 52, and Wait plays at once.
        PlayAnimation(energy - chargedLastTurn >= item->master->energy ? AnimationType::Wait : AnimationType::In);
    }
}

void EquipActivateButton::PlayDeactivateAnimation() {
    if (IsActive() && buttonAnimator->IsInState("wait")) PlayAnimation(AnimationType::Off);
}

void EquipActivateButton::OnClickActivateButton() const {
    // Empty until Initialize has run on a shown button.
    if (onClickActivateButton) onClickActivateButton();
}

}  // namespace Ivra::Scenes::Battle
