#pragma once

#include <limits>
#include <optional>

#include "engine/draw/Camera.h"
#include "engine/object/Component.h"

namespace Engine {

struct Ray {
    Vector3 origin;
    Vector3 direction;  // of length 1
};

// A body in space that rays hit: what the player touches in the scene behind the user interface.
class Collider : public Component {
public:
    // How far along the ray, given in the object's own space, it is entered; nothing when the ray passes by or begins
    // inside. `direction` may have any length; the answer counts in it.
    virtual std::optional<float> Enter(const Vector3& origin, const Vector3& direction) const = 0;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

class BoxCollider : public Collider {
public:
    Vector3 centre, size{1, 1, 1};
    RECORD(BoxCollider, centre, size)
    std::optional<float> Enter(const Vector3& origin, const Vector3& direction) const override;
};

class SphereCollider : public Collider {
public:
    Vector3 centre;
    float radius = 0.5f;
    RECORD(SphereCollider, centre, radius)
    std::optional<float> Enter(const Vector3& origin, const Vector3& direction) const override;
};

struct RayHit {
    Collider* collider = nullptr;
    Vector3 point;
    float distance = 0;
    explicit operator bool() const { return collider; }
};

class Physics {
public:
    static constexpr float kEndless = std::numeric_limits<float>::infinity();

    // What the ray hits first. Colliders count on the layers of the mask (one bit a layer).
    static RayHit Raycast(const Ray& ray, float length = kEndless, uint32_t layers = ~0u);
    // The ray of all points that the camera shows at this pixel of the screen.
    static Ray ScreenRay(const Camera& camera, Vector2 screenPoint);
};

}  // namespace Engine
