#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/MeshBuffer.h"
#include "engine/object/Component.h"
#include "engine/ui/Canvas.h"

namespace Engine {

// Something visible on a canvas. Its mesh is built when it is marked and handed to the object's mesh modifiers; what
// did not change is not built again.
class Graphic : public Component {
public:
    const Color& GetColor() const { return color_; }
    void SetColor(const Color& color);
    void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }
    const MaterialAsset& GetMaterial() const { return material_; }  // nothing means the plain one
    void SetMaterial(MaterialAsset material);
    bool isTouchTarget = true;

    void MarkMesh() { isMeshStale_ = true; }
    void MarkMaterial() { MarkMesh(); }
    void MarkAll() { MarkMesh(); }

    // The mesh as it should be; built first when stale.
    const MeshBuffer& Mesh();
    // What is drawn: the mesh of the last frame's end.
    const MeshBuffer& BuiltMesh() const { return mesh_; }
    virtual bool IsMeshStale() const { return isMeshStale_; }
    virtual TextureAsset MainTexture() const { return nullptr; }
    // Whether it looks best when its origin lies on a whole pixel.
    virtual bool SnapsToPixels() const { return false; }
    // Whether a touch at this point of the screen is meant for it, once it lies inside the rectangle.
    virtual bool IsHit(Vector2 screenPoint, const Camera* camera) const { return true; }

    // Blends the tint, by which all it draws is multiplied, to another alpha or colour over some time. Starting anew
    // replaces the blend that runs. The colour that others set stays as it is.
    void CrossFadeAlpha(float alpha, float seconds, bool ignoresTimeScale = true);
    void CrossFadeColor(const Color& color, float seconds, bool ignoresTimeScale = true, bool usesAlpha = true);
    Color Tint() const;

protected:
    // Fills the mesh in the object's own space. The base draws a plain rectangle.
    virtual void BuildMesh(MeshBuffer& mesh);
    void OnEnable() override { MarkAll(); }
    void OnFieldsSet() override { MarkAll(); }
    void OnResize() override { MarkMesh(); }

    Color color_;
    MaterialAsset material_;

public:
    RECORD(Graphic, color_, material_, isTouchTarget)

private:
    struct Fade {
        Color from, to;
        double start = 0;
        float seconds = 0;
        bool isUnscaled = true;
    };

    bool isMeshStale_ = true;
    MeshBuffer mesh_;
    Fade fade_;
};

}  // namespace Engine
