#include "engine/animation/Animator.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Engine {

namespace {

std::unordered_map<std::string, std::vector<int>>& MissingEvents() {
    static std::unordered_map<std::string, std::vector<int>> events = {{"entry", {2}}, {"out", {0}}};
    return events;
}

template <class T>
const T* Find(const std::vector<std::pair<std::string, T>>& map, std::string_view key) {
    const auto found = std::find_if(map.begin(), map.end(), [key](const auto& entry) { return entry.first == key; });
    return found == map.end() ? nullptr : &found->second;
}

// "Base Layer.open" is the state "open".
std::string_view OwnName(std::string_view state) {
    constexpr std::string_view layer = "Base Layer.";
    return state.starts_with(layer) ? state.substr(layer.size()) : state;
}

}  // namespace

void Animator::SetMissingEvents(const std::string& trigger, std::vector<int> ids) {
    MissingEvents()[trigger] = std::move(ids);
}

void Animator::SetTrigger(std::string_view name) {
    if (std::find(triggers_.begin(), triggers_.end(), name) == triggers_.end()) triggers_.emplace_back(name);
    hasRequest_ = true;
    // What was made in this frame must not be seen before its first animation has put it in place.
    if (IsActive() && !hasStepped_) TakeRequests();
}

void Animator::ResetTrigger(std::string_view name) { std::erase(triggers_, name); }

void Animator::SetParameter(std::string_view name, float value) {
    const auto known =
        std::find_if(parameters_.begin(), parameters_.end(), [name](const auto& p) { return p.name == name; });
    if (known != parameters_.end() && known->value == value) return;
    if (known != parameters_.end()) {
        known->value = value;
    } else {
        parameters_.push_back({std::string(name), value});
    }
    hasRequest_ = true;

    if (!HoldsState(name)) return;
    if (value != 0) {
        crossFade_.emplace(name, 0.f);
    } else if (state_ == name || (crossFade_ && crossFade_->first == name)) {
        crossFade_.emplace(start_, 0.f);
    }
}

bool Animator::HoldsState(std::string_view parameter) const {
    return HasState(parameter) &&
           std::none_of(transitions_.begin(), transitions_.end(),
                        [parameter](const auto& transition) { return Find(transition.when, parameter) != nullptr; });
}

float Animator::GetFloat(std::string_view name) const {
    const auto known =
        std::find_if(parameters_.begin(), parameters_.end(), [name](const auto& p) { return p.name == name; });
    return known == parameters_.end() ? 0 : known->value;
}

void Animator::Play(std::string_view state, float normalisedTime) {
    crossFade_.reset();
    Enter(std::string(OwnName(state)), normalisedTime);
}

void Animator::CrossFade(std::string_view state, float normalisedTime) {
    crossFade_.emplace(OwnName(state), normalisedTime);
    hasRequest_ = true;
}

bool Animator::IsInState(std::string_view state) const { return state_ == OwnName(state); }

float Animator::NormalisedTime() const {
    if (state_.empty() || player_.Length() <= 0) return 1;
    return player_.Time() / player_.Length();
}

float Animator::CurrentLength() const { return state_.empty() ? 0 : player_.Length(); }

Animator::Clip Animator::ClipOf(std::string_view state) const {
    const Clip* clip = Find(states_, state);
    return clip ? *clip : nullptr;
}

Animator::Clip Animator::MissingClip(const std::string& state) const {
    static std::unordered_set<std::string> told;
    if (told.insert(gameObject->name + "/" + state).second) {
        Log::Warning("The animation \"" + state + "\" has not been drawn yet", gameObject);
    }
    const std::vector<int>* ids = Find(missing_, state);
    if (!ids && MissingEvents().contains(state)) ids = &MissingEvents()[state];
    auto clip = std::make_shared<AnimationClip>();
    clip->length = kMissingLength;
    for (size_t i = 0; ids && i < ids->size(); ++i) {
        clip->events.push_back(
            {kMissingLength * static_cast<float>(i + 1) / static_cast<float>(ids->size()), (*ids)[i]});
    }
    return clip;
}

void Animator::Enter(const std::string& state, float normalisedTime) {
    state_ = state;
    if (state.empty()) {
        player_.Stop();
        return;
    }
    Clip clip = ClipOf(state);
    const bool isMissing = !clip;
    if (isMissing) clip = MissingClip(state);
    owesEvents_ = isMissing && !clip->events.empty();
    const float length = clip->Length();
    player_.Start(std::move(clip), *gameObject, normalisedTime * length);
}

bool Animator::Fits(const AnimationTransition& transition) const {
    return (transition.from.empty() || transition.from == state_) &&
           std::all_of(transition.when.begin(), transition.when.end(),
                       [this](const auto& condition) { return GetFloat(condition.first) == condition.second; });
}

bool Animator::TakeTrigger(const std::string& trigger) {
    bool isKnown = false;
    for (const AnimationTransition& transition : transitions_) {
        if (transition.trigger != trigger) continue;
        isKnown = true;
        if (!Fits(transition)) continue;
        Enter(transition.to);
        return true;
    }
    if (!isKnown) Enter(trigger);
    return !isKnown;
}

void Animator::TakeRequests() {
    if (crossFade_) {
        const auto [state, time] = *std::exchange(crossFade_, std::nullopt);
        Enter(state, time);
    }
    // What waits for the events of an undrawn animation would wait for ever if another one cut it off.
    const bool mustWait = owesEvents_ && player_.IsPlaying();
    hasRequest_ = mustWait && !triggers_.empty();
    // Each state takes one trigger; the others wait for the next step.
    for (size_t i = 0; i < triggers_.size() && !mustWait; ++i) {
        const std::string trigger = triggers_[i];
        if (!TakeTrigger(trigger)) continue;
        std::erase(triggers_, trigger);
        break;
    }
    for (const AnimationTransition& transition : transitions_) {
        if (!transition.trigger.empty() || transition.to == state_ || !Fits(transition)) continue;
        Enter(transition.to);
        break;
    }
}

void Animator::OnEnable() {
    hasStepped_ = false;
    // A component that woke earlier may have started a state already.
    if (state_.empty() && !start_.empty()) Enter(start_);
    for (const Parameter& parameter : parameters_) {
        if (parameter.value != 0 && !crossFade_ && HoldsState(parameter.name)) crossFade_.emplace(parameter.name, 0.f);
    }
    TakeRequests();
}

void Animator::OnLateFrame() {
    hasStepped_ = true;
    isStepping_ = true;
    player_.Step((usesUnscaledTime ? Time::UnscaledDelta() : Time::Delta()) * speed,
                 [this](const AnimationEvent& event) { Fire(event); });
    isStepping_ = false;
    if (!IsActive()) return OnDisable();
    if (!player_.IsPlaying()) {
        const Clip ended = ClipOf(state_);
        if (ended && !ended->next.empty()) Enter(ended->next);
    }
    TakeRequests();
}

void Animator::OnDisable() {
    // An animation may end with its own object switched off; its last events are heard all the same.
    if (isStepping_) return;
    player_.Stop();
    state_.clear();
    triggers_.clear();
    crossFade_.reset();
    hasRequest_ = false;
}

void Animator::Fire(const AnimationEvent& event) {
    if (event.method.empty()) onEvent.Invoke(event.id);
    TellListeners(*gameObject, event);
}

}  // namespace Engine

REGISTER_COMPONENT(Engine::Animator)
