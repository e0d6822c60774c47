#pragma once

#include "engine/ui/Graphic.h"

namespace Engine {

// Shows a sprite in the object's rectangle.
class Image : public Graphic {
public:
    MEMBER_ENUM(Type, Simple, Sliced, Tiled, Filled)
    MEMBER_ENUM(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360)

    const SpriteAsset& GetSprite() const { return sprite_; }
    void SetSprite(SpriteAsset sprite);
    Type GetType() const { return type_; }
    void SetType(Type type);
    float FillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount);  // clamped to 0..1
    void SetFill(FillMethod method, int origin, bool isClockwise);
    // Gives the rectangle the sprite's own size.
    void SetNativeSize();
    TextureAsset MainTexture() const override;

protected:
    void BuildMesh(MeshBuffer& mesh) override;

    SpriteAsset sprite_;
    Type type_ = Type::Simple;
    bool keepsAspect_ = false;
    FillMethod fillMethod_ = FillMethod::Horizontal;
    int fillOrigin_ = 0;  // 0 starts at the left or the bottom, 1 opposite; radial: the side, from the bottom clockwise
    bool isClockwise_ = true;
    float fillAmount_ = 1;

public:
    DERIVED_RECORD(Image, Graphic, sprite_, type_, keepsAspect_, fillMethod_, fillOrigin_, isClockwise_, fillAmount_)
};

// Shows a texture, or a part of it, in the object's rectangle.
class RawImage : public Graphic {
public:
    const TextureAsset& GetTexture() const { return texture_; }
    void SetTexture(TextureAsset texture);
    const Rect& UvRect() const { return uvRect_; }
    void SetUvRect(const Rect& rect);
    TextureAsset MainTexture() const override { return texture_; }

protected:
    void BuildMesh(MeshBuffer& mesh) override;

    TextureAsset texture_;
    Rect uvRect_{0, 0, 1, 1};

public:
    DERIVED_RECORD(RawImage, Graphic, texture_, uvRect_)
};

}  // namespace Engine
