#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/animation/Clip.h"
#include "engine/object/Component.h"

namespace Engine {

// Plays one clip on a scene object: writes the values of its tweens and reports its events. Stepping allocates nothing.
class ClipPlayer {
public:
    // `time` in seconds. Events before it are passed over, those at it come with the next step.
    void Start(std::shared_ptr<const AnimationClip> clip, SceneObject& root, float time = 0);
    void Stop() { clip_ = nullptr; }
    // Moves on, writes the values, then hands over the events that lie between. The handler may start another clip.
    template <class Handler>
    void Step(float seconds, const Handler& fire) {
        if (!clip_) return;
        time_ += seconds;
        arrivedAt_ = time_;
        Apply();
        const auto playing = clip_;  // keeps the event alive
        while (const AnimationEvent* event = NextEvent()) fire(*event);
    }

    // False once it has come to its end.
    bool IsPlaying() const { return clip_ && (clip_->loops || time_ < length_); }
    float Time() const { return time_; }  // counts on when the clip loops
    float Length() const { return length_; }

private:
    enum class Property : uint8_t;

    // A tween with its target found and the values it goes between.
    struct Track {
        const AnimationTween* tween;
        Property property;
        Ref<SceneObject> target;
        Ref<Component> component;        // what holds the value, when it isn't the object's own
        const TypeInfo* type = nullptr;  // of a component's field
        void* field = nullptr;
        size_t parts = 1;
        std::array<float, 4> from{}, to{};
        bool knowsFrom = false;
        bool isDone = false;
    };

    void Apply();
    const AnimationEvent* NextEvent();
    void Bind(const AnimationTween& tween, SceneObject& root);
    static bool BindField(Track& track);
    static void Read(const Track& track, std::array<float, 4>& value);
    static void Write(const Track& track, const std::array<float, 4>& value);

    std::shared_ptr<const AnimationClip> clip_;
    std::vector<Track> tracks_;
    float length_ = 0;
    float time_ = 0;
    // Events are handed over in the order of their times, those of one time as they are listed.
    float arrivedAt_ = -1;  // up to where; behind the start until the first step
    float roundStart_ = 0;  // when the present round of a looping clip began
    float lastEventTime_ = 0;
    ptrdiff_t lastEvent_ = -1;
};

}  // namespace Engine
