#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimationListener.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Event.h"
#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace Engine {

// A change of state that needs more than a trigger of the state's own name.
struct AnimationTransition {
    std::string from;  // empty: from any state
    std::string to;
    std::string trigger;                              // empty: as soon as `when` holds
    std::vector<std::pair<std::string, float>> when;  // parameters and the values that they must have; true is 1
    RECORD(AnimationTransition, from, to, trigger, when)
};

// Plays the animations of an object and of what lies below it. One state plays at a time; code starts states through
// parameters, as artists name them:
//
//   anim->SetTrigger("entry");    plays the state "entry", or what a transition names for that trigger
//   anim->SetBool("aura", true);  plays the state "aura" until the parameter is false again
//
// Parameters and CrossFade take effect in the animator's own step, after all OnFrame hooks and routines; Play at once.
// A trigger waits until a transition can take it. While a state plays, its events go to `onEvent` and to the
// AnimationListeners on the same object.
//
// Code waits for events, so every animation ends, drawn or not: a trigger that the template does not know plays an
// empty state of its name. It fires the events that `missing` or SetMissingEvents give for it, and no other trigger
// cuts it short. Without a word on them, "entry" fires event 2 and "out" event 0.
class Animator : public Component {
public:
    static constexpr float kMissingLength = 0.2f;

    Event<int> onEvent;
    float speed = 1;
    bool usesUnscaledTime = false;  // goes on while the game's time stands still

    void SetTrigger(std::string_view name);
    void ResetTrigger(std::string_view name);
    void SetBool(std::string_view name, bool value) { SetParameter(name, value ? 1.f : 0.f); }
    bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }
    void SetInteger(std::string_view name, int value) { SetParameter(name, static_cast<float>(value)); }
    int GetInteger(std::string_view name) const { return static_cast<int>(GetFloat(name)); }
    void SetFloat(std::string_view name, float value) { SetParameter(name, value); }
    float GetFloat(std::string_view name) const;

    // Starts a state by its name, `normalisedTime` (0..1) of its length after its start.
    void Play(std::string_view state, float normalisedTime = 0);
    // The same in the next step.
    void CrossFade(std::string_view state, float normalisedTime = 0);

    // Empty before the first state. States are known by their own name and by "Base Layer." before it.
    const std::string& CurrentState() const { return state_; }
    bool IsInState(std::string_view state) const;
    // 1 is the state's end; a looping state counts on. 1 while there is no state.
    float NormalisedTime() const;
    float CurrentLength() const;  // seconds
    // Something has been asked for since the last step that may change the state.
    bool IsInTransition() const { return hasRequest_; }
    // Whether the template gives it any animation.
    bool HasStates() const { return !states_.empty(); }
    bool HasState(std::string_view state) const { return ClipOf(state) != nullptr; }

    // What an animation fires that templates don't define, for every animator without a word of its own on it.
    static void SetMissingEvents(const std::string& trigger, std::vector<int> ids);

protected:
    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;

    std::string start_;  // the state that plays whenever the object becomes active
    std::vector<std::pair<std::string, std::shared_ptr<const AnimationClip>>> states_;
    std::vector<AnimationTransition> transitions_;
    std::vector<std::pair<std::string, std::vector<int>>> missing_;

public:
    RECORD(Animator, speed, usesUnscaledTime, start_, states_, transitions_, missing_)

private:
    struct Parameter {
        std::string name;
        float value;
    };

    using Clip = std::shared_ptr<const AnimationClip>;

    void SetParameter(std::string_view name, float value);
    // Without a word in the transitions, a parameter that isn't 0 holds the state of its name.
    bool HoldsState(std::string_view parameter) const;
    void TakeRequests();
    bool TakeTrigger(const std::string& trigger);
    bool Fits(const AnimationTransition& transition) const;
    void Enter(const std::string& state, float normalisedTime = 0);
    Clip ClipOf(std::string_view state) const;
    Clip MissingClip(const std::string& state) const;
    void Fire(const AnimationEvent& event);

    std::string state_;
    std::optional<std::pair<std::string, float>> crossFade_;  // to which state, and where in it
    std::vector<std::string> triggers_;                       // set and not taken yet
    std::vector<Parameter> parameters_;
    bool hasRequest_ = false;
    bool hasStepped_ = false;  // since it became active
    bool isStepping_ = false;
    bool owesEvents_ = false;  // an undrawn state is playing, which others may count on
    ClipPlayer player_;
};

}  // namespace Engine
