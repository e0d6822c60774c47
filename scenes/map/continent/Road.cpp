/*
 * Builds the road's mesh strip by strip, splitting the segment where the paint ends into a painted
 * part and a faint one.
 */
#include "scenes/map/continent/Road.h"

#include <algorithm>

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Map {

using Engine::Color;
using Engine::Vector2;
using Engine::Vector3;

void Road::BuildMesh(Engine::MeshBuffer& mesh, const Engine::View&) {
    const Color painted{1, 0.95f, 0.84f, 1}, track{1, 0.95f, 0.84f, 0.3f};
    const float end = OwnMaterial().GetTextureOffset("_MainTex").x;
    for (size_t i = 0; i + 1 < squares.size(); ++i) {
        const Vector2 from = squares[i], to = squares[i + 1];
        // With end at 2.4, segments 0 and 1 are painted whole, segment 2 for 40 percent, and later
        // ones not at all.
        const float share = std::clamp(end - static_cast<float>(i), 0.f, 1.f);
        const Vector2 border = from + (to - from) * share;
        if (share > 0) AddStrip(mesh, from, border, painted);
        if (share < 1) AddStrip(mesh, border, to, track);
    }
}

void Road::AddStrip(Engine::MeshBuffer& mesh, Vector2 from, Vector2 to, const Color& color) const {
    const Vector2 way = to - from;
    // Two equal squares have no direction, and the next line divides by the length.
    if (way.Length() <= 0) return;
    // A width of 6 puts the strip's edges 3 to either side.
    const Vector2 side = Vector2{-way.y, way.x} * (width / 2 / way.Length());
    const auto corner = [&](Vector2 place) {
        return Engine::Vertex{transform->ToWorldPoint({place.x, place.y, 0}), color, {}, {}};
    };
    mesh.AddQuad({corner(from - side), corner(from + side), corner(to + side), corner(to - side)});
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::Road)
