#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Image.h"
#include "framework/core/scene/Attribute.h"

namespace IVKT::Transition {

// The application's transition: a full-screen picture that turns black in a quarter of a second when a scene ends, and
// clear again when the next one starts. It runs on real time, whatever the game's time scale.
class Fade : public Engine::Component, public ZLKIT::Scene::ITransition {
public:
    static constexpr float TIME = 0.25f;

    Engine::Ref<Engine::Canvas> canvas;
    Engine::Ref<Engine::Image> imgFill;  // on an object of its own, which sleeps while it is transparent
    RECORD(Fade, canvas, imgFill)

    bool IsDone() const override { return isDone; }
    Engine::SceneObject* TransitionObject() const override { return gameObject; }
    void SetStable(bool isStable) override { isStable_ = isStable; }
    bool IsStable() const override { return isStable_; }
    void Play(bool forward) override;

    // Fades from one colour to another; at once when `time` is not positive.
    void Run(const Engine::Color& src, const Engine::Color& dst, float time);
    void SetColor(const Engine::Color& clr);
    Engine::Color GetColor() const { return imgFill->GetColor(); }
    float GetAlpha() const { return GetColor().a; }
    void Pause() { pause = true; }
    void Play() { pause = false; }

    // Called at the end of every fade until removed.
    int AddDoneEvent(std::function<void()> callback);
    void RemoveDoneEvent(int id);
    void RemoveAllDoneEvent() { onDone.clear(); }

protected:
    void OnCreate() override { clrOrignal = imgFill->GetColor(); }
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void Finish();

    Engine::Color clrOrignal{0, 0, 0, 0};
    Engine::Color clrStart{0, 0, 0, 0};
    Engine::Color clrDest{0, 0, 0, 0};
    Engine::Color clrDelta{0, 0, 0, 0};  // per second
    float timer = 0;
    float fadeTime = 0;
    bool pause = false;
    bool isDone = false;
    bool isStable_ = false;
    int lastEventId_ = 0;
    std::vector<std::pair<int, std::function<void()>>> onDone;
};

}  // namespace IVKT::Transition
