#pragma once

#include <vector>

#include "engine/effects/ParticleSystem.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"

namespace Ivra::Util {

// Destroys an effect once its particles have played and all have gone. An object without particles stays.
class ParticleDestructor : public Engine::Component {
public:
    Engine::OptionalRef<Engine::SceneObject> destructorTarget;  // by default the own object
    RECORD(ParticleDestructor, destructorTarget)

    // Now, whatever still plays.
    void DestroyParticles();

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    std::vector<Engine::Ref<Engine::ParticleSystem>> particles;
    bool isPlayingParticle = false;  // one was seen playing
};

// Lets go of the materials and pictures of everything below its object when that is destroyed, whoever still holds the
// graphics.
class MaterialDestructor : public Engine::Component {
public:
    static void DestroyMaterials(const Engine::SceneObject& object);

protected:
    void OnDestroy() override { DestroyMaterials(*gameObject); }
};

}  // namespace Ivra::Util
