/*
 * Lays a sprite out as quads around the pivot in three ways: a bent strip of copies, mirrored or
 * turned copies, and a fixed middle with stretched borders. BuildMesh reads the rectangle's size
 * and passes it to the FillMesh of the image at hand, which works out the points and lets AddWhole
 * or vertConv add colour and texture coordinates. The sprite's own size is taken over separately,
 * in OnFrame.
 */
#include "framework/ui/effects/ImageMesh.h"

#include <cmath>

#include "engine/object/ClassRegistry.h"

using Engine::MeshBuffer;
using Engine::Rect;
using Engine::Vector2;
using Engine::Vertex;

void GuiImageMesh::OnFrame() {
    if (_SetNativeSize) Default();
}

// Without a sprite the size is 64 by 64. Clearing the request lets later size changes stand.
void GuiImageMesh::Default() {
    transform->SetSizeDelta(_spr ? _spr->rect.Size() : Vector2{64, 64});
    _SetNativeSize = false;
}

Rect GuiImageMesh::vertConvUV() const { return _spr ? _spr->Uv() : Rect{0, 0, 1, 1}; }

Vertex GuiImageMesh::vertConv(Vector2 pos, Vector2 uv) const { return {pos, color_, uv, {}}; }

void GuiImageMesh::AddWhole(MeshBuffer& mesh, const std::array<Vector2, 4>& points) const {
    const Rect uv = vertConvUV();
    mesh.AddQuad({vertConv(points[0], {uv.x, uv.y}), vertConv(points[1], {uv.Right(), uv.y}),
                  vertConv(points[2], {uv.Right(), uv.Top()}), vertConv(points[3], {uv.x, uv.Top()})});
}

void GuiImageMesh::BuildMesh(MeshBuffer& mesh) {
    // Without a rectangle nothing is drawn, and the kept transform is dropped so that it is set
    // anew later.
    if (!transform->IsRect()) {
        _pos = nullptr;
        return;
    }
    if (!_pos) _pos = transform;
    FillMesh(mesh, _pos->Size());
}

// `_range` shortens the way across but not the rise. For three sprites over a width of 300, the
// first step goes (300 + AdjustmentX) / 3 to the right, yet up by the full posY + AdjustmentX.
Vertex GuiImageCurvedTile::RotVert(const Vertex& _target, Vector2 center, float posX, float posY, float rotation,
                                   float AdjustmentX, float _range) const {
    const Vector2 d = Vector2(_target.position) - center;
    const float angle = rotation * Engine::kDegreesToRadians, cos = std::cos(angle), sin = std::sin(angle);
    Vertex moved = _target;
    moved.position = {center.x + (d.x * cos - d.y * sin + posX + AdjustmentX) * _range,
                      center.y + d.x * sin + d.y * cos + posY + AdjustmentX};
    return moved;
}

void GuiImageCurvedTile::FillMesh(MeshBuffer& mesh, Vector2 size) {
    const float step = _ResoLution > 0 ? 1.f / _ResoLution : 0;
    Vector2 bottom = size / -2, top{size.x / -2, size.y / 2};
    for (int32_t i = 0; i < _ResoLution; ++i) {
        const float from = i * step, to = (i + 1) * step;
        // The rise within one sprite. A curve worth 0, 0.5 and 1 at the ends of two sprites lifts
        // each by 40 if the height is 80.
        const auto rise = [from, to](const Engine::Curve& curve, float height) {
            return curve(to) * height - curve(from) * height;
        };
        const Vector2 centre = (bottom + top) / 2;
        const auto next = [&](Vector2 point, float adjustment) -> Vector2 {
            return RotVert(vertConv(point, {}), centre, size.x, rise(_curve, _High), 0, adjustment, step).position;
        };
        const Vector2 nextBottom = next(bottom, rise(_BXCurve, _BX)), nextTop = next(top, rise(_TXCurve, _TX));
        AddWhole(mesh, {bottom, nextBottom, nextTop, top});
        // The next sprite starts at these very points, which leaves no gap.
        bottom = nextBottom;
        top = nextTop;
    }
}

