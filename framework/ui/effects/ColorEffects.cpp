/*
 * Multiplies the colours of a graphic's vertices by gradients and leaves the positions alone. Over
 * the whole graphic, Bounds first measures all vertices and then tells where each one lies between
 * the edges, from 0 to 1, which picks its colour between two ends. Solo gradients need no
 * measuring: the place of a vertex in its quad decides.
 */
#include "framework/ui/effects/ColorEffects.h"

#include <algorithm>

#include "engine/object/ClassRegistry.h"

namespace UiEffect {

using Engine::Color;
using Engine::Lerp;
using Engine::Vertex;

namespace {

// The space over which gradients go: all corners and the graphic's own origin.
class Bounds {
public:
    // Starting from 0 keeps the origin inside: for corners from x = 10 to 30 the gradient runs
    // from 0 to 30, and the leftmost corner is already a third of the way across.
    explicit Bounds(const std::vector<Vertex>& vertices) {
        for (const Vertex& vertex : vertices) {
            minX_ = std::min(minX_, vertex.position.x);
            maxX_ = std::max(maxX_, vertex.position.x);
            minY_ = std::min(minY_, vertex.position.y);
            maxY_ = std::max(maxY_, vertex.position.y);
        }
    }
    // 0 at the left or lower edge, 1 at the other.
    float Across(const Vertex& vertex) const { return Part(vertex.position.x, minX_, maxX_); }
    float Upwards(const Vertex& vertex) const { return Part(vertex.position.y, minY_, maxY_); }

private:
    // A space without extent would divide by zero; it counts as the left or lower edge.
    static float Part(float value, float min, float max) { return max > min ? (value - min) / (max - min) : 0; }

    float minX_ = 0, maxX_ = 0, minY_ = 0, maxY_ = 0;
};

}  // namespace

void FadeAlpha::ModifyVertices(std::vector<Vertex>& vList) {
    const Bounds bounds(vList);
    // With threshold 0 and contrast 16, an alpha of 0.03 becomes 0.48 and anything from 0.0625 up
    // becomes 1, so only the last sixteenth of a gradient from 1 to 0 stays soft.
    const auto harden = [](const Color& color, float threshold, float contrast) {
        return color.WithAlpha(std::clamp((color.a - threshold) * contrast, 0.f, 1.f));
    };
    for (Vertex& vertex : vList) {
        Color color = vertex.color;
        if (direction == DIRECTION::Vertical || direction == DIRECTION::Both) {
            // Only the alpha is hardened; the gradient's red, green and blue tint the vertex as
            // they are. With Both, the two alphas multiply, so either direction alone can hide a
            // corner.
            color =
                color * harden(Lerp(colorBottom, colorTop, bounds.Upwards(vertex)), _AlphaFadeV, _AlphaFadeVContrast);
        }
        if (direction == DIRECTION::Horizontal || direction == DIRECTION::Both) {
            color =
                color * harden(Lerp(colorLeft, colorRight, bounds.Across(vertex)), _AlphaFadeH, _AlphaFadeHContrast);
        }
        vertex.color = color;
    }
}

void GradientColor::ModifyVertices(std::vector<Vertex>& vList) {
    if (area != Area::All) {
        ColorEachQuad(vList);
        return;
    }
    const Bounds bounds(vList);
    // Starting from the vertex's own colour keeps a tint that the graphic already has. With Both,
    // the vertical and the horizontal colour multiply.
    for (Vertex& vertex : vList) {
        Color color = vertex.color;
        if (direction == DIRECTION::Vertical || direction == DIRECTION::Both) {
            color = color * Lerp(colorBottom, colorTop, bounds.Upwards(vertex));
        }
        if (direction == DIRECTION::Horizontal || direction == DIRECTION::Both) {
            color = color * Lerp(colorLeft, colorRight, bounds.Across(vertex));
        }
        vertex.color = color;
    }
}

void GradientColor::ColorEachQuad(std::vector<Vertex>& vList) const {
    const bool isVertical = direction == DIRECTION::Vertical || direction == DIRECTION::Both;
    const bool isHorizontal = direction == DIRECTION::Horizontal || direction == DIRECTION::Both;
    // A direction that is not chosen has the same Color() on both of its sides and so adds no
    // gradient.
    const Color top = isVertical ? colorTop : Color(), bottom = isVertical ? colorBottom : Color();
    const Color left = isHorizontal ? colorLeft : Color(), right = isHorizontal ? colorRight : Color();
    // In the order of a letter's corners; an image gets each colour on its next corner.
    const std::array<Color, QuadEffect::kCorners> corners{top * left,     top * right,   bottom * right,
                                                          bottom * right, bottom * left, top * left};
    for (size_t i = 0; i < vList.size(); ++i) {
        // The remainder starts the pattern again with every letter, so this relies on the vertices
        // coming in whole groups of kCorners.
        vList[i].color = Color(vList[i].color) * corners[i % QuadEffect::kCorners];
    }
}

}  // namespace UiEffect

REGISTER_COMPONENT(UiEffect::FadeAlpha)
REGISTER_COMPONENT(UiEffect::GradientColor)
