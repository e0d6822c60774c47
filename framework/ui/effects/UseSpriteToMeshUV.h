#pragma once

#include "engine/draw/MeshRenderer.h"

namespace ZLKIT::Art::GUI {

// Lets the mesh on its object show one sprite out of a larger texture.
class UseSpriteToMeshUV : public Engine::Component {
public:
    Engine::SpriteAsset sprite;
    RECORD(UseSpriteToMeshUV, sprite)

    // The same mesh with its texture coordinates brought into the sprite's part of the texture.
    static Engine::MeshBuffer CreateMesh(const Engine::MeshBuffer& srcMesh, const Engine::Sprite& sprite);

protected:
    void OnCreate() override;
};

}  // namespace ZLKIT::Art::GUI

// Marks that artists put on their objects. They do nothing in the game.
namespace ZLKIT::Art::Capture {

class CaptureMovie : public Engine::Component {
public:
    RECORD(CaptureMovie)
};

}  // namespace ZLKIT::Art::Capture

namespace ZLKIT::Art::RampTex {

class RampTexAssign : public Engine::Component {
public:
    RECORD(RampTexAssign)
};

}  // namespace ZLKIT::Art::RampTex
