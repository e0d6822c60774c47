#pragma once

#include <string_view>

#include "engine/draw/Camera.h"

namespace ZLKIT::Common {

// What a camera sees, by the names of layers. A name without a layer changes nothing and is never seen.
class CameraExtensions {
public:
    static void SetCullingMask(Engine::Camera& self, std::string_view layerName, bool enable);
    static bool IsCullingMaskEnable(const Engine::Camera& self, std::string_view layerName);
};

}  // namespace ZLKIT::Common
