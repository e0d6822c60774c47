#include "engine/draw/View.h"

namespace Engine {

Vector3 View::ToScreen(const Vector3& world) const {
    const Vector3 way = world - position;
    const float distance = Dot(way, forward);
    if (isPerspective && distance <= 0) return {centre.x, centre.y, distance};
    const float size = isPerspective ? scale / distance : scale;
    return {centre.x + Dot(way, right) * size, centre.y + Dot(way, up) * size, distance};
}

Vector3 View::ToWorld(const Vector3& screen) const {
    const float size = isPerspective ? screen.z / scale : 1 / scale;
    return position + right * ((screen.x - centre.x) * size) + up * ((screen.y - centre.y) * size) + forward * screen.z;
}

View View::Enlarged(float factor) const {
    View view = *this;
    view.centre = centre * factor;
    view.scale = scale * factor;
    return view;
}

}  // namespace Engine
