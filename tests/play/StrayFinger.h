#pragma once

#include <random>
#include <utility>

#include "engine/frame/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/SceneObject.h"

// A child's finger on the screen, beside the one that plays: at any moment it taps somewhere, drags something about,
// rests, or finds the back key. It goes with the client.
class StrayFinger : public Engine::Component {
public:
    static void Come(int seed) {
        Leave();
        Engine::SceneObject::Create(kName)->AddComponent<StrayFinger>()->dice_.seed(static_cast<unsigned>(seed));
    }
    static void Leave() {
        if (Engine::SceneObject* const here = Engine::SceneObject::Find(kName)) Engine::SceneObject::Destroy(here);
    }

protected:
    void OnFrame() override {
        using Engine::Input;
        if (isDown_) {
            if (OneIn(frames_)) {
                LetGo();
            } else if (isDragging_) {
                place_ = place_ + (goal_ - place_) * 0.3f;
                Input::Move(place_, kFinger);
            }
        } else if (OneIn(8)) {
            place_ = AnyPlace();
            goal_ = AnyPlace();
            isDragging_ = OneIn(3);
            frames_ = OneIn(8) ? 60 : 6;
            isDown_ = true;
            Input::Press(place_, kFinger);
        } else if (OneIn(150)) {
            Input::ReleaseBack();
        }
    }
    void OnDisable() override { LetGo(); }

private:
    static constexpr const char* kName = "StrayFinger";
    static constexpr int kFinger = 1;  // tests play with 0

    bool OneIn(unsigned count) { return dice_() % count == 0; }
    void LetGo() {
        if (std::exchange(isDown_, false)) Engine::Input::Release(place_, kFinger);
    }
    Engine::Vector2 AnyPlace() {
        using Engine::Screen;
        return {static_cast<float>(dice_() % Screen::Width()), static_cast<float>(dice_() % Screen::Height())};
    }

    std::mt19937 dice_;
    Engine::Vector2 place_, goal_;
    unsigned frames_ = 0;  // about how long it stays down
    bool isDown_ = false, isDragging_ = false;
};
