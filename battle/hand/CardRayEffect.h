#pragma once

#include <cstdint>
#include <vector>

#include "engine/effects/Trail.h"
#include "engine/object/Component.h"

namespace Ivra::Scenes::Battle {

// The ribbon that a hand card draws behind itself in live battles.
class CardRayEffect : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> RayEffect;  // what is shown and hidden

    // One texture an element, from Fire on; a negative index changes nothing.
    void SetMaterialTextures(int32_t texIndex);

protected:
    std::vector<Engine::TextureAsset> materialTextures;
    Engine::Ref<Engine::Trail> trail;

public:
    RECORD(CardRayEffect, RayEffect, materialTextures, trail)
};

}  // namespace Ivra::Scenes::Battle
