/*
 * Reworks the finished triangles of a graphic, six vertices to a quad. The blur and the soft
 * shadow add shifted, tinted copies through ApplyShadow, the mosaic replaces each quad by a grid
 * of smaller ones, and the corner effects only shift vertices. The mosaic and the corner effects
 * ask for a rebuild from their frame step, the first when its value changes and the others after a
 * reset.
 */
#include "framework/ui/effects/VertexEffects.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/ClassRegistry.h"
#include "engine/ui/Text.h"

using Engine::Color;
using Engine::Vector2;
using Engine::Vertex;

void GuiSimpleBlur::ModifyVertices(std::vector<Vertex>& verts) {
    if (_BlurResolution <= 0) return;
    const size_t count = verts.size();
    verts.reserve((2 * static_cast<size_t>(_BlurResolution) + 1) * count);
    // Thinned before any copy is made, so the copies start from the faint colour too. With three
    // copies each way, 255 becomes 63.
    for (Vertex& vertex : verts) vertex.color.a = static_cast<uint8_t>(vertex.color.a / (_BlurResolution + 1));
    for (const float side : {-1.f, 1.f}) {
        for (int32_t k = 1; k <= _BlurResolution; ++k) {
            // Falls with the distance: for a resolution of 3 the factors are 3, about 1.49 and 1.
            // The fifth copy would lie one whole effectDistance away, the third lies at 0.6 of it.
            const float strength = static_cast<float>(255 / k) / 255 * static_cast<float>(_BlurResolution);
            ApplyShadow(verts, effectColor.WithAlpha(effectColor.a * strength), verts.size() - count,
                        effectDistance * (side * static_cast<float>(k) / 5));
        }
    }
}

void GuiSoftShadow::ModifyVertices(std::vector<Vertex>& verts) {
    // With fewer than two there is no ring, and without directions nothing to divide the circle
    // by; the graphic then stays as it is.
    if (_OutLineResolution < 1 || _BlurResolution < 2) return;
    const size_t count = verts.size();
    verts.reserve((static_cast<size_t>(_OutLineResolution) * (_BlurResolution - 1) + 1) * count);
    for (int32_t direction = 0; direction < _OutLineResolution; ++direction) {
        const float angle = static_cast<float>(direction) * 6.2831855f / static_cast<float>(_OutLineResolution);
        for (int32_t ring = 1; ring < _BlurResolution; ++ring) {
            // For a resolution of 4 the rings get 182, 153 and 85 of 255 from the inside out. The
            // outermost ring gets 85 whatever the resolution.
            const float strength = std::nearbyint(255 - 255 / (static_cast<float>(_BlurResolution - ring) + 0.5f));
            const float reach = static_cast<float>(ring) * _OutlineWidth;
            ApplyShadow(verts, effectColor.WithAlpha(effectColor.a * strength * BlurContrast / 255),
                        verts.size() - count, Vector2{std::sin(angle), std::cos(angle)} * reach + effectDistance);
        }
    }
}

