#include "battle/hand/CardRayEffect.h"

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::CardRayEffect)

namespace Ivra::Scenes::Battle {

void CardRayEffect::SetMaterialTextures(int32_t texIndex) {
    const auto index = static_cast<size_t>(texIndex);
    if (texIndex >= 0 && index < materialTextures.size()) {
        trail->OwnMaterial().SetTexture("_MainTex", materialTextures[index]);
    }
}

}  // namespace Ivra::Scenes::Battle
