/*
 * Turns the file names that stories use into bundle names and loads what they stand for.
 * CustomFileFactory picks a loader by the kind of file, and LoadAsync then fills its texture or
 * object. A sound fills neither, since only its banks have to be on the device. The results can be
 * read once LoadAsync has ended.
 */
#include "scenes/hub/scenario/Files.h"

#include <algorithm>
#include <cctype>
#include <filesystem>

#include "assets/bundles/Manager.h"
#include "assets/requests/AssetManager.h"
#include "assets/sound/SoundAssets.h"
#include "engine/frame/Time.h"

namespace Ivra::NovelExtension {

namespace {

constexpr float kPatience = 3;  // seconds until a scene begins without its music

}  // namespace

// "Effects/Petals" with ".prefab" becomes "petals.prefab". The ending is compared after the
// letters were made small, so "A.PNG" doesn't get a second ".png"; the ending itself must be
// passed in small letters.
std::string BundleOf(const std::string& file, const std::string& ending) {
    std::string name = std::filesystem::path(file).filename().string();
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    if (!name.ends_with(ending)) name += ending;
    return name;
}

Engine::Routine AbTexture2DFile::LoadAsync() {
    const auto request = IVKT::Asset::AssetManager::LoadAssetAsync<Engine::TextureAsset>(BundleOf(name, ".png"));
    co_await request->Wait();
    texture = request->GetAsset();
}

Engine::Routine AbParticleFile::LoadAsync() {
    const auto request = IVKT::Asset::AssetManager::LoadAssetAsync<Engine::TemplateAsset>(BundleOf(name, ".prefab"));
    co_await request->Wait();
    object = request->GetAsset();
}

Engine::Routine SoundFile::LoadAsync() {
    using ZLKIT::Ab::Manager;
    std::vector<ZLKIT::Ab::DataPtr> missing;
    for (const char* ending : {".acb", ".awb"}) {
        const std::string bank = std::filesystem::path(name).stem().string() + ending;
        const auto data = IVKT::Sound::SoundAssets::IsStreamingAssets(bank) ? nullptr : Manager::GetData(bank);
        // Banks that the manager doesn't know, or has already, aren't fetched.
        if (data && !Manager::Exists(data)) missing.push_back(data);
    }
    if (missing.empty()) co_return;
    const auto loader = Manager::Download(missing, {});
    // Unscaled time keeps a changed game speed from stretching the wait. When the time is up only
    // the waiting ends; the loader isn't stopped here.
    for (float time = 0; loader && loader->IsRunning() && time < kPatience; time += Engine::Time::UnscaledDelta())
        co_await Engine::NextFrame{};
}

std::shared_ptr<AssetFile> CustomFileFactory::Create(const Novel::FileName& file) {
    switch (file.kind) {
        case Novel::FileKind::Texture:
            return std::make_shared<AbTexture2DFile>(file.name);
        case Novel::FileKind::Sound:
            return std::make_shared<SoundFile>(file.name);
        case Novel::FileKind::Object:
            return std::make_shared<AbParticleFile>(file.name);
    }
    return nullptr;
}

}  // namespace Ivra::NovelExtension
