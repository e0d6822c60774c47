/*
 * Scales an object once by a single factor for x and y, so its proportions stay, and removes
 * itself when no canvas lies above.
 */
#include "framework/ui/widgets/ScreenAdjuster.h"

#include "engine/object/ClassRegistry.h"

namespace ZLKIT::GUI {

void ScreenAdjuster::OnCreate() {
    if (canvas) return;
    auto* nearest = gameObject->GetComponentInParent<Engine::Canvas>(true);
    if (nearest) canvas = nearest->RootCanvas();
    if (!nearest) Engine::SceneObject::Destroy(this);
}

void ScreenAdjuster::OnFirstFrame() {
    if (!canvas) return;
    const Engine::Vector2 size = canvas->transform->Size();
    const bool isWider = baseWidth / baseHeight < size.x / size.y;
    // The larger of the two ratios, so neither side falls short: 1280 x 1136 against 640 x 1136
    // gives 2, not 1.
    float factor = isWider ? size.x / baseWidth : size.y / baseHeight;
    if (scaleMode == (isWider ? ScalingMode::LongerHeightCase : ScalingMode::LongerWidthCase)) factor = 1;
    const Engine::Vector3 scale = transform->LocalScale();
    transform->SetLocalScale({scale.x * factor, scale.y * factor, scale.z});
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::ScreenAdjuster)
