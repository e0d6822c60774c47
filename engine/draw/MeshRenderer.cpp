#include "engine/draw/MeshRenderer.h"

#include "engine/object/ClassRegistry.h"

namespace Engine {

MeshBuffer& MeshRenderer::EditMesh() {
    isMiddleStale_ = true;
    return mesh_;
}

void MeshRenderer::SetFacets(std::vector<Facet> facets) {
    facets_ = std::move(facets);
    MeshBuffer& mesh = EditMesh();
    mesh.Clear();
    for (const Facet& facet : facets_) {
        const uint32_t first = static_cast<uint32_t>(mesh.VertexCount());
        for (size_t i = 0; i < facet.points.size(); ++i) {
            mesh.AddVertex({facet.points[i], facet.color, i < facet.uvs.size() ? facet.uvs[i] : Vector2{}, {}});
            if (i >= 2) mesh.AddTriangle(first, first + i - 1, first + i);
        }
    }
}

void MeshRenderer::OnFieldsSet() {
    if (!facets_.empty()) SetFacets(std::move(facets_));
}

Vector3 MeshRenderer::Centre() const {
    if (isMiddleStale_ && mesh_.VertexCount() > 0) {
        Vector3 low = mesh_.Vertices()[0].position, high = low;
        for (const Vertex& vertex : mesh_.Vertices()) {
            const Vector3& p = vertex.position;
            low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
        }
        middle_ = (low + high) / 2;
        isMiddleStale_ = false;
    }
    return transform->ToWorldPoint(middle_);
}

void MeshRenderer::BuildMesh(MeshBuffer& mesh, const View&) {
    mesh = mesh_;
    const Matrix& toWorld = transform->ToWorld();
    for (Vertex& vertex : mesh.Vertices()) vertex.position = toWorld.Point(vertex.position);
}

}  // namespace Engine

REGISTER_COMPONENT(Engine::MeshRenderer)
