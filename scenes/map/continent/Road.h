#pragma once

#include <vector>

#include "engine/draw/Renderer.h"

namespace Ivra::Scenes::Map {

// The road of a continent, from square to square. It is painted as far as its material's texture offset says; the rest
// is a faint track.
class Road : public Engine::Renderer {
public:
    std::vector<Engine::Vector2> squares;
    float width = 6;
    DERIVED_RECORD(Road, Renderer, squares, width)

    void BuildMesh(Engine::MeshBuffer& mesh, const Engine::View& view) override;

private:
    void AddStrip(Engine::MeshBuffer& mesh, Engine::Vector2 from, Engine::Vector2 to, const Engine::Color& color) const;
};

}  // namespace Ivra::Scenes::Map
