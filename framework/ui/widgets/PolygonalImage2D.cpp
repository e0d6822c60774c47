#include "framework/ui/widgets/PolygonalImage2D.h"

#include "engine/object/ClassRegistry.h"
#include "engine/ui/EventSystem.h"

namespace ZLKIT::GUI {

using Engine::Rect;
using Engine::Vector2;

void PolygonalImage2D::OnCreate() {
    if (points.empty()) resetPoints();
}

void PolygonalImage2D::SetPoints(float margin) {
    const Rect rect = transform->GetRect();
    const float x = rect.width * margin, y = rect.height * margin;
    points = {{rect.x + x, rect.Top() - y},
              {rect.Right() - x, rect.Top() - y},
              {rect.Right() - x, rect.y + y},
              {rect.x + x, rect.y + y}};
    MarkMesh();
}

Vector2 PolygonalImage2D::calcUV(const Engine::Transform& rectTrans, Vector2 position) {
    constexpr float kSmallest = 0.0001f;
    const Rect rect = rectTrans.GetRect();
    Vector2 place = position - Vector2{rect.x, rect.y};
    if (rect.width > kSmallest) place.x /= rect.width;
    if (rect.height > kSmallest) place.y /= rect.height;
    return place;
}

void PolygonalImage2D::BuildMesh(Engine::MeshBuffer& mesh) {
    if (dontDraw) return;
    if (points.empty()) resetPoints();
    if (points.size() < 3) return;
    const Rect uv = sprite_ ? sprite_->Uv() : Rect{0, 0, 1, 1};
    const Engine::Color32 color(color_);
    for (const Vector2 point : points) {
        const Vector2 place = calcUV(*transform, point);
        mesh.AddVertex({point, color, {uv.x + place.x * uv.width, uv.y + place.y * uv.height}, {}});
    }
    for (uint32_t last = 2; last < points.size(); ++last) mesh.AddTriangle(0, last - 1, last);
}

bool PolygonalImage2D::IsRaycastLocationValid(Vector2 screenPoint, const Engine::Camera* eventCamera) const {
    Vector2 point;
    if (!Engine::IsInside(*transform, screenPoint, eventCamera)) return true;
    return Engine::ScreenToLocal(*transform, screenPoint, eventCamera, point) && Contains(point);
}

// Counts the polygon's sides that lie to one hand of the point: an odd number means inside.
bool PolygonalImage2D::Contains(Vector2 p) const {
    bool isInside = false;
    for (size_t i = 0; i < points.size(); ++i) {
        const Vector2 to = points[i], from = points[i > 0 ? i - 1 : points.size() - 1];
        if ((p.y <= from.y) == (p.y <= to.y)) continue;
        const float a = (to.y - from.y) * (p.x - from.x), b = (to.x - from.x) * (p.y - from.y);
        if ((a <= b) == (p.y <= to.y)) isInside = !isInside;
    }
    return isInside;
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::PolygonalImage2D)
