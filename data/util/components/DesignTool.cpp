/*
 * Copies the source's local position, rotation and scale to the target each frame, each under its
 * own flag, and does nothing until both objects are set.
 */
#include "data/util/components/DesignTool.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::DesignTool {

void SyncroParameters::OnFrame() {
    if (!_target || !_source) return;
    const Engine::Transform& from = *_source->transform;
    if (position) _target->transform->SetLocalPosition(from.LocalPosition());
    if (rotation) _target->transform->SetLocalRotation(from.LocalRotation());
    if (scale) _target->transform->SetLocalScale(from.LocalScale());
    // No flag guards this: the target is switched on and off with the source even when all three
    // are false.
    _target->SetActive(_source->IsActiveSelf());
}

}  // namespace Ivra::DesignTool

REGISTER_COMPONENT(Ivra::DesignTool::SyncroParameters)
REGISTER_COMPONENT(Ivra::Editor::Anim_Constraint)
