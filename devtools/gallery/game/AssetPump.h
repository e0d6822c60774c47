#pragma once

#include "assets/requests/AssetManager.h"
#include "assets/sound/SoundManager.h"
#include "engine/object/Component.h"

namespace Gallery {

// Does for requests of assets, and for sounds, what the game does every frame.
class AssetPump : public Engine::Component {
public:
    RECORD(AssetPump)

protected:
    void OnCreate() override {
        IVKT::Asset::AssetManager::Initialize();
        IVKT::Sound::SoundManager::Initialize();
    }
    void OnFrame() override {
        IVKT::Asset::AssetManager::Update();
        IVKT::Sound::SoundManager::Update();
    }
};

}  // namespace Gallery
