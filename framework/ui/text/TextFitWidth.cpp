#include "framework/ui/text/TextFitWidth.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/TextWithIcon.h"

namespace ZLKIT::GUI {

void TextFitWidth::OnCreate() {
    Engine::Text* view = View();
    if (!view || !view->Style().wraps) return;
    Engine::TextStyle style = view->Style();
    style.wraps = false;
    view->SetStyle(style);
}

Engine::Text* TextFitWidth::View() const {
    auto* view = GetComponent<Engine::Text>();
    return dynamic_cast<TextWithIcon*>(view) ? nullptr : view;
}

float TextFitWidth::CalcRatio() const {
    const Engine::Text* view = View();
    const float room = GetRectWidth(view), wanted = GetTextWidth(view);
    const bool isFitted = wanted > 0 && (wanted > room || (wanted < room && extend_width));
    return isFitted ? room / wanted : 1;
}

float TextFitWidth::GetAlimentAdjustX() const { return AdjustmentFor(CalcRatio()); }

float TextFitWidth::AdjustmentFor(float ratio) const {
    constexpr float kHalfPixel = 0.5f;
    if (ratio == 1) return 0;
    const float excess = GetTextWidth(View()) - GetRectWidth(View()), pivot = transform->Pivot().x;
    switch (static_cast<int>(View()->Style().anchor) % 3) {
        case 0:  // left
            return ratio * (-excess * pivot - kHalfPixel);
        case 2:  // right
            return ratio * (excess * (1 - pivot) - kHalfPixel);
        default:
            return 0;
    }
}

void TextFitWidth::Refresh() {
    if (auto* view = GetComponent<Engine::Graphic>()) view->MarkMesh();
}

void TextFitWidth::ModifyMesh(Engine::MeshBuffer& mesh) {
    if (!IsActive() || mesh.VertexCount() == 0) return;
    const float scale_x = CalcRatio();
    const float adjustment = AdjustmentFor(scale_x);
    if (scale_x == 1) return;
    for (Engine::Vertex& vertex : mesh.Vertices()) vertex.position.x = adjustment + vertex.position.x * scale_x;
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::TextFitWidth)
