#include <iostream>
#include <random>

#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "tests/play/Road.h"

using Engine::EventSystem;

// Somebody taps whatever can be tapped, without any plan.
class AnyTapTest : public Road {
protected:
    AnyTapTest() : Road(Tutorial::IsOver) {}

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

// TAPS and SEED go other ways than the usual one, and TELL lists every tap.
TEST_F(AnyTapTest, NothingBreaks) {
    const auto wish = [](const char* name, int usual) {
        const char* const value = std::getenv(name);
        return value ? std::atoi(value) : usual;
    };
    std::mt19937 dice(static_cast<unsigned>(wish("SEED", 1)));
    ArriveAtHome();
    std::string faults;
    Engine::Log::SetListener([&faults](Engine::Log::Level level, std::string_view text) {
        if (level >= Engine::Log::Level::Error) faults += std::string(text) + "\n";
    });
    for (int i = 0, taps = wish("TAPS", 500); i < taps && faults.empty(); ++i) {
        const auto buttons = Reachable();
        std::string tap = SceneName() + ": ";
        if (dice() % 12 == 0 || buttons.empty()) {
            Engine::Input::ReleaseBack();
            tap += "back";
        } else {
            const Engine::SceneObject& button = *buttons[dice() % buttons.size()];
            tap += button.name;
            Tap(EventSystem::ScreenPoint(button));
        }
        Until([] { return false; }, 0.6);
        if (std::getenv("TELL")) std::cout << i << " " << tap << std::endl;
        if (!faults.empty()) faults = "tap " + std::to_string(i) + ", " + tap + "\n" + faults;
    }
    Engine::Log::SetListener({});
    EXPECT_EQ(faults, "");
}
