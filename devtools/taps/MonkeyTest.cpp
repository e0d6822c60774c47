#include "devtools/taps/MonkeyTest.h"

#include <random>

#include "engine/frame/Screen.h"
#include "engine/frame/Time.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/HitTest.h"

namespace ZLKIT::GUI {

void MonkeyTest::Setup(bool isPlay, float span) {
    if (!Instance()) return;
    Instance()->isPlay = isPlay;
    Instance()->span = span;
}

void MonkeyTest::OnFirstFrame() { timer = Engine::Time::UnscaledNow(); }

void MonkeyTest::OnFrame() {
    const double now = Engine::Time::UnscaledNow();
    if (!isPlay || now - timer < span) return;
    // Not the battle's own source, whose draws must be the same for all players.
    static std::mt19937 chance{std::random_device{}()};
    const auto below = [](int end) { return std::uniform_int_distribution(0, end - 1)(chance); };
    const int x = below(Engine::Screen::Width()), y = below(Engine::Screen::Height());
    timer = now;
    Play(x, y);
}

void MonkeyTest::Play(int x, int y) {
    using Engine::EventSystem;
    Engine::PointerEvent event;
    event.position = event.pressPosition = {static_cast<float>(x), static_cast<float>(y)};
    event.isClickPossible = true;
    if (const Engine::GraphicHit hit = Engine::HitTest(event.position); hit.graphic) {
        event.camera = hit.camera;
        event.hit = hit.graphic->gameObject;
        event.pressed = EventSystem::Send(event.hit.Get(), event, &Engine::PointerDownHandler::OnPointerDown);
        EventSystem::Send(event.hit.Get(), event, &Engine::PointerClickHandler::OnPointerClick);
        EventSystem::Send(event.hit.Get(), event, &Engine::PointerUpHandler::OnPointerUp);
    }
    if (Instance()) Instance()->onClick.Invoke(x, y);
}

}  // namespace ZLKIT::GUI
