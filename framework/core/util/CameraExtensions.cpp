/*
 * Turns a layer's name into one bit of the camera's mask, then sets, clears or tests that bit.
 */
#include "framework/core/util/CameraExtensions.h"

namespace ZLKIT::Common {

namespace {

uint32_t BitOf(std::string_view layerName) {
    const int layer = Engine::Layers::Find(layerName);
    // Shifting a 32-bit value by 32 or by a negative count is undefined; layer 5 gives 32.
    return layer >= 0 && layer < 32 ? 1u << layer : 0;
}

}  // namespace

void CameraExtensions::SetCullingMask(Engine::Camera& self, std::string_view layerName, bool enable) {
    const uint32_t bit = BitOf(layerName);
    self.cullingMask = enable ? self.cullingMask | bit : self.cullingMask & ~bit;
}

bool CameraExtensions::IsCullingMaskEnable(const Engine::Camera& self, std::string_view layerName) {
    return (self.cullingMask & BitOf(layerName)) != 0;
}

}  // namespace ZLKIT::Common
