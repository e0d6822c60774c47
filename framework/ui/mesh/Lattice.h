#pragma once

#include <vector>

#include "engine/draw/MeshBuffer.h"
#include "engine/ui/Graphic.h"

namespace ZLKIT::GUI {

// Bends the graphic on the same object: each corner of its rectangle can be moved, and what lies between goes along.
// Quads are cut into small cells first, since a quad of two triangles can't bend.
class Lattice : public Engine::Component, public Engine::MeshModifier {
public:
    Engine::Vector2 upperLeft, upperRight, lowerLeft, lowerRight;  // how far the corners move
    float subdivideLength = 50;  // of the longest side of a cell; 0 or less cuts nothing
    RECORD(Lattice, upperLeft, upperRight, lowerLeft, lowerRight, subdivideLength)

    void Refresh();
    void ModifyMesh(Engine::MeshBuffer& mesh) override;

    // Between four corners, given from the lower left one clockwise; `a` goes to the right, `b` upwards.
    template <class T>
    static T Bilerp(const T& v0, const T& v1, const T& v2, const T& v3, float a, float b) {
        return Engine::Lerp(Engine::Lerp(v0, v3, a), Engine::Lerp(v1, v2, a), b);
    }
    static Engine::Vertex Bilerp(const Engine::Vertex& v0, const Engine::Vertex& v1, const Engine::Vertex& v2,
                                 const Engine::Vertex& v3, float a, float b);

protected:
    void OnEnable() override { Refresh(); }
    void OnDisable() override { Refresh(); }
    void OnFieldsSet() override { Refresh(); }

private:
    void Tessellate(Engine::MeshBuffer& mesh) const;
    // Adds the cells of the quad that begins at this place of the triangle stream.
    void TessellateQuad(Engine::MeshBuffer& mesh, const std::vector<Engine::Vertex>& verts, size_t vertexIndex) const;
};

}  // namespace ZLKIT::GUI
