/*
 * Changes the placement of a Transform through its own getters and setters. The setters for one
 * axis share two helpers, one for local and one for world space, which differ only in the pair of
 * calls they use.
 */
#include "framework/core/util/TransformExtensions.h"

namespace ZLKIT::Common {

using Engine::Transform;
using Engine::Vector3;

namespace {

// The pointer to a member picks the axis, so one body serves x, y and z. The whole position is
// read, one number replaced and the whole written back, which keeps the other two as they were
// read.
void SetLocal(Transform& self, float Vector3::*axis, float value) {
    Vector3 position = self.LocalPosition();
    position.*axis = value;
    self.SetLocalPosition(position);
}

void SetWorld(Transform& self, float Vector3::*axis, float value) {
    Vector3 position = self.Position();
    position.*axis = value;
    self.SetPosition(position);
}

}  // namespace

void TransformExtensions::ResetLocalTransform(Transform& self) {
    self.SetLocalPosition({});
    self.SetLocalRotation({});
    // The neutral scale is one on each axis; zeros would shrink the object to a point.
    self.SetLocalScale({1, 1, 1});
}

void TransformExtensions::SetLocalTransform(Transform& self, const Transform& transform) {
    self.SetLocalPosition(transform.LocalPosition());
    self.SetLocalScale(transform.LocalScale());
    self.SetLocalRotation(transform.LocalRotation());
}

void TransformExtensions::SetLocalPositionX(Transform& self, float value) { SetLocal(self, &Vector3::x, value); }
void TransformExtensions::SetLocalPositionY(Transform& self, float value) { SetLocal(self, &Vector3::y, value); }
void TransformExtensions::SetLocalPositionZ(Transform& self, float value) { SetLocal(self, &Vector3::z, value); }
void TransformExtensions::SetPositionX(Transform& self, float value) { SetWorld(self, &Vector3::x, value); }
void TransformExtensions::SetPositionY(Transform& self, float value) { SetWorld(self, &Vector3::y, value); }
void TransformExtensions::SetPositionZ(Transform& self, float value) { SetWorld(self, &Vector3::z, value); }

}  // namespace ZLKIT::Common
