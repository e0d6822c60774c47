/*
 * Lays a graphic's mesh into a four-sided shape whose corners are those of its rectangle, moved by
 * the four offsets. ModifyMesh first has Tessellate cut the quads into cells, then turns each
 * vertex position into fractions of the rectangle and maps these onto the moved corners. Refresh
 * only marks the graphic's mesh, so new offsets take effect when the mesh is next built.
 */
#include "framework/ui/mesh/Lattice.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ClassRegistry.h"

namespace ZLKIT::GUI {

using Engine::Color;
using Engine::Vector3;
using Engine::Vertex;

Vertex Lattice::Bilerp(const Vertex& v0, const Vertex& v1, const Vertex& v2, const Vertex& v3, float a, float b) {
    return {Bilerp(v0.position, v1.position, v2.position, v3.position, a, b),
            Bilerp(Color(v0.color), Color(v1.color), Color(v2.color), Color(v3.color), a, b),
            Bilerp(v0.uv, v1.uv, v2.uv, v3.uv, a, b), Bilerp(v0.uv2, v1.uv2, v2.uv2, v3.uv2, a, b)};
}

void Lattice::Refresh() {
    if (auto* graphic = GetComponent<Engine::Graphic>()) graphic->MarkMesh();
}

void Lattice::ModifyMesh(Engine::MeshBuffer& mesh) {
    const Engine::Rect rect = transform->GetRect();
    // Width and height are divisors below, so an empty rectangle has to leave here.
    if (!IsActive() || mesh.VertexCount() == 0 || rect.width <= 0 || rect.height <= 0) return;
    if (subdivideLength > 0) Tessellate(mesh);
    const Vector3 left = Vector3(rect.x, rect.y) + lowerLeft, top = Vector3(rect.x, rect.Top()) + upperLeft;
    const Vector3 right = Vector3(rect.Right(), rect.Top()) + upperRight;
    const Vector3 bottom = Vector3(rect.Right(), rect.y) + lowerRight;
    for (Vertex& vertex : mesh.Vertices()) {
        // With a rectangle that starts at x = -100 and is 200 wide, a vertex at x = -50 gets a =
        // 0.25.
        const float a = (vertex.position.x - rect.x) / rect.width, b = (vertex.position.y - rect.y) / rect.height;
        vertex.position = Bilerp(left, top, right, bottom, a, b);
    }
}

void Lattice::Tessellate(Engine::MeshBuffer& mesh) const {
    static std::vector<Vertex> stream;
    mesh.GetTriangleStream(stream);
    // Leaving before Clear keeps the mesh whole; ModifyMesh still moves its vertices, just without
    // finer cells.
    if (stream.size() % 6 != 0) return;  // not made of quads
    mesh.Clear();
    for (size_t i = 0; i < stream.size(); i += 6) TessellateQuad(mesh, stream, i);
}

void Lattice::TessellateQuad(Engine::MeshBuffer& mesh, const std::vector<Vertex>& verts, size_t vertexIndex) const {
    const Vertex* quad = &verts[vertexIndex];
    // The six entries are two triangles that share two corners, so 3 and 5 repeat earlier ones and
    // 4 is the fourth corner.
    const Vertex &q0 = quad[0], &q1 = quad[1], &q2 = quad[2], &q3 = quad[4];
    const float length = std::max(subdivideLength, 1.f);
    // Rounding up keeps cells within the length: an edge of 120 at length 50 gives 3 columns of
    // 40. An edge without length gives none, and the quad adds nothing.
    const auto columns = static_cast<int>(std::ceil((q2.position - q1.position).Length() / length));
    const auto rows = static_cast<int>(std::ceil((q1.position - q0.position).Length() / length));
    for (int row = 0; row < rows; ++row) {
        // b1 is computed exactly as the next row's b0, so neighbouring cells meet without a gap.
        const float b0 = static_cast<float>(row) / rows, b1 = static_cast<float>(row + 1) / rows;
        for (int column = 0; column < columns; ++column) {
            const float a0 = static_cast<float>(column) / columns, a1 = static_cast<float>(column + 1) / columns;
            mesh.AddQuad({Bilerp(q0, q1, q2, q3, a0, b0), Bilerp(q0, q1, q2, q3, a0, b1),
                          Bilerp(q0, q1, q2, q3, a1, b1), Bilerp(q0, q1, q2, q3, a1, b0)});
        }
    }
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::Lattice)
