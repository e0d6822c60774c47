#pragma once

#include <gmock/gmock.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <string>
#include <thread>
#include <vector>

#include "assets/sound/SoundResource.h"
#include "data/context/Context.h"
#include "data/context/ScreenServices.h"
#include "devtools/gallery/PackedBundles.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/Browser.h"
#include "framework/net/connect/ConnectServices.h"
#include "framework/net/http/Manager.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/WidgetServices.h"
#include "scenes/common/CommonServices.h"

// A device of its own with the scene manager and an empty screen on it, above which tests open scenes and use them as a
// finger would.
class SceneTest : public testing::Test {
protected:
    using Scenes = ZLKIT::Scene::Manager;

    SceneTest() {
        folder = std::filesystem::temp_directory_path() / ("scene-test-" + std::to_string(getpid()));
        Engine::Files::SetRoot(folder);
        Engine::Files::SetContentFolder(SOURCE_DIR "/content");
        InstallPackedBundles();
        Engine::Settings::Reload();
        Engine::SecretStore::Reload();
        Engine::Log::SetListener([this](Engine::Log::Level level, std::string_view text) {
            if (level >= Engine::Log::Level::Error) faults.emplace_back(text);
        });
        IVKT::Common::Browser::SetOpener([this](const std::string& address) {
            opened.push_back(address);
            return true;
        });
        ZLKIT::Text::Manager::Initialize("cus");
        ZLKIT::Text::Manager::SetJson(*Engine::Resources::LoadText("ab"));
        Engine::Template::Parse(R"({
            "name": "client",
            "children": [
                { "name": "camera", "tag": "MainCamera", "position": [0, 0, -100],
                  "components": { "Camera": { "isOrthographic": true, "orthographicSize": 568, "isClearing": true } } },
                { "name": "ui", "components": { "ZLKIT.GUI.Initializer": { "cam": "/camera" } } },
                { "name": "services", "components": { "ZLKIT.Common.Time.Manager": {}, "ZLKIT.Http.Manager": {} } },
                { "name": "scenes", "components": { "ZLKIT.Scene.Manager": {}, "ZLKIT.Scene.BackKey": {} } }
            ]
        })",
                                "test")
            ->Instantiate();
        ZLKIT::Scene::SceneClass::Add(
            {"Ivra.Scenes.Empty.Scene", [] { return std::make_shared<ZLKIT::Scene::Base>(); }});
        ZLKIT::Scene::SceneClass::Add(
            {"Ivra.Scenes.Boot.Scene", [] { return std::make_shared<ZLKIT::Scene::Base>(); }});
        Scenes::Initialize("Ivra.Scenes", nullptr);
        Ivra::Scenes::Common::Start();
        Scenes::BootScene("Empty");
        Wait(0.2f);
    }
    ~SceneTest() override {
        Engine::Input::Reset();
        Engine::Runtime::Instance().Shutdown();
        Step();
        IVKT::Common::ConnectServices::current = {};
        Ivra::Scenes::Common::CommonServices::current = {};
        Ivra::Util::ScreenServices::current = {};
        IVKT::Scene::UI::WidgetServices::playSound = [](const auto&) {};
        IVKT::Common::Browser::SetOpener({});
        ZLKIT::Text::Manager::Terminate();
        Engine::Log::SetListener({});
        Engine::Files::SetRoot({});
        Engine::Settings::Reload();
        Engine::SecretStore::Reload();
        std::filesystem::remove_all(folder);
        EXPECT_THAT(faults, testing::IsEmpty());
    }

    static void Step() {
        Engine::Resources::FinishLoading();
        Engine::Runtime::Instance().Step(1 / 30.f);
        IVKT::Sound::SoundResource::Update();  // screens wait for their sounds, which stay silent here
    }
    static void Wait(float seconds) {
        for (float time = 0; time < seconds; time += 1 / 30.f) Step();
    }
    // For what comes over a real connection: real time passes, too. False when it takes too long.
    template <class Condition>
    static bool StepUntil(const Condition& condition) {
        for (int i = 0; i < 600 && !condition(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(3));
            Step();
        }
        return condition();
    }
    // Opens an overlay and waits until it can be used.
    static void Open(const std::string& id, Engine::Value argument) {
        Scenes::AddScene(id, std::move(argument));
        Wait(0.5f);
    }
    static std::string Current() { return Scenes::CurrentScene()->sceneId.name; }

    static void TapAt(Engine::Vector2 point) {
        Engine::Input::Press(point);
        Step();
        Engine::Input::Release(point);
        Wait(0.8f);  // a tap at the same place that comes sooner may count as part of this one
    }
    static void Tap(const Engine::SceneObject& object) { TapAt(Engine::EventSystem::ScreenPoint(object)); }
    static void Tap(const std::string& name) {
        const Engine::SceneObject* object = Engine::SceneObject::Find(name);
        ASSERT_TRUE(object) << name;
        Tap(*object);
    }
    // The newest button with this text of the table.
    static IVKT::Scene::UI::ButtonCommon* Button(const std::string& key) {
        const std::string label = ZLKIT::Text::Manager::GetText(key);
        IVKT::Scene::UI::ButtonCommon* last = nullptr;
        for (const Engine::Transform* root : Engine::SceneObject::Roots()) {
            for (auto* button : root->gameObject->GetComponentsInChildren<IVKT::Scene::UI::ButtonCommon>()) {
                if (button->txt->GetText() == label) last = button;
            }
        }
        return last;
    }
    static void TapButton(const std::string& key) {
        ASSERT_TRUE(Button(key)) << key;
        Tap(*Button(key)->gameObject);
    }
    // Shows how it looks, when somebody wants to know: PICTURES=folder.
    static void Show(const std::string& name) {
        if (const char* pictures = std::getenv("PICTURES")) {
            Engine::Screen::SavePicture(std::filesystem::path(pictures) / (name + ".png"));
        }
    }
    static void PressBack() {
        ZLKIT::Scene::BackKey::Entry();
        Wait(0.6f);
    }

    std::filesystem::path folder;
    std::vector<std::string> faults;
    std::vector<std::string> opened;  // in the browser
};
