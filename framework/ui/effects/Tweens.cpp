/*
 * Advances a position between 0 and 1 by the game's time and turns it, through a curve, into a
 * value between two ends. The shared frame step settles turning, ending and wrapping, then hands
 * the curve's result to the Write of the tween at hand. A restart takes the present value as its
 * start, so an interrupted fade goes on without a jump. GUITweenTransform keeps a position of its
 * own and moves between two places taken beforehand.
 */
#include "framework/ui/effects/Tweens.h"

#include <algorithm>

#include "engine/draw/MeshRenderer.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using Engine::Lerp;

namespace {

// Without a positive duration one step covers the whole way, which also avoids dividing by zero. A
// frame of 0.02 s in a tween of 0.5 s gives 0.04.
float StepOf(float duration) { return duration > 0 ? Engine::Time::Delta() / duration : 1; }

}  // namespace

// Leaves the direction alone. If it is still backward, the first frame is held at 0 and turns it,
// and movement begins one frame later.
void GUITween::Initialize() {
    isStop = false;
    _AnimCurvepos = 0;
}

void GUITween::OnFrame() {
    if (isStop) return;
    const float step = StepOf(_Duration);
    _AnimCurvepos = std::clamp(_AnimCurvepos + (_ReverceTrigger ? step : -step), 0.f, 1.f);
    if (_AnimCurvepos <= 0) _ReverceTrigger = true;
    // Runs before Write, and again in each frame that a finished tween stays at 1.
    if (_AnimCurvepos >= 1 && _playType == PlayType::_Default) OnEnd();
    // Tested anew because OnEnd may have restarted the tween and put its position back to 0.
    if (_AnimCurvepos >= 1) {
        if (_playType == PlayType::_PingPong) _ReverceTrigger = false;
        // The 1 becomes 0.001 before it is written, so a loop goes from just under its end
        // straight to its start.
        if (_playType == PlayType::_Loop) _AnimCurvepos -= 0.999f;
    }
    Write(_AnimationCurve(_AnimCurvepos));
}

void GUITweenAlpha::Write(float k) {
    if (_Graphic) _Graphic->SetAlpha(Lerp(_From, _To, k));
}

void GUITweenAlphaCanvasGroup::OnFirstFrame() { _canvasGroup = GetComponent<Engine::CanvasGroup>(); }

void GUITweenAlphaCanvasGroup::Restart(float to, float duration, PlayType playType, std::function<void()> endTween) {
    if (_canvasGroup) _From = _canvasGroup->alpha;
    _To = to;
    _Duration = duration;
    _playType = playType;
    this->endTween = std::move(endTween);
    Initialize();
}

void GUITweenAlphaCanvasGroup::Stop() {
    GUITween::Stop();
    endTween = nullptr;
}

void GUITweenAlphaCanvasGroup::OnEnd() {
    if (!endTween) return;
    const auto ended = std::move(endTween);  // stays alive while it runs, whatever it does to this tween
    ended();
    // Keeps later frames at position 1 from calling again; a function that was moved from isn't
    // sure to be empty.
    endTween = nullptr;
}

void GUITweenAlphaCanvasGroup::Write(float k) {
    if (_canvasGroup) _canvasGroup->alpha = Lerp(_From, _To, k);
}

void GUITweenColor::OnFirstFrame() {
    _RTSelf = GetComponent<Engine::Image>();
    if (!_RTSelf) _RTSelf = GetComponent<Engine::RawImage>();
    if (!_RTSelf) _RTSelf = GetComponent<Engine::Text>();
}

void GUITweenColor::Restart(const Engine::Color& to, float duration, PlayType playType) {
    if (_RTSelf) _From = _RTSelf->GetColor();
    _To = to;
    _Duration = duration;
    _playType = playType;
    Initialize();
}

void GUITweenColor::Write(float k) {
    if (_RTSelf) _RTSelf->SetColor(Lerp(_From, _To, k));
}

void GUITweenMeshColor::Write(float k) {
    auto* renderer = GetComponent<Engine::MeshRenderer>();
    if (!renderer) return;
    const Engine::Color32 color = Lerp(_From, _To, k);
    for (Engine::Vertex& vertex : renderer->EditMesh().Vertices()) vertex.color = color;
}

void GUITweenPosition::Write(float k) {
    const Engine::Vector3 place = Lerp(_From, _To, k);
    if (transform->IsRect())
        transform->SetAnchoredPosition(place);
    else
        transform->SetLocalPosition(place);
}

// The angles are blended, not the rotations: from 0 to 360 degrees makes a full turn, with 180
// halfway.
void GUITweenRotation::Write(float k) { transform->SetRotation(Engine::Quaternion::FromDegrees(Lerp(_From, _To, k))); }

void GUITweenScale::Write(float k) { transform->SetLocalScale(Lerp(_From, _To, k)); }

void GUITweens::GUITweenRectTransform::Write(float k) {
    if (transform->IsRect()) transform->SetSizeDelta(Lerp(_fromSize, _ToSize, k));
}

void GUITweenTransform::TweenLocalPosGet() {
    if (!_target) return;
    _targetPos = _target->transform->Position();
    _selfPos = transform->Position();
}

void GUITweenTransform::TweenPlay() {
    TweenLocalPosGet();
    _play = true;
}

void GUITweenTransform::OnFrame() {
    if (!_play) {
        _AnimCurvepos = 0;
        return;
    }
    _AnimCurvepos = std::clamp(_AnimCurvepos + StepOf(_Duration), 0.f, 1.f);
    transform->SetPosition(Lerp(_selfPos, _targetPos, _AnimationCurve(_AnimCurvepos)));
    // From here on the object can be moved by others, as no further place is written.
    if (_AnimCurvepos >= 1) _play = false;
}

REGISTER_COMPONENT(GUITweenAlpha)
REGISTER_COMPONENT(GUITweenAlphaCanvasGroup)
REGISTER_COMPONENT(GUITweenColor)
REGISTER_COMPONENT(GUITweenMeshColor)
REGISTER_COMPONENT(GUITweenPosition)
REGISTER_COMPONENT(GUITweenRotation)
REGISTER_COMPONENT(GUITweenScale)
REGISTER_COMPONENT(GUITweens::GUITweenRectTransform)
REGISTER_COMPONENT(GUITweenTransform)
