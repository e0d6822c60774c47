#pragma once

#include <vector>

#include "engine/draw/Texture.h"
#include "engine/draw/View.h"
#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace Engine {

class Camera;

// A component beside a camera that takes part in its drawing.
class CameraEffect {
public:
    virtual ~CameraEffect() = default;
    // The camera may be changed for this one picture.
    virtual void OnBeforeDraw(Camera& camera) {}
    virtual void OnAfterDraw(Camera& camera) {}
    // Whether ChangePicture is to make another picture of the finished one. `result` is a target of the same size; what
    // it gets is shown instead, or goes on to the next effect. Painter::DrawPicture is the tool for it.
    virtual bool ChangesPicture() const { return false; }
    virtual void ChangePicture(const TextureAsset& picture, const TextureAsset& result) {}
};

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
    Vector2 shift;              // moves the picture; 1 is half its width or height
    Rect viewport{0, 0, 1, 1};  // from the lower left: the part of the screen that it fills; the world goes on around
    TextureAsset target;        // draws into this one (see Texture::MakeTarget) instead of onto the screen
    RECORD(Camera, isOrthographic, orthographicSize, fieldOfView, nearPlane, farPlane, depth, cullingMask, isClearing,
           background, viewport)

    // Those that draw at present, in the order in which they were switched on.
    static const std::vector<Camera*>& All();
    static Camera* Main();  // the first enabled one whose object is tagged "MainCamera"

    // z of a screen point is its distance from the camera.
    Vector3 WorldToScreen(const Vector3& world) const;
    Vector3 ScreenToWorld(const Vector3& screen) const;
    int PixelWidth() const;
    int PixelHeight() const;
    View GetView() const;

    // Draws into the target now, whether somebody looks or not; `target->Copy()` then holds the pixels.
    void Render();

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace Engine
