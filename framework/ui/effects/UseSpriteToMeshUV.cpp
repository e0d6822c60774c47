/*
 * Gives a mesh its own texture coordinates and texture once, when the component is created, and
 * does nothing without a renderer or a sprite.
 */
#include "framework/ui/effects/UseSpriteToMeshUV.h"

#include "engine/object/ClassRegistry.h"

namespace ZLKIT::Art::GUI {

Engine::MeshBuffer UseSpriteToMeshUV::CreateMesh(const Engine::MeshBuffer& srcMesh, const Engine::Sprite& sprite) {
    Engine::MeshBuffer mesh = srcMesh;
    const Engine::Rect part = sprite.Uv();
    for (Engine::Vertex& vertex : mesh.Vertices()) {
        // Takes the source coordinates as running from 0 to 1: with x 0.5 and width 0.25, 0
        // becomes 0.5 and 1 becomes 0.75.
        vertex.uv = {part.x + part.width * vertex.uv.x, part.y + part.height * vertex.uv.y};
    }
    return mesh;
}

void UseSpriteToMeshUV::OnCreate() {
    auto* renderer = GetComponent<Engine::MeshRenderer>();
    if (!renderer || !sprite) return;
    renderer->EditMesh() = CreateMesh(renderer->Mesh(), *sprite);
    renderer->OwnMaterial().SetTexture("_MainTex", sprite->texture);
}

}  // namespace ZLKIT::Art::GUI

REGISTER_COMPONENT(ZLKIT::Art::GUI::UseSpriteToMeshUV)
REGISTER_COMPONENT(ZLKIT::Art::Capture::CaptureMovie)
REGISTER_COMPONENT(ZLKIT::Art::RampTex::RampTexAssign)
