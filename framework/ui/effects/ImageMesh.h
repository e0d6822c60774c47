#pragma once

#include "engine/animation/Curve.h"
#include "engine/draw/Texture.h"
#include "engine/ui/Graphic.h"
#include "framework/ui/effects/Ramps.h"

// What the three images below share: a sprite, and a mesh that they lay out around the object's pivot. The pivot is
// taken to be the middle of the rectangle.
class GuiImageMesh : public Engine::Graphic {
public:
    Engine::TextureAsset MainTexture() const override { return _spr ? _spr->texture : nullptr; }

protected:
    void OnFrame() override;
    void BuildMesh(Engine::MeshBuffer& mesh) final;
    virtual void FillMesh(Engine::MeshBuffer& mesh, Engine::Vector2 size) = 0;

    // Gives the object the sprite's size, once.
    void Default();
    // The part of the texture that the sprite is.
    Engine::Rect vertConvUV() const;
    Engine::Vertex vertConv(Engine::Vector2 pos, Engine::Vector2 uv) const;
    // Adds a quad that shows the whole sprite, its lower left corner at the first point, its lower right one next.
    void AddWhole(Engine::MeshBuffer& mesh, const std::array<Engine::Vector2, 4>& points) const;

    Engine::SpriteAsset _spr;
    bool _SetNativeSize = false;  // asks for Default in the next frame

private:
    Engine::Ref<Engine::Transform> _pos;  // whose rectangle is filled
};

// Repeats the sprite along a strip from the left edge to the right one. The strip rises with a curve, and its upper and
// lower corners can be moved apart.
class GuiImageCurvedTile : public GuiImageMesh {
protected:
    void FillMesh(Engine::MeshBuffer& mesh, Engine::Vector2 size) override;
    // `_target` turned about `center`, then moved. `AdjustmentX` raises it as well.
    Engine::Vertex RotVert(const Engine::Vertex& _target, Engine::Vector2 center, float posX, float posY,
                           float rotation, float AdjustmentX, float _range) const;

    int32_t _ResoLution = 1;  // how many sprites
    Engine::Curve _curve = StraightRamp();
    float _High = 0;
    Engine::Curve _TXCurve = StraightRamp();  // of the upper corners
    float _TX = 0;
    Engine::Curve _BXCurve = StraightRamp();  // of the lower corners
    float _BX = 0;

public:
    DERIVED_RECORD(GuiImageCurvedTile, Graphic, _spr, _SetNativeSize, _ResoLution, _curve, _High, _TXCurve, _TX,
                   _BXCurve, _BX)
};

// Makes a symmetric picture out of one sprite, by mirrored or turned copies.
class GuiImageFlip : public GuiImageMesh {
public:
    MEMBER_ENUM(FlipMode, Default, Symmetri, MultipleSym, MirrorRot, MirrorMulti)

protected:
    void FillMesh(Engine::MeshBuffer& mesh, Engine::Vector2 size) override;

    FlipMode _FlipMode = FlipMode::Default;

public:
    DERIVED_RECORD(GuiImageFlip, Graphic, _spr, _SetNativeSize, _FlipMode)
};

// The reverse of a sliced image: the sprite's middle keeps its size, its borders stretch to the edges.
class GuiImageInverseSlice : public GuiImageMesh {
protected:
    void FillMesh(Engine::MeshBuffer& mesh, Engine::Vector2 size) override;

public:
    DERIVED_RECORD(GuiImageInverseSlice, Graphic, _spr, _SetNativeSize)
};
