/*
 * Gives a widget a child with a GraphicCast and fits it again in every late frame, so changes to
 * the widget or to the settings take effect while running.
 */
#include "framework/ui/widgets/ColliderEx.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/widgets/GraphicCast.h"

namespace ZLKIT::GUI {

void ColliderEx::OnCreate() {
    rtrsCollider = Engine::SceneObject::Create("collider", transform)->AddComponent<GraphicCast>()->transform;
    // Fits the child at once instead of leaving it unfitted until the first late frame.
    OnLateFrame();
}

void ColliderEx::OnLateFrame() {
    if (!rtrsCollider) return;
    rtrsCollider->SetSizeDelta(transform->Size());
    rtrsCollider->SetAnchoredPosition(Offset);
    // Scales the widget's own size: 100 wide with Scale.x 1.5 makes 150.
    rtrsCollider->SetLocalScale({Scale.x, Scale.y, 0});
    const auto rotation = Engine::Quaternion::FromDegrees({0, 0, Rotate});
    if (rotation != rtrsCollider->LocalRotation()) rtrsCollider->SetLocalRotation(rotation);
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::GraphicCast)
REGISTER_COMPONENT(ZLKIT::GUI::ColliderEx)
REGISTER_COMPONENT(ZLKIT::GUI::ColliderExForScrollbar)
