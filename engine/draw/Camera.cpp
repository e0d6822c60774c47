/*
 * Turns a camera's settings into a View, through which points pass between world and screen.
 * OnEnable and OnDisable keep the list of cameras that All hands out and Main searches. The size
 * in pixels comes from the target where there is one and otherwise from the screen, and is read
 * anew at each call, so a View is good only as long as neither changes.
 */
#include "engine/draw/Camera.h"

#include <cmath>

#include "engine/draw/ScenePainter.h"
#include "engine/frame/Screen.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Canvas.h"

namespace Engine {

namespace {

std::vector<Camera*>& Active() {
    static std::vector<Camera*> cameras;
    return cameras;
}

}  // namespace

const std::vector<Camera*>& Camera::All() { return Active(); }

void Camera::OnEnable() { Active().push_back(this); }

void Camera::OnDisable() { std::erase(Active(), this); }

Camera* Camera::Main() {
    for (Camera* camera : Active()) {
        if (camera->gameObject->tag == "MainCamera") return camera;
    }
    return nullptr;
}

int Camera::PixelWidth() const { return target ? target->Width() : Screen::Width(); }

int Camera::PixelHeight() const { return target ? target->Height() : Screen::Height(); }

View Camera::GetView() const {
    const Quaternion rotation = transform->Rotation();
    const float width = static_cast<float>(PixelWidth()), height = static_cast<float>(PixelHeight());
    const float halfWidth = width * viewport.width / 2, halfHeight = height * viewport.height / 2;
    View view;
    view.position = transform->Position();
    view.right = rotation * Vector3{1, 0, 0};
    view.up = rotation * Vector3{0, 1, 0};
    view.forward = rotation * Vector3{0, 0, 1};
    // Moved by half sizes: 720 pixels wide with a full viewport and shift.x 0.5, the centre lies
    // at 0 + 360 * 1.5 = 540.
    view.centre = {width * viewport.x + halfWidth * (1 + shift.x), height * viewport.y + halfHeight * (1 + shift.y)};
    view.isPerspective = !isOrthographic;
    // Pixels for one world unit, in perspective at depth 1: a height of 1280 with orthographicSize
    // 5 gives 640 / 5 = 128.
    view.scale = halfHeight / (isOrthographic ? orthographicSize : std::tan(fieldOfView * kDegreesToRadians / 2));
    // Flat pictures show what lies level with the camera, too.
    view.nearPlane = isOrthographic ? std::min(nearPlane, -0.01f) : std::max(nearPlane, 0.01f);
    view.farPlane = farPlane;
    return view;
}

Vector3 Camera::WorldToScreen(const Vector3& world) const { return GetView().ToScreen(world); }

Vector3 Camera::ScreenToWorld(const Vector3& screen) const { return GetView().ToWorld(screen); }

void Camera::Render() {
    if (!target) return;
    Canvas::ForceUpdate();
    ScenePainter::DrawTarget(*this);
}

}  // namespace Engine

REGISTER_COMPONENT(Engine::Camera)
