#include <iostream>
#include <random>

#include "engine/base/Log.h"
#include "engine/frame/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "tests/play/Road.h"
#ifdef ZLKIT_DEBUG_LOG
#include "devtools/taps/MonkeyTest.h"
#endif

using Engine::EventSystem;

// Somebody taps without any plan.
class AnyTapTest : public Road {
protected:
    using Dice = std::mt19937;

    AnyTapTest() : Road(Tutorial::IsOver) {}

    // From home on, until something breaks. `tap` says what it did. TAPS and SEED go other ways than the usual one, and
    // TELL lists every tap.
    void TapAlong(int usualTaps, double pause, const std::function<std::string(Dice& dice)>& tap) {
        const auto wish = [](const char* name, int usual) {
            const char* const value = std::getenv(name);
            return value ? std::atoi(value) : usual;
        };
        Dice dice(static_cast<unsigned>(wish("SEED", 1)));
        ArriveAtHome();
        std::string faults;
        Engine::Log::SetListener([&faults](Engine::Log::Level level, std::string_view text) {
            if (level >= Engine::Log::Level::Error) faults += std::string(text) + "\n";
        });
        for (int i = 0, taps = wish("TAPS", usualTaps); i < taps && faults.empty(); ++i) {
            const std::string scene = SceneName(), told = scene + ": " + tap(dice);
            Until([] { return false; }, pause);
            if (std::getenv("TELL")) std::cout << i << " " << told << std::endl;
            if (!faults.empty()) faults = "tap " + std::to_string(i) + ", " + told + "\n" + faults;
        }
        Engine::Log::SetListener({});
        EXPECT_EQ(faults, "");
    }

    // The buttons that a finger can reach now.
    static std::vector<const Engine::SceneObject*> Reachable() {
        std::vector<const Engine::SceneObject*> reachable;
        for (const Engine::Transform* root : Engine::SceneObject::Roots()) {
            for (auto* button : root->gameObject->GetComponentsInChildren<Engine::Selectable>()) {
                if (!button->IsInteractable()) continue;
                const Engine::SceneObject* const hit = EventSystem::ObjectAt(EventSystem::ScreenPoint(*button->gameObject));
                if (hit && hit->transform->IsChildOf(button->transform)) reachable.push_back(button->gameObject);
            }
        }
        return reachable;
    }
    static void Tap(Engine::Vector2 point) {
        Engine::Input::Press(point);
        PlayScript::StepFrame();
        Engine::Input::Release(point);
    }
};

TEST_F(AnyTapTest, NothingBreaks) {
    TapAlong(500, 0.6, [](Dice& dice) -> std::string {
        const auto buttons = Reachable();
        if (dice() % 12 == 0 || buttons.empty()) {
            Engine::Input::ReleaseBack();
            return "back";
        }
        const Engine::SceneObject& button = *buttons[dice() % buttons.size()];
        const std::string name = button.name;
        Tap(EventSystem::ScreenPoint(button));
        return name;
    });
}

#ifdef ZLKIT_DEBUG_LOG
// The developers' own random taps: anywhere, several in a second, and faster than any finger.
TEST_F(AnyTapTest, NothingBreaksWhereverTapsGo) {
    TapAlong(2000, 0.1, [](Dice& dice) {
        const int x = static_cast<int>(dice() % Engine::Screen::Width()), y = static_cast<int>(dice() % Engine::Screen::Height());
        ZLKIT::GUI::MonkeyTest::Play(x, y);
        return std::to_string(x) + ", " + std::to_string(y);
    });
}
#endif
