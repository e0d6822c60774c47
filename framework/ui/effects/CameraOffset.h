#pragma once

#include "engine/animation/Curve.h"
#include "engine/draw/Camera.h"
#include "engine/object/OptionalRef.h"

namespace ZLKIT::Art::Camera {

// Moves the picture of a camera with perspective, and widens its view on screens that are narrower than the one that
// the picture was made for. The camera's own field of view is back after each picture.
class CameraOffset : public Engine::Component, public Engine::CameraEffect {
public:
    Engine::Vector2 offset;       // 1 is half the picture
    float dataAspect = 16 / 9.f;  // width by height of the screen that the picture was made for
    bool keepDataApperance = false;
    bool useAspectRange = false;
    Engine::Curve aspectRange{{1, 1, 1, 1}, {16 / 9.f, 16 / 9.f, 1, 1}, {2, 2, 1, 1}};  // what counts for an aspect
    RECORD(CameraOffset, offset, dataAspect, keepDataApperance, useAspectRange, aspectRange)

    void OnBeforeDraw(Engine::Camera& camera) override;
    void OnAfterDraw(Engine::Camera& camera) override { camera.fieldOfView = currentFov; }

private:
    float currentFov = 0;
};

}  // namespace ZLKIT::Art::Camera
