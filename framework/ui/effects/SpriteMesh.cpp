/*
 * Bends a mesh by its joints whenever it is built. The base class fills the buffer first, then
 * held corners are overwritten with positions in the world, and last the colour is multiplied in.
 */
#include "framework/ui/effects/SpriteMesh.h"

#include "engine/object/ClassRegistry.h"

using Engine::Matrix;
using Engine::Vertex;

const SkinnedMesh::Hold* SkinnedMesh::HoldOf(size_t corner) const {
    if (corner >= holds.size()) return nullptr;
    const auto exists = [this](int32_t bone) {
        return bone >= 0 && static_cast<size_t>(bone) < bones.size() && bones[bone];
    };
    return exists(holds[corner].first) && exists(holds[corner].second) ? &holds[corner] : nullptr;
}

void SkinnedMesh::BuildMesh(Engine::MeshBuffer& mesh, const Engine::View& view) {
    MeshRenderer::BuildMesh(mesh, view);
    if (bones.empty() || holds.empty()) return;
    // Rest matrices are taken at the first build and again only when the number of bones changes;
    // until then they stay fixed while the bones move.
    if (rest_.size() != bones.size()) {
        rest_.clear();
        for (const SpriteBone* bone : bones) {
            rest_.push_back(bone ? bone->transform->ToWorld().Inverse() * transform->ToWorld() : Matrix());
        }
    }
    for (size_t i = 0; i < mesh.VertexCount(); ++i) {
        const Hold* hold = HoldOf(i);
        if (!hold) continue;
        const auto pulled = [&](int32_t bone) {
            return bones[bone]->transform->ToWorldPoint(rest_[bone].Point(Mesh().Vertices()[i].position));
        };
        // A share of 1 follows the first joint alone; 0.25 takes a quarter from the first and
        // three quarters from the second. Both joints must exist in either case, or HoldOf leaves
        // the corner as the base class built it.
        mesh.Vertices()[i].position = Engine::Lerp(pulled(hold->second), pulled(hold->first), hold->share);
    }
}

void SpriteMesh::BuildMesh(Engine::MeshBuffer& mesh, const Engine::View& view) {
    SkinnedMesh::BuildMesh(mesh, view);
    if (color == Engine::Color()) return;
    for (Vertex& vertex : mesh.Vertices()) vertex.color = Engine::Color(vertex.color) * color;
}

REGISTER_COMPONENT(SpriteBone)
REGISTER_COMPONENT(SkinnedMesh)
REGISTER_COMPONENT(SpriteMesh)
