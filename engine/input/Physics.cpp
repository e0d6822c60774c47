/*
 * Casts rays against the colliders that are switched on. Colliders join a shared list in OnEnable
 * and leave it in OnDisable; Raycast walks that list, takes the ray into the space of each
 * collider's object and lets the shape's own Enter answer. ScreenRay turns a pixel of a camera
 * into such a ray.
 */
#include "engine/input/Physics.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Engine::BoxCollider)
REGISTER_COMPONENT(Engine::SphereCollider)

namespace Engine {

namespace {

std::vector<const Collider*> colliders;  // the active ones

// Pictures are often flattened (scaled by 0 along z), which leaves no way back from the world into them.
Matrix ToLocal(const Transform& transform) {
    Matrix toWorld = transform.ToWorld();
    // A picture scaled by (2, 3, 0) has no z axis left; a unit normal of its plane stands in, so
    // that the matrix can be inverted.
    if (toWorld.zAxis == Vector3{}) toWorld.zAxis = Cross(toWorld.xAxis, toWorld.yAxis).Normalised();
    return toWorld.Inverse();
}

}  // namespace

void Collider::OnEnable() { colliders.push_back(this); }
void Collider::OnDisable() { std::erase(colliders, this); }

std::optional<float> BoxCollider::Enter(const Vector3& origin, const Vector3& direction) const {
    const Vector3 from = origin - centre, half = size / 2;
    const float starts[] = {from.x, from.y, from.z}, steps[] = {direction.x, direction.y, direction.z};
    const float halves[] = {std::abs(half.x), std::abs(half.y), std::abs(half.z)};
    // The part of the ray that lies between both sides of every axis.
    float enter = -Physics::kEndless, leave = Physics::kEndless;
    for (int axis = 0; axis < 3; ++axis) {
        // A ray parallel to these sides never crosses them: it misses if it starts outside, else
        // this axis sets no limit. It also keeps the division below from a zero step.
        if (steps[axis] == 0) {
            if (std::abs(starts[axis]) > halves[axis]) return {};
            continue;
        }
        // With a half of 0.5, a start of -2 and a step of 1, the sides are crossed at 1.5 and 2.5.
        // A negative step swaps the two, hence the min and max.
        const float one = (-halves[axis] - starts[axis]) / steps[axis],
                    other = (halves[axis] - starts[axis]) / steps[axis];
        enter = std::max(enter, std::min(one, other));
        leave = std::min(leave, std::max(one, other));
    }
    // The last entry must come before the first exit. A negative entry means that the ray begins
    // inside or that the box lies behind it.
    if (enter > leave || enter < 0) return {};
    return enter;
}

std::optional<float> SphereCollider::Enter(const Vector3& origin, const Vector3& direction) const {
    const Vector3 from = origin - centre;
    const float a = Dot(direction, direction), b = Dot(from, direction), c = Dot(from, from) - radius * radius;
    // Since b is half the usual coefficient, the factors 4 and 2 drop out. From (0, 0, -2) along
    // (0, 0, 1) with radius 0.5: a = 1, b = -2, c = 3.75, inside = 0.25, so enter = 1.5.
    const float inside = b * b - a * c;
    if (a == 0 || inside < 0) return {};
    const float enter = (-b - std::sqrt(inside)) / a;
    if (enter < 0) return {};
    return enter;
}

RayHit Physics::Raycast(const Ray& ray, float length, uint32_t layers) {
    RayHit nearest;
    nearest.distance = length;
    for (const Collider* collider : colliders) {
        if (!(layers >> collider->gameObject->layer & 1)) continue;
        const Matrix toLocal = ToLocal(*collider->transform);
        // The local direction must not be normalised: Enter counts in its length, which makes the
        // distance hold along the world ray, too.
        const std::optional<float> distance =
            collider->Enter(toLocal.Point(ray.origin), toLocal.Direction(ray.direction));
        // A hit at exactly `length` does not count, and of two equal hits the collider listed
        // first wins.
        if (!distance || *distance >= nearest.distance) continue;
        nearest.collider = const_cast<Collider*>(collider);
        nearest.distance = *distance;
    }
    if (nearest) nearest.point = ray.origin + ray.direction * nearest.distance;
    return nearest;
}

Ray Physics::ScreenRay(const Camera& camera, Vector2 screenPoint) {
    const Vector3 origin = camera.ScreenToWorld({screenPoint.x, screenPoint.y, camera.nearPlane});
    // Two points of the same pixel, one unit of depth apart, give the direction; the ray starts on
    // the near plane.
    const Vector3 beyond = camera.ScreenToWorld({screenPoint.x, screenPoint.y, camera.nearPlane + 1});
    return {origin, (beyond - origin).Normalised()};
}

}  // namespace Engine
