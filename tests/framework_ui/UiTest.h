/*
 * Gives the UI tests a fresh canvas, a runtime that moves only when told to, and touch input in
 * canvas positions. A test makes widgets with Make, drives them with Press, Release, Drag, Step
 * and Wait, and any error logged meanwhile fails it at the end.
 */
#pragma once

#include <gmock/gmock.h>

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

// An empty canvas, on which tests put widgets by their templates' text and use them as a finger would.
class UiTest : public testing::Test {
protected:
    static constexpr float kFrame = 1 / 30.f;

    UiTest() {
        Engine::Files::SetContentFolder(SOURCE_DIR "/content");
        canvas = Engine::SceneObject::Create("canvas")->AddComponent<Engine::Canvas>();
        ZLKIT::GUI::Manager::Terminate();
        ZLKIT::GUI::Manager::Initialize(canvas->transform, nullptr);
        // Errors are collected, not thrown. A test that provokes one has to empty the list itself.
        Engine::Log::SetListener([this](Engine::Log::Level level, std::string_view text) {
            if (level >= Engine::Log::Level::Error) faults.emplace_back(text);
        });
        Step();
    }
    ~UiTest() override {
        Engine::Input::Reset();
        // Shutting down comes before the listener is removed, so errors from the teardown count
        // too. The listener holds this object and must not outlive it.
        Engine::Runtime::Instance().Shutdown();
        Engine::Log::SetListener(nullptr);
        EXPECT_THAT(faults, testing::IsEmpty());
    }

    Engine::SceneObject* Make(std::string_view json) {
        return Engine::Template::Parse(json, "test")->Instantiate(canvas->transform);
    }
    template <class T>
    T* Make(std::string_view json) {
        return Make(json)->GetComponent<T>();
    }

    void Step(float seconds = kFrame) { Engine::Runtime::Instance().Step(seconds); }
    void Wait(float seconds) {
        // Half a frame of tolerance keeps rounding from adding a step: 0.1 seconds are exactly 3
        // frames.
        for (float time = 0; time < seconds - kFrame / 2; time += kFrame) Step();
    }
    static Engine::Vector2 PointOf(const Engine::Component& widget) {
        return Engine::EventSystem::ScreenPoint(*widget.gameObject);
    }
    void Press(Engine::Vector2 point) {
        Engine::Input::Press(point);
        Step();
    }
    void Release(Engine::Vector2 point) {
        Engine::Input::Release(point);
        Step();
    }
    void Drag(Engine::Vector2 from, Engine::Vector2 to) {
        Press(from);
        // Four moves, each in its own frame, as a finger would make them.
        for (int i = 1; i <= 4; ++i) {
            Engine::Input::Move(from + (to - from) * (i / 4.f));
            Step();
        }
        Release(to);
    }

    Engine::Canvas* canvas;
    std::vector<std::string> faults;
};
