#pragma once

#include <vector>

#include "engine/draw/Renderer.h"

namespace Engine {

// Draws a mesh that seldom changes: the flat facets of something folded from paper.
class MeshRenderer : public Renderer {
public:
    // One flat piece without dents, corner after corner. It shows both its sides.
    struct Facet {
        Color color;
        std::vector<Vector3> points;
        std::vector<Vector2> uvs;  // one a point; none for plain colour
        RECORD(Facet, color, points, uvs)
    };

    // The mesh in the object's own space. Whoever changes it calls EditMesh anew for every change; copies of the object
    // begin with the facets again.
    const MeshBuffer& Mesh() const { return mesh_; }
    MeshBuffer& EditMesh();
    // Replaces the mesh by these facets.
    void SetFacets(std::vector<Facet> facets);

    Vector3 Centre() const override;
    void BuildMesh(MeshBuffer& mesh, const View& view) override;

protected:
    void OnCreate() override { OnFieldsSet(); }
    void OnFieldsSet() override;

    std::vector<Facet> facets_;

public:
    DERIVED_RECORD(MeshRenderer, Renderer, facets_)

private:
    MeshBuffer mesh_;
    mutable Vector3 middle_;  // of the mesh's bounds
    mutable bool isMiddleStale_ = true;
};

}  // namespace Engine