namespace Ivra::Art {

void MosicShaderCntrl::OnFrame() {
    if (!_play) return SetEnabled(false);
    // shownValue_ starts at -1, so a value from 0 to 1 is taken as new in the first frame. A
    // change of mosicMin or mosicMax alone asks for no rebuild.
    if (std::exchange(shownValue_, _value) != _value) Refresh();
}

void MosicShaderCntrl::ModifyVertices(std::vector<Vertex>& stream) {
    // The lower bound limits a quad to 100 blocks each way. With the default sizes, value 0 gives
    // 0.6 and so 2 blocks each way, value 1 gives 0.1 and so 10.
    const float block = std::clamp(std::lerp(mosicMax, mosicMin, _value), 0.01f, 1.f);
    const int blocks = static_cast<int>(std::ceil(1 / block));
    std::vector<Vertex> mosaic;
    for (size_t quad = 0; quad + QuadEffect::kCorners <= stream.size(); quad += QuadEffect::kCorners) {
        // Opposite corners, which are enough for an upright rectangle. Vertex colour and depth
        // come from the first, so a colour gradient across the quad is lost.
        const Vertex &low = stream[quad], &high = stream[quad + 2];
        const auto between = [&](Vector2 part) {
            Vertex vertex = low;
            vertex.position = {std::lerp(low.position.x, high.position.x, part.x),
                               std::lerp(low.position.y, high.position.y, part.y), low.position.z};
            vertex.uv = {std::lerp(low.uv.x, high.uv.x, part.x), std::lerp(low.uv.y, high.uv.y, part.y)};
            return vertex;
        };
        for (int i = 0; i < blocks * blocks; ++i) {
            const Vector2 corner{static_cast<float>(i % blocks), static_cast<float>(i / blocks)};
            const float size = 1 / static_cast<float>(blocks);
            const Vector2 colour = between((corner + Vector2{0.5f, 0.5f}) * size).uv;
            // Two triangles per block. Their six corners share the coordinates of the block's
            // middle, which makes the block one colour.
            for (const Vector2 offset : {Vector2{0, 0}, {0, 1}, {1, 1}, {1, 1}, {1, 0}, {0, 0}}) {
                mosaic.push_back(between((corner + offset) * size));
                mosaic.back().uv = colour;
            }
        }
    }
    stream = std::move(mosaic);
}

}  // namespace Ivra::Art

bool CornerEffect::IsText() const { return GetComponent<Engine::Text>(); }

void CornerEffect::OnFrame() {
    if (!_reset) return;
    VertPosLT = VertPosRT = VertPosRB = VertPosLB = {};
    _reset = false;
    Refresh();
}

void GuiVertexMove::VertexMove(std::vector<Vertex>& _verts) {
    // The middle is read from the second and the second to last vertex, so an empty mesh must not
    // get further.
    if (_verts.size() < QuadEffect::kCorners) return;
    const bool isText = IsText();
    // Of the whole graphic: its first quad begins at the upper left, its last one ends at the lower right.
    const Vector2 middle = (_verts[1].position + _verts[_verts.size() - 2].position) / 2;
    for (size_t i = 0; i + QuadEffect::kCorners <= _verts.size(); i += QuadEffect::kCorners) {
        const Vector2 centre = isText ? Vector2((_verts[i].position + _verts[i + 2].position) / 2) : middle;
        for (size_t j = i; j < i + QuadEffect::kCorners; ++j) {
            const Vector2 d = Vector2(_verts[j].position) - centre;
            // Points on a centre line count as right or upper. A corner 50 to the left and 50
            // above the centre moves by VertPosLT.
            _verts[j].position += d.x >= 0 ? (d.y >= 0 ? VertPosRT : VertPosRB) : (d.y >= 0 ? VertPosLT : VertPosLB);
        }
    }
}

// Image quads start at the lower left and letters at the upper left, so the same index means
// another corner. Corners shared by the two triangles get the same offset, which keeps the quad
// closed. Vertex 8 has index 2: upper right in an image, lower right in a letter.
void GuiVertexReposition::VertexMove(std::vector<Vertex>& _verts) {
    const std::array<Vector2, QuadEffect::kCorners> image{VertPosLB, VertPosLT, VertPosRT,
                                                          VertPosRT, VertPosRB, VertPosLB};
    const std::array<Vector2, QuadEffect::kCorners> letter{VertPosLT, VertPosRT, VertPosRB,
                                                           VertPosRB, VertPosLB, VertPosLT};
    const auto& offsets = IsText() ? letter : image;
    for (size_t i = 0; i < _verts.size(); ++i) _verts[i].position += offsets[i % QuadEffect::kCorners];
}

REGISTER_COMPONENT(GuiSimpleBlur)
REGISTER_COMPONENT(GuiSoftShadow)
REGISTER_COMPONENT(Ivra::Art::MosicShaderCntrl)
REGISTER_COMPONENT(GuiVertexMove)
REGISTER_COMPONENT(GuiVertexReposition)
