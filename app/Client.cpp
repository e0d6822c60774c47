#include "app/Client.h"

#include "assets/requests/AssetManager.h"
#include "assets/sound/SoundManager.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/frame/Runtime.h"
#include "scenes/startup/Start.h"

std::filesystem::path Client::DefaultContent() { return DEFAULT_CONTENT; }

bool Client::Start(const std::filesystem::path& content) {
    Engine::Files::SetContentFolder(content);
    const auto start = Engine::Resources::LoadTemplate("start");
    if (!start) return false;
    Ivra::Scenes::Start();
    start->Instantiate();
    IVKT::Asset::AssetManager::Initialize();
    IVKT::Sound::SoundManager::Initialize();
    [[maybe_unused]] static const bool isStepped = [] {
        Engine::Runtime::Instance().AddStep(Engine::Runtime::Phase::Input, [] {
            IVKT::Asset::AssetManager::Update();
            IVKT::Sound::SoundManager::Update();
        });
        return true;
    }();
    return true;
}
