/*
 * Builds a mesh from corners and indices, and unrolls it into a plain list of triangle corners and
 * back.
 */
#include "engine/draw/MeshBuffer.h"

#include <numeric>

namespace Engine {

void MeshBuffer::Clear() {
    vertices_.clear();
    indices_.clear();
}

// The corners may be added later, but have to be there before GetTriangleStream reads them.
void MeshBuffer::AddTriangle(uint32_t a, uint32_t b, uint32_t c) { indices_.insert(indices_.end(), {a, b, c}); }

void MeshBuffer::AddQuad(const std::array<Vertex, 4>& corners) {
    const uint32_t first = static_cast<uint32_t>(vertices_.size());
    vertices_.insert(vertices_.end(), corners.begin(), corners.end());
    indices_.insert(indices_.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

void MeshBuffer::GetTriangleStream(std::vector<Vertex>& stream) const {
    stream.clear();
    stream.reserve(indices_.size());
    for (const uint32_t index : indices_) stream.push_back(vertices_[index]);
}

// Shared corners are not found again: a quad comes back with 6 corners instead of 4. One or two
// left over at the end belong to no triangle.
void MeshBuffer::SetTriangleStream(const std::vector<Vertex>& stream) {
    vertices_ = stream;
    indices_.resize(stream.size() / 3 * 3);
    std::iota(indices_.begin(), indices_.end(), 0u);
}

}  // namespace Engine
