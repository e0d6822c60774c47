#include "engine/animation/Animation.h"

#include "engine/animation/AnimationListener.h"
#include "engine/base/Log.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Engine {

void Animation::OnFieldsSet() {
    states_.clear();
    for (const auto& [name, clip] : clips_) AddState(name, clip);
}

void Animation::AddState(const std::string& name, std::shared_ptr<const AnimationClip> clip) {
    auto state = std::make_unique<AnimationState>();
    state->name = name;
    state->clip = std::move(clip);
    states_.push_back(std::move(state));
}

void Animation::AddClip(const std::string& name, AnimationClip clip) {
    clips_.emplace_back(name, std::make_shared<AnimationClip>(std::move(clip)));
    AddState(name, clips_.back().second);
}

AnimationState* Animation::State(std::string_view name) const {
    for (const auto& state : states_) {
        if (state->name == name) return state.get();
    }
    return nullptr;
}

bool Animation::Play(std::string_view name) {
    AnimationState* chosen = name.empty() && !states_.empty() ? states_.front().get() : State(name);
    if (!chosen) {
        if (!name.empty()) Log::Warning("There is no animation \"" + std::string(name) + "\"", gameObject);
        return false;
    }
    Stop();
    chosen->isEnabled = true;
    chosen->weight = 1;
    chosen->player.Start(chosen->clip, *gameObject);
    return true;
}

void Animation::Stop() {
    for (const auto& state : states_) {
        state->isEnabled = false;
        state->weight = 0;
        state->player.Stop();
    }
}

bool Animation::IsPlaying() const {
    return std::any_of(states_.begin(), states_.end(), [](const auto& state) { return state->isEnabled; });
}

bool Animation::IsPlaying(std::string_view name) const {
    const AnimationState* state = State(name);
    return state && state->isEnabled;
}

void Animation::OnEnable() {
    if (playsAutomatically) Play();
}

void Animation::OnLateFrame() {
    for (size_t i = 0; i < states_.size(); ++i) {
        AnimationState& state = *states_[i];
        if (!state.isEnabled) continue;
        state.player.Step(Time::Delta() * state.speed,
                          [this](const AnimationEvent& event) { TellListeners(*gameObject, event); });
        if (state.player.IsPlaying()) continue;
        state.isEnabled = false;
        state.weight = 0;
    }
}

}  // namespace Engine

REGISTER_COMPONENT(Engine::Animation)
