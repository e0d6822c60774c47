/*
 * Before each picture, sets the camera's shift and, with keepDataApperance on a screen narrower
 * than dataAspect, a larger field of view; OnAfterDraw then puts back the one stored here.
 */
#include "framework/ui/effects/CameraOffset.h"

#include <cmath>

#include "engine/object/ClassRegistry.h"

namespace ZLKIT::Art::Camera {

void CameraOffset::OnBeforeDraw(Engine::Camera& camera) {
    // Stored ahead of the early return, because OnAfterDraw writes it back in either case.
    currentFov = camera.fieldOfView;
    const float seen = static_cast<float>(camera.PixelWidth()) / static_cast<float>(camera.PixelHeight());
    const float aspect = useAspectRange ? aspectRange(seen) : seen;
    if (aspect <= 0 || dataAspect <= 0) return;
    if (!keepDataApperance || aspect >= dataAspect) {
        camera.shift = {offset.x * dataAspect / aspect, offset.y};
        return;
    }
    // Keeps the visible width: 60 degrees made for 16:9 become about 91.5 on a square screen.
    const float across = dataAspect * std::tan(currentFov * Engine::kDegreesToRadians / 2);
    camera.fieldOfView = 2 * std::atan(across / aspect) / Engine::kDegreesToRadians;
    camera.shift = {offset.x, offset.y * aspect / dataAspect};
}

}  // namespace ZLKIT::Art::Camera

REGISTER_COMPONENT(ZLKIT::Art::Camera::CameraOffset)
