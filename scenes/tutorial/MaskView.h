#pragma once

#include <cstdint>

#include "engine/object/SceneObject.h"

namespace Ivra::Scenes::Tutorial {

// Darkness with a hole, and a finger that points at what lies there.
class MaskView : public Engine::Component {
public:
    enum class Size : int32_t { def, lerge };
    enum class FingerDerection : int32_t { UpperLeft, UpperRight, LowerLeft, LowerRight };

    Engine::Ref<Engine::SceneObject> centerObj, rightMask, leftMask, finger;
    RECORD(MaskView, centerObj, rightMask, leftMask, finger)

    void Init(const Engine::Vector3& centerPos, Size size, FingerDerection fingerDirection);
    void SetSize(Size size);
    void SetFingerRotation(FingerDerection fingerDirection);
};

}  // namespace Ivra::Scenes::Tutorial
