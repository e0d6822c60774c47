#pragma once

#include <cstdint>
#include <string>

#include "engine/animation/AnimationListener.h"
#include "engine/object/Component.h"
#include "engine/reflect/Record.h"

// Plays the sounds that the animations of its object ask for: an event names the method and carries the cue's id.
class AnimSoundPlayer : public Engine::Component, public Engine::AnimationListener {
public:
    RECORD(AnimSoundPlayer)
    ANIMATION_CALLS(PlayCommonSE, PlaySimSE, PlayBATTLESE, PlayUNIQUESKILLSE)

    void PlayCommonSE(int32_t QueName);
    void PlaySimSE(int32_t QueName);
    void PlayBATTLESE(int32_t QueName);
    void PlayUNIQUESKILLSE(int32_t QueName);
};

// The same, and sounds by the names of their cues.
class AnimSoundPlayerEx : public AnimSoundPlayer {
public:
    RECORD(AnimSoundPlayerEx)
    ANIMATION_CALLS(PlayCommonSE, PlaySimSE, PlayBATTLESE, PlayUNIQUESKILLSE, PlaySE, StopSE)

    void PlaySE(const std::string& queName);
    void StopSE();
};
