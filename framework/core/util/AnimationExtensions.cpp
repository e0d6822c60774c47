/*
 * Answers questions about an animation component by walking its states anew on each call, without
 * changing them or keeping anything between calls.
 */
#include "framework/core/util/AnimationExtensions.h"

#include <algorithm>

namespace ZLKIT::Common {

std::vector<std::string> AnimationExtensions::GetClipNameList(Engine::Animation& self) {
    std::vector<std::string> names;
    for (const auto& state : self.States()) names.push_back(state->name);
    return names;
}

std::string AnimationExtensions::GetPlayingName(Engine::Animation& self) {
    std::string name;
    float greatest = 0;
    for (const auto& state : self.States()) {
        // The comparison is strict, so a weight of 0 never counts and the first of equals wins:
        // 0.3, 0.5, 0.5 gives the second state's name.
        if (!state->isEnabled || state->weight <= greatest) continue;
        greatest = state->weight;
        name = state->name;
    }
    return name;
}

bool AnimationExtensions::HasClip(Engine::Animation& self, std::string_view animationName) {
    const auto& states = self.States();
    return std::any_of(states.begin(), states.end(), [&](const auto& state) { return state->name == animationName; });
}

}  // namespace ZLKIT::Common
