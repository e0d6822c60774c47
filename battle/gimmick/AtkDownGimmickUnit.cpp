/*
 * Lights as many debuff and buff symbols as it is told and tints the buff's image by element. Show
 * begins with the debuff half; the two Switch methods then turn the halves on and off.
 */
#include "battle/gimmick/AtkDownGimmickUnit.h"

#include <algorithm>

#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void AtkDownGimmickUnit::Show(int32_t debuff, int32_t buff) {
    for (size_t i = 0; i < debuffSymbol.size(); ++i) debuffSymbol[i]->SetActive(static_cast<int32_t>(i) < debuff);
    for (size_t i = 0; i < buffSymbol.size(); ++i) buffSymbol[i]->SetActive(static_cast<int32_t>(i) < buff);
    SwitchDebuffRoot(true);
    SwitchBuffRoot(false);
}

void AtkDownGimmickUnit::SwitchMaterial(int32_t element) {
    if (thunderMaterials.empty()) return;
    // Element 1 takes entry 0. The clamp gives an element past either end the nearest colour.
    thunder->SetColor(thunderMaterials[std::clamp<int32_t>(element - 1, 0, std::ssize(thunderMaterials) - 1)]);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::AtkDownGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_atkdown", Ivra::Scenes::Battle::AtkDownGimmickUnit)
