#include "engine/ui/Graphic.h"

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Engine {

void Graphic::SetColor(const Color& color) {
    if (color == color_) return;
    color_ = color;
    MarkMesh();
}

void Graphic::SetMaterial(MaterialAsset material) {
    material_ = std::move(material);
    MarkMaterial();
}

const MeshBuffer& Graphic::Mesh() {
    if (!IsMeshStale()) return mesh_;
    isMeshStale_ = false;
    mesh_.Clear();
    BuildMesh(mesh_);
    for (const auto& component : gameObject->Components()) {
        if (auto* modifier = dynamic_cast<MeshModifier*>(component.get())) modifier->ModifyMesh(mesh_);
    }
    return mesh_;
}

void Graphic::BuildMesh(MeshBuffer& mesh) {
    const Rect r = transform->GetRect();
    const Color32 color(color_);
    mesh.AddQuad({{{{r.x, r.y}, color, {0, 0}, {}},
                   {{r.x, r.Top()}, color, {0, 1}, {}},
                   {{r.Right(), r.Top()}, color, {1, 1}, {}},
                   {{r.Right(), r.y}, color, {1, 0}, {}}}});
}

void Graphic::CrossFadeAlpha(float alpha, float seconds, bool ignoresTimeScale) {
    CrossFadeColor(Tint().WithAlpha(alpha), seconds, ignoresTimeScale);
}

void Graphic::CrossFadeColor(const Color& color, float seconds, bool ignoresTimeScale, bool usesAlpha) {
    const Color now = Tint();
    fade_ = {now, usesAlpha ? color : color.WithAlpha(now.a), ignoresTimeScale ? Time::UnscaledNow() : Time::Now(),
             seconds, ignoresTimeScale};
}

Color Graphic::Tint() const {
    if (fade_.seconds <= 0) return fade_.to;
    const double now = fade_.isUnscaled ? Time::UnscaledNow() : Time::Now();
    return Lerp(fade_.from, fade_.to, static_cast<float>((now - fade_.start) / fade_.seconds));
}

}  // namespace Engine

REGISTER_COMPONENT(Engine::Graphic)
