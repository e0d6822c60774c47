#pragma once

#include "engine/draw/MeshRenderer.h"
#include "engine/object/OptionalRef.h"

// A joint of a figure. Whatever hangs on it moves with its object.
class SpriteBone : public Engine::Component {
public:
    Engine::Color color;
    RECORD(SpriteBone, color)
};

// A mesh whose corners are held by joints, from where those stood when it was made. Without joints it is a plain mesh.
class SkinnedMesh : public Engine::MeshRenderer {
public:
    // The two joints that hold a corner, and how much the first one pulls.
    struct Hold {
        int32_t first = 0, second = 0;
        float share = 1;
        RECORD(Hold, first, second, share)
    };

    std::vector<Engine::OptionalRef<SpriteBone>> bones;
    std::vector<Hold> holds;  // one a corner
    DERIVED_RECORD(SkinnedMesh, MeshRenderer, bones, holds)

    // nullptr where a corner is not held by joints that exist.
    const Hold* HoldOf(size_t corner) const;
    void BuildMesh(Engine::MeshBuffer& mesh, const Engine::View& view) override;

private:
    std::vector<Engine::Matrix> rest_;  // from the mesh to each bone, when first drawn
};

// A piece of a painted figure, with a colour by which it is multiplied.
class SpriteMesh : public SkinnedMesh {
public:
    Engine::Color color;
    DERIVED_RECORD(SpriteMesh, SkinnedMesh, color)

    void BuildMesh(Engine::MeshBuffer& mesh, const Engine::View& view) override;
};
