#pragma once

#include "assets/requests/AssetManager.h"
#include "assets/sound/SoundResource.h"
#include "engine/object/Component.h"

namespace Gallery {

// Does for requests of assets and sounds what the game does every frame.
class AssetPump : public Engine::Component {
public:
    RECORD(AssetPump)

protected:
    void OnCreate() override { IVKT::Asset::AssetManager::Initialize(); }
    void OnFrame() override {
        IVKT::Asset::AssetManager::Update();
        IVKT::Sound::SoundResource::Update();
    }
};

}  // namespace Gallery
