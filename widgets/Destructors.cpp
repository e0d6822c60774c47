#include "widgets/Destructors.h"

#include <algorithm>

#include "engine/object/ClassRegistry.h"
#include "engine/ui/Image.h"

namespace Ivra::Util {

void ParticleDestructor::OnCreate() {
    for (auto* system : gameObject->GetComponentsInChildren<Engine::ParticleSystem>()) particles.emplace_back(system);
    if (particles.empty()) return Engine::SceneObject::Destroy(this);
    if (!destructorTarget) destructorTarget = gameObject;
}

void ParticleDestructor::OnFrame() {
    const bool isPlaying =
        std::ranges::any_of(particles, [](const auto& system) { return system && system->IsPlaying(); });
    if (isPlayingParticle && !isPlaying) DestroyParticles();
    isPlayingParticle |= isPlaying;
}

void ParticleDestructor::DestroyParticles() {
    if (destructorTarget) Engine::SceneObject::Destroy(destructorTarget);
    destructorTarget = nullptr;
}

void MaterialDestructor::DestroyMaterials(const Engine::SceneObject& object) {
    for (auto* renderer : object.GetComponentsInChildren<Engine::Renderer>(true)) renderer->material = nullptr;
    for (auto* image : object.GetComponentsInChildren<Engine::Image>(true)) {
        if (!image->GetMaterial() || !image->GetSprite()) continue;
        image->SetMaterial(nullptr);
        image->SetSprite(nullptr);
    }
}

}  // namespace Ivra::Util

REGISTER_COMPONENT(Ivra::Util::ParticleDestructor)
REGISTER_COMPONENT(Ivra::Util::MaterialDestructor)
