/*
 * Blends a full-screen image from one colour to another in unscaled time. Run stores the start and
 * the change per second, OnFrame works out the present colour from the time passed, and Finish
 * sets the exact end colour and tells the listeners.
 */
#include "framework/ui/transition/Fade.h"

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace IVKT::Transition {

namespace {

const Engine::Color kBlack{0, 0, 0, 1};
constexpr float kInvisible = 0.01f;

}  // namespace

void Fade::OnFirstFrame() { canvas->camera = ZLKIT::GUI::Manager::CameraUI(); }

void Fade::Play(bool forward) {
    if (forward) {
        Run(clrOrignal, kBlack, TIME);
    } else {
        Run(kBlack, clrOrignal, TIME);
    }
}

void Fade::Run(const Engine::Color& src, const Engine::Color& dst, float time) {
    pause = false;
    clrDest = dst;
    // Avoids dividing by zero below; the listeners are then called before Run returns.
    if (time <= 0) return Finish();
    clrStart = src;
    // From alpha 0 to 1 in 0.25 seconds makes 4 per second, so 0.4 after a tenth of a second.
    clrDelta = (dst - src) * (1 / time);
    fadeTime = time;
    timer = 0;
    isDone = false;
}

void Fade::OnFrame() {
    if (isDone || pause) return;
    timer += Engine::Time::UnscaledDelta();
    if (timer >= fadeTime) return Finish();
    SetColor(clrStart + clrDelta * timer);
}

void Fade::Finish() {
    SetColor(clrDest);
    isDone = true;
    // Goes through a copy, since a callback may add or remove listeners. With isDone set
    // beforehand, a callback may also start the next fade.
    for (const auto& [id, callback] : std::vector(onDone)) callback();
}

void Fade::SetColor(const Engine::Color& clr) {
    const bool isVisible = clr.a > kInvisible;
    imgFill->SetColor(clr);
    imgFill->gameObject->SetActive(isVisible);
    imgFill->SetEnabled(isVisible);
}

int Fade::AddDoneEvent(std::function<void()> callback) {
    onDone.emplace_back(++lastEventId_, std::move(callback));
    return lastEventId_;
}

void Fade::RemoveDoneEvent(int id) {
    std::erase_if(onDone, [id](const auto& known) { return known.first == id; });
}

}  // namespace IVKT::Transition

REGISTER_COMPONENT(IVKT::Transition::Fade)
