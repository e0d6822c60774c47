/*
 * Lays a mask over the screen around one spot and turns a finger towards it. Init moves the
 * centre, then sets the size and the finger's angle.
 */
#include "scenes/tutorial/MaskView.h"

#include "engine/assets/Template.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Tutorial {

void MaskView::Init(const Engine::Vector3& centerPos, Size size, FingerDerection fingerDirection) {
    centerObj->transform->SetLocalPosition(centerPos);
    SetSize(size);
    SetFingerRotation(fingerDirection);
}

void MaskView::SetSize(Size size) {
    // `def` moves nothing back, so a mask once made large stays large; CreateMask builds a new one
    // each time.
    if (size != Size::lerge) return;  // the hole that the template has
    leftMask->transform->SetLocalPosition({-639, 105, 0});
    rightMask->transform->SetLocalPosition({639, -65, 0});
}

void MaskView::SetFingerRotation(FingerDerection fingerDirection) {
    // A quarter turn lies between neighbours: UpperLeft 45, LowerLeft 135, LowerRight 225,
    // UpperRight 315. Unknown values count as UpperLeft.
    const auto degrees = [&]() -> float {
        switch (fingerDirection) {
            case FingerDerection::UpperRight:
                return 315;
            case FingerDerection::LowerLeft:
                return 135;
            case FingerDerection::LowerRight:
                return 225;
            default:
                return 45;
        }
    }();
    finger->transform->SetLocalAngles({0, 0, degrees});
}

}  // namespace Ivra::Scenes::Tutorial

REGISTER_COMPONENT(Ivra::Scenes::Tutorial::MaskView)
VIEW_TEMPLATE("Prefabs/Tutorial/mask", Ivra::Scenes::Tutorial::MaskView)
