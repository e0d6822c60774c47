#include "engine/effects/Trail.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Engine {

void Trail::OnLateFrame() {
    const double now = Time::Now();
    const auto isOld = [&](const Point& point) { return now - point.bornAt > time; };
    points_.erase(points_.begin(), std::find_if_not(points_.begin(), points_.end(), isOld));
    if (!isEmitting) return;
    const Vector3 here = transform->Position();
    const float step = minVertexDistance * transform->WorldScale().x;
    if (points_.empty() || (here - points_.back().position).Length() >= step) points_.push_back({here, now});
}

void Trail::BuildMesh(MeshBuffer& mesh, const View& view) {
    const Vector3 here = transform->Position();
    const size_t count = points_.size() + (isEmitting ? 1 : 0);  // the object itself is the newest point
    if (count < 2) return;
    const auto at = [&](size_t i) { return i < points_.size() ? points_[i].position : here; };
    const float scale = transform->WorldScale().x;
    for (size_t i = 0; i < count; ++i) {
        const float place = 1 - static_cast<float>(i) / static_cast<float>(count - 1);
        const float thick = width * scale * (widthOverTrail.IsEmpty() ? 1 - place : widthOverTrail.Evaluate(place));
        const Vector3 along = at(std::min(i + 1, count - 1)) - at(i > 0 ? i - 1 : 0);
        const Vector3 side = Cross(along, view.forward).Normalised() * (thick / 2);
        const Color32 tint = color.Evaluate(place, 0);
        mesh.AddVertex({at(i) - side, tint, {place, 0}, {}});
        mesh.AddVertex({at(i) + side, tint, {place, 1}, {}});
        if (i == 0) continue;
        const auto corner = static_cast<uint32_t>(2 * i);
        mesh.AddTriangle(corner - 2, corner - 1, corner + 1);
        mesh.AddTriangle(corner + 1, corner, corner - 2);
    }
}

}  // namespace Engine

REGISTER_COMPONENT(Engine::Trail)
