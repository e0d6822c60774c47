#pragma once

#include <vector>

#include "engine/draw/Texture.h"
#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace Engine {

// Looks at the scene along its own z axis and draws what its layers hold, after the cameras of lower `depth`.
// Points of the screen are pixels from the lower left corner.
class Camera : public Component {
public:
    bool isOrthographic = false;
    float orthographicSize = 5;  // half the height that it sees, in world units
    float fieldOfView = 60;      // vertical, in degrees
    float nearPlane = 0.1f, farPlane = 10000;
    float depth = 0;
    uint32_t cullingMask = 0xffffffff;  // one bit a layer
    bool isClearing = false;
    Color background{0, 0, 0, 1};
    TextureAsset target;  // draws into this texture instead of the screen
    RECORD(Camera, isOrthographic, orthographicSize, fieldOfView, nearPlane, farPlane, depth, cullingMask, isClearing, background)

    static const std::vector<Camera*>& All();
    static Camera* Main();  // the first enabled one whose object is tagged "MainCamera"

    // z of a screen point is its distance from the camera.
    Vector3 WorldToScreen(const Vector3& world) const;
    Vector3 ScreenToWorld(const Vector3& screen) const;
    int PixelWidth() const;
    int PixelHeight() const;

protected:
    void OnCreate() override;
    void OnDestroy() override;
};

}  // namespace Engine
