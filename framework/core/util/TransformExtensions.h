/*
 * Static helpers that work on the Transform given first and keep no state of their own. Names with
 * Local work relative to the parent, the plain Position ones in world space.
 */
#pragma once

#include "engine/object/Transform.h"

namespace ZLKIT::Common {

// Short ways to change a part of an object's placement.
class TransformExtensions {
public:
    using Transform = Engine::Transform;

    static void ResetLocalTransform(Transform& self);
    // Local position and scale and rotation; the parent stays.
    static void SetLocalTransform(Transform& self, const Transform& transform);

    // A setter for one axis reads the position and writes it back whole. To change several axes,
    // SetLocalPosition or SetPosition does it with a single write.
    static void SetLocalPositionX(Transform& self, float value);
    static void SetLocalPositionY(Transform& self, float value);
    static void SetLocalPositionZ(Transform& self, float value);
    static void SetLocalPosition(Transform& self, float x, float y, float z) { self.SetLocalPosition({x, y, z}); }
    static void SetPositionX(Transform& self, float value);
    static void SetPositionY(Transform& self, float value);
    static void SetPositionZ(Transform& self, float value);
    static void SetPosition(Transform& self, float x, float y, float z) { self.SetPosition({x, y, z}); }

    static bool HasChild(const Transform& self) { return self.ChildCount() > 0; }
    // The root is told by its missing parent, so an object without parent and children is a root,
    // too.
    static bool IsRoot(const Transform& self) { return !self.Parent(); }
    static Transform* GetRootTransform(Transform& self) { return self.Root(); }
};

}  // namespace ZLKIT::Common
