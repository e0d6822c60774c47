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

    // The canvas that draws it; nullptr outside any.
    Canvas* GetCanvas() const;
    // What the renderer draws; rebuilt first when stale.
    const MeshBuffer& Mesh();
    virtual TextureAsset MainTexture() const { return nullptr; }
    // Whether a touch at this point of the screen is meant for it, once it lies inside the rectangle.
    virtual bool IsHit(Vector2 screenPoint, const Camera* camera) const { return true; }

    // Blends colour or alpha over some time; starting anew replaces the blend that runs.
    void CrossFadeAlpha(float alpha, float seconds, bool ignoresTimeScale = true);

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
    friend class CanvasRenderer;
    bool isMeshStale_ = true;
    MeshBuffer mesh_;
};

}  // namespace Engine
