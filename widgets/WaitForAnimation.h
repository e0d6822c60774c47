#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/object/Routine.h"

// Plays a state and waits until it has ended or another one plays, for one frame at least:
// co_await WaitForAnimation(anim, "quiz_answer_open");
inline Engine::Routine WaitForAnimation(Engine::Ref<Engine::Animator> animator, std::string name) {
    animator->Play(name);
    do {
        co_await Engine::NextFrame{};
    } while (animator && animator->IsInState(name) && animator->NormalisedTime() < 1);
}
