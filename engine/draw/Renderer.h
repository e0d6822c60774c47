#pragma once

#include <string>

#include "engine/draw/Material.h"
#include "engine/draw/MeshBuffer.h"
#include "engine/draw/View.h"
#include "engine/object/Component.h"

namespace Engine {

// Something in the scene that draws a mesh of its own: particles, trails, sets of folded paper. Renderers and canvases
// share one order: by sorting layer, then order, then the farther ones first, then as they stand in the scene's tree.
class Renderer : public Component {
public:
    std::string sortingLayer = "Default";
    int sortingOrder = 0;
    MaterialAsset material;  // may be shared; nothing means the plain one
    RECORD(Renderer, sortingLayer, sortingOrder, material)

    // A material that no other renderer uses: a copy of the shared one, made at the first call.
    Material& OwnMaterial();

    // The point whose distance from the viewer counts for the order.
    virtual Vector3 Centre() const { return transform->Position(); }
    // Fills the empty mesh in world space, as it is seen from there. Called whenever it is drawn.
    virtual void BuildMesh(MeshBuffer& mesh, const View& view) {}

private:
    MaterialAsset ownMaterial_;
};

// Makes everything below its object take one place in the order, so that the parts of a figure stay together. Inside,
// the parts are ordered among themselves. A group inside a group counts as a part of the outer one.
class SortingGroup : public Component {
public:
    std::string sortingLayer = "Default";
    int sortingOrder = 0;
    RECORD(SortingGroup, sortingLayer, sortingOrder)
};

}  // namespace Engine
