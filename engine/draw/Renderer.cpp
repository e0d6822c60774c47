/*
 * Copies a renderer's material when it first needs its own, and again whenever `material` has been
 * pointed elsewhere since.
 */
#include "engine/draw/Renderer.h"

#include "engine/object/ClassRegistry.h"

namespace Engine {

Material& Renderer::OwnMaterial() {
    if (!ownMaterial_ || ownMaterial_ != material) {
        ownMaterial_ = std::make_shared<Material>(material ? *material : Material("Sprites/Default"));
        material = ownMaterial_;
    }
    return *material;
}

}  // namespace Engine

REGISTER_COMPONENT(Engine::SortingGroup)
