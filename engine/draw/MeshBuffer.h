#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace Engine {

struct Vertex {
    Vector3 position;  // in the space of the object that the mesh belongs to
    Color32 color;
    Vector2 uv;   // v grows upwards
    Vector2 uv2;  // free for effects
};

// The mesh of one graphic while it is being built: quads and triangles that modifiers may read and write.
class MeshBuffer {
public:
    void Clear();
    size_t VertexCount() const { return vertices_.size(); }
    std::vector<Vertex>& Vertices() { return vertices_; }
    const std::vector<Vertex>& Vertices() const { return vertices_; }
    const std::vector<uint32_t>& Indices() const { return indices_; }

    void AddVertex(const Vertex& vertex) { vertices_.push_back(vertex); }
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c);
    // Adds the triangles (first, second, third) and (third, fourth, first).
    void AddQuad(const std::array<Vertex, 4>& corners);

    // The mesh as a plain list of corners, three a triangle and six a quad, and back.
    // An image's quad lies on lower left, upper left, upper right, upper right, lower right, lower left; a letter's on
    // upper left, upper right, lower right, lower right, lower left, upper left.
    void GetTriangleStream(std::vector<Vertex>& stream) const;
    void SetTriangleStream(const std::vector<Vertex>& stream);

private:
    std::vector<Vertex> vertices_;
    std::vector<uint32_t> indices_;
};

// A component that changes the finished mesh of the graphic on its object. Several act in component order.
class MeshModifier {
public:
    virtual ~MeshModifier() = default;
    virtual void ModifyMesh(MeshBuffer& mesh) = 0;
};

}  // namespace Engine
