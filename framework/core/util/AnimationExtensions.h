#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Animation.h"

namespace ZLKIT::Common {

// Questions about the clips of an animation component.
class AnimationExtensions {
public:
    static std::vector<std::string> GetClipNameList(Engine::Animation& self);
    static std::vector<std::string> GetClipNames(Engine::Animation& self) { return GetClipNameList(self); }
    // The clip that shows most; empty when none does.
    static std::string GetPlayingName(Engine::Animation& self);
    static bool HasClip(Engine::Animation& self, std::string_view animationName);
};

}  // namespace ZLKIT::Common
