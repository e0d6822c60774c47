#pragma once

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <vector>

#include "assets/bundles/Manager.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/frame/Runtime.h"
#include "framework/net/time/Manager.h"

// A device of its own for each test: no settings, no secrets, a content folder that the test fills, and a clock that no
// server has set yet. What the log says is kept.
class Sandbox : public testing::Test {
protected:
    Sandbox() {
        static int count = 0;
        const std::string name = "data-test-" + std::to_string(getpid()) + "-" + std::to_string(++count);
        folder = std::filesystem::temp_directory_path() / name;
        Engine::Files::SetRoot(folder);
        Engine::Files::SetContentFolder(folder / "content");
        Restart();
        Engine::Log::SetListener([this](Engine::Log::Level, std::string_view text) { lines.emplace_back(text); });
        clock->AddComponent<ZLKIT::Common::Time::Manager>();
    }
    ~Sandbox() override {
        Engine::SceneObject::Destroy(clock);
        Step();
        ZLKIT::Ab::Manager::Index().Clear();
        Engine::Log::SetListener({});
        Engine::Files::SetRoot({});
        Engine::Files::SetContentFolder({});
        Restart();
        std::filesystem::remove_all(folder);
    }

    // What wasn't written to disk is lost.
    static void Restart() {
        Engine::Settings::Reload();
        Engine::SecretStore::Reload();
    }
    // A bundle that lies in the content folder.
    static ZLKIT::Ab::DataPtr AddBundle(const std::string& name, const std::string& file) {
        auto data = std::make_shared<ZLKIT::Ab::Data>();
        data->path = "assets/";
        data->name = name;
        data->isStreamingAssets = true;
        data->state = ZLKIT::Ab::Data::State::Exists;
        Engine::Files::WriteWhole(data->StorageFullPath(), file);
        ZLKIT::Ab::Manager::Index().dataDic[name] = data;
        return data;
    }
    static void Step(int frames = 1) {
        for (int i = 0; i < frames; ++i) Engine::Runtime::Instance().Step(1 / 30.f);
    }

    Engine::SceneObject* const clock = Engine::SceneObject::Create("clock");
    std::filesystem::path folder;
    std::vector<std::string> lines;
};