void GuiImageFlip::FillMesh(MeshBuffer& mesh, Vector2 size) {
    const float x = size.x / 2, y = size.y / 2;
    switch (_FlipMode) {
        case FlipMode::Symmetri:
            AddWhole(mesh, {{{-x, -y}, {0, -y}, {0, y}, {-x, y}}});
            // Starting from the outer right edge mirrors the copy; both halves meet at the
            // sprite's right edge.
            AddWhole(mesh, {{{x, -y}, {0, -y}, {0, y}, {x, y}}});
            break;
        case FlipMode::MultipleSym:
            // The sprite's lower right corner lies in the centre in all four copies.
            AddWhole(mesh, {{{-x, 0}, {0, 0}, {0, y}, {-x, y}}});
            AddWhole(mesh, {{{x, 0}, {0, 0}, {0, y}, {x, y}}});
            AddWhole(mesh, {{{x, 0}, {0, 0}, {0, -y}, {x, -y}}});
            AddWhole(mesh, {{{-x, 0}, {0, 0}, {0, -y}, {-x, -y}}});
            break;
        case FlipMode::MirrorRot:
            AddWhole(mesh, {{{-x, -y}, {0, -y}, {0, y}, {-x, y}}});
            // A quarter turn clockwise, not a mirror image: the sprite's lower edge lies on the
            // middle line.
            AddWhole(mesh, {{{0, y}, {0, -y}, {x, -y}, {x, y}}});
            break;
        case FlipMode::MirrorMulti:
            // Each further copy is the one before it, turned a quarter clockwise about the centre.
            AddWhole(mesh, {{{-x, 0}, {0, 0}, {0, y}, {-x, y}}});
            AddWhole(mesh, {{{0, y}, {0, 0}, {x, 0}, {x, y}}});
            AddWhole(mesh, {{{x, 0}, {0, 0}, {0, -y}, {x, -y}}});
            AddWhole(mesh, {{{0, -y}, {0, 0}, {-x, 0}, {-x, -y}}});
            break;
        default:
            AddWhole(mesh, {{{-x, -y}, {x, -y}, {x, y}, {-x, y}}});
    }
}

void GuiImageInverseSlice::FillMesh(MeshBuffer& mesh, Vector2 size) {
    const float x = size.x / 2, y = size.y / 2;
    if (!_spr) {
        AddWhole(mesh, {{{-x, -y}, {x, -y}, {x, y}, {-x, y}}});
        return;
    }
    const Engine::Sprite& sprite = *_spr;
    const float width = std::trunc(sprite.Size().x), height = std::trunc(sprite.Size().y);
    const float middleWidth = width - sprite.left - sprite.right, middleHeight = height - sprite.bottom - sprite.top;
    // A sprite 100 wide with borders of 20 and 30 has a middle of 50. In a width of 200 that lies
    // from -25 to 25 and each border gets 75; in a width of 40 the middle fills everything and the
    // side columns are left out.
    const bool hasSides = middleWidth < size.x, hasEnds = middleHeight < size.y;
    const float cx = hasSides ? middleWidth / 2 : x, cy = hasEnds ? middleHeight / 2 : y;
    const Rect uv = vertConvUV();
    const auto part = [](float border, float whole) { return whole > 0 ? border / whole : 0; };
    // The lines between columns and rows: where they lie and what they show.
    const float xs[] = {-x, -cx, cx, x}, ys[] = {-y, -cy, cy, y};
    // For borders of 20 and 30 in a width of 100, the cuts are at 0.2 and 0.7 of the sprite.
    const float us[] = {uv.x, Engine::Lerp(uv.x, uv.Right(), part(sprite.left, width)),
                        Engine::Lerp(uv.Right(), uv.x, part(sprite.right, width)), uv.Right()};
    const float vs[] = {uv.y, Engine::Lerp(uv.y, uv.Top(), part(sprite.bottom, height)),
                        Engine::Lerp(uv.Top(), uv.y, part(sprite.top, height)), uv.Top()};
    const auto add = [&](int column, int row) {
        if ((column != 1 && !hasSides) || (row != 1 && !hasEnds)) return;
        const auto corner = [&](int i, int j) { return vertConv({xs[i], ys[j]}, {us[i], vs[j]}); };
        mesh.AddQuad(
            {corner(column, row), corner(column + 1, row), corner(column + 1, row + 1), corner(column, row + 1)});
    };
    add(1, 1);
    for (const int row : {2, 1, 0}) {
        for (const int column : {0, 1, 2}) {
            if (row != 1 || column != 1) add(column, row);
        }
    }
}

REGISTER_COMPONENT(GuiImageCurvedTile)
REGISTER_COMPONENT(GuiImageFlip)
REGISTER_COMPONENT(GuiImageInverseSlice)
