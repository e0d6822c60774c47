#pragma once

#include <functional>

#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "framework/ui/effects/Ramps.h"

// What all tweens share: a place on a curve that moves by the game's time, and the value that belongs to it. They start
// anew whenever their object becomes active; one that has finished keeps writing its last value.
class GUITween : public Engine::Component {
public:
    MEMBER_ENUM(PlayType, _Default, _PingPong, _Loop)

    Engine::Curve _AnimationCurve = StraightRamp();
    float _Duration = 1;  // seconds; 0 is over at once
    PlayType _playType = PlayType::_PingPong;
    bool _ReverceTrigger = false;  // true runs forward; a tween at its start turns forward by itself

protected:
    void OnEnable() override { Initialize(); }
    void OnFrame() override;
    virtual void OnEnd() {}
    // `k`: from 0 for the first value to 1 for the last.
    virtual void Write(float k) = 0;

    void Initialize();
    void Stop() { isStop = true; }
    bool IsPlaying() const { return _playType == PlayType::_Default && _AnimCurvepos < 1 && !isStop; }

    float _AnimCurvepos = 0;
    bool isStop = false;
};

class GUITweenAlpha : public GUITween {
public:
    float _From = 0, _To = 0;
    GUITweenAlpha() { _playType = PlayType::_Default; }
    RECORD(GUITweenAlpha, _From, _To, _AnimationCurve, _Duration, _playType, _ReverceTrigger)

protected:
    void OnFirstFrame() override { _Graphic = GetComponent<Engine::Graphic>(); }
    void Write(float k) override;

private:
    Engine::Ref<Engine::Graphic> _Graphic;
};

// Screens fade whole panels with it.
class GUITweenAlphaCanvasGroup : public GUITween {
public:
    float _From = 0, _To = 0;
    GUITweenAlphaCanvasGroup() { _playType = PlayType::_Default; }
    RECORD(GUITweenAlphaCanvasGroup, _From, _To, _AnimationCurve, _Duration, _playType, _ReverceTrigger)

    // From the present alpha to another. `endTween` is called once, when a tween that doesn't repeat has arrived; it
    // may restart the tween, but then without an `endTween` of its own.
    void Restart(float to, float duration, PlayType playType, std::function<void()> endTween);
    // Leaves the alpha where it is and forgets `endTween`.
    void Stop();
    using GUITween::Initialize;
    using GUITween::IsPlaying;

protected:
    void OnFirstFrame() override;
    void OnEnd() override;
    void Write(float k) override;

private:
    Engine::Ref<Engine::CanvasGroup> _canvasGroup;
    std::function<void()> endTween;
};

// The colour of an image or a text.
class GUITweenColor : public GUITween {
public:
    Engine::Color _From, _To;
    RECORD(GUITweenColor, _From, _To, _AnimationCurve, _Duration, _playType, _ReverceTrigger)

    void Restart(const Engine::Color& to, float duration, PlayType playType);
    using GUITween::Initialize;
    using GUITween::IsPlaying;
    using GUITween::Stop;

protected:
    void OnFirstFrame() override;
    void Write(float k) override;

private:
    Engine::Ref<Engine::Graphic> _RTSelf;
};

// The colour of all corners of a mesh.
class GUITweenMeshColor : public GUITween {
public:
    Engine::Color _From, _To;
    RECORD(GUITweenMeshColor, _From, _To, _AnimationCurve, _Duration, _playType, _ReverceTrigger)

protected:
    void Write(float k) override;
};

// The place relative to the anchors, or to the parent where there is no rectangle.
class GUITweenPosition : public GUITween {
public:
    Engine::Vector3 _From, _To;
    RECORD(GUITweenPosition, _From, _To, _AnimationCurve, _Duration, _playType, _ReverceTrigger)

protected:
    void Write(float k) override;
};

class GUITweenRotation : public GUITween {
public:
    Engine::Vector3 _From, _To;  // angles in the world, in degrees
    RECORD(GUITweenRotation, _From, _To, _AnimationCurve, _Duration, _playType, _ReverceTrigger)

protected:
    void Write(float k) override;
};

class GUITweenScale : public GUITween {
public:
    Engine::Vector3 _From{1, 1, 1}, _To{1, 1, 1};
    RECORD(GUITweenScale, _From, _To, _AnimationCurve, _Duration, _playType, _ReverceTrigger)

protected:
    void Write(float k) override;
};

namespace GUITweens {

// The size of a rectangle, relative to its anchors.
class GUITweenRectTransform : public GUITween {
public:
    Engine::Vector2 _fromSize{512, 512}, _ToSize{512, 512};
    RECORD(GUITweenRectTransform, _fromSize, _ToSize, _AnimationCurve, _Duration, _playType, _ReverceTrigger)

protected:
    void Write(float k) override;
};

}  // namespace GUITweens

// Moves its object to the place of another one, once for each TweenPlay.
class GUITweenTransform : public Engine::Component {
public:
    Engine::OptionalRef<Engine::SceneObject> _target;
    Engine::Curve _AnimationCurve = StraightRamp();
    float _Duration = 1;  // seconds; 0 jumps
    bool _play = false;
    RECORD(GUITweenTransform, _target, _AnimationCurve, _Duration, _play)

    // Takes the present places of both objects.
    void TweenLocalPosGet();
    void TweenPlay();

protected:
    void OnEnable() override { _AnimCurvepos = 0; }
    void OnFirstFrame() override { TweenLocalPosGet(); }
    void OnFrame() override;

private:
    Engine::Vector3 _selfPos, _targetPos;
    float _AnimCurvepos = 0;
};
