/*
 * Brings pictures from bundles onto images. LoadFromAB shows a picture from the texture cache at
 * once, or loads it through LoadAbData, which fills that cache by way of LoadBundles.
 * LoadTextureFromAB passes the cache by and hands the texture straight to its image. Cached
 * pictures are named for removal first and dropped together at the flush.
 */
#include "data/resources/ImageResourceManager.h"

#include <algorithm>
#include <utility>

#include "data/context/Context.h"
#include "data/resources/RoutineHostObj.h"
#include "engine/base/Log.h"
#include "engine/ui/Image.h"

namespace Ivra::Util {

using Datas = std::vector<std::shared_ptr<Ab::Data>>;

namespace {

Engine::Routine LoadEach(Datas datas, Ab::Loader::Loaded take, std::function<void()> callback) {
    co_await LoadBundles(std::move(datas), /*async=*/false, std::move(take));
    if (callback) callback();
}

// Reports an unknown picture but still returns the empty pointer; the loads leave it out and call
// back all the same.
Ab::DataPtr FindPicture(const std::string& path) {
    auto bundle = Ab::Manager::GetData(path);
    if (!bundle) Engine::Log::Fault("There is no bundle with the picture \"" + path + "\"");
    return bundle;
}

}  // namespace

// The rectangle covers the full texture: 128 by 64 gives {0, 0, 128, 64}. No texture gives no
// sprite.
Engine::SpriteAsset TextureCache::WholeSprite(const Engine::TextureAsset& texture) {
    if (!texture) return nullptr;
    auto sprite = std::make_shared<Engine::Sprite>();
    sprite->name = texture->name;
    sprite->texture = texture;
    sprite->rect = {0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    return sprite;
}

void ImageResourceManager::LoadFromAB(const std::string& path, Engine::Ref<Engine::Image> image,
                                      std::function<void()> callback) {
    const Engine::Image* const key = image;  // the image may be gone before its picture is there
    // Withdraws the image's earlier request before any exit, so that a late picture can't replace
    // what is asked for now, even if that is an empty path.
    wanted_.erase(key);
    if (path.empty()) {
        if (callback) callback();
        return;
    }
    // Hides the old picture while the new one is on its way. Show enables the image again, so it
    // stays hidden if no picture comes.
    if (image) image->SetEnabled(false);
    if (GetLoadedTexture(path)) {
        Show(image, path);
        if (callback) callback();
        return;
    }
    // Numbers tell requests for the same image apart. If load 5 is followed by load 6, the end of
    // 5 finds 6 noted and shows nothing, though its callback still runs.
    const uint64_t load = ++loads_;
    if (image) wanted_[key] = load;
    LoadAbData(FindPicture(path), [path, image, key, load, callback = std::move(callback)] {
        const auto wanted = wanted_.find(key);
        if (wanted != wanted_.end() && wanted->second == load) {
            wanted_.erase(wanted);
            Show(image, path);
        }
        if (callback) callback();
    });
}

// Does nothing if the image has gone or the picture isn't there, which is how a failed load ends
// up here.
void ImageResourceManager::Show(Engine::Image* image, const std::string& path) {
    auto picture = GetLodeadIcon(path);
    if (!image || !picture) return;
    image->SetSprite(std::move(picture));
    image->SetEnabled(true);
    image->gameObject->SetActive(true);
}

// Leaves out what is empty or already cached. If nothing remains, the callback runs before this
// returns, otherwise after the load, so callers must be ready for both. It says that the load has
// ended, not that it succeeded.
void ImageResourceManager::LoadAbData(Datas datas, std::function<void()> callback) {
    std::erase_if(datas, [](const auto& data) { return !data || GetLoadedTexture(data->name); });
    if (datas.empty()) {
        if (callback) callback();
        return;
    }
    const auto keep = [](const std::shared_ptr<Ab::Data>& data) {
        // Kept under the bundle's name, the same key by which the filter above looks for it.
        textureCache.SaveTexture(Ab::Manager::LoadAsset<Engine::TextureAsset>(data), data->name);
    };
    RoutineHostObj::GetRoutineHost()->StartRoutine(LoadEach(std::move(datas), keep, std::move(callback)));
}

// Ends as soon as the load has been started on the host; only the callback tells that the picture
// had its chance. An empty path loads nothing and still calls back.
Engine::Routine ImageResourceManager::LoadTextureFromAB(Engine::Ref<Engine::RawImage> rawImage, std::string path,
                                                        std::function<void()> callback) {
    const auto show = [rawImage](const std::shared_ptr<Ab::Data>& data) {
        auto texture = Ab::Manager::LoadAsset<Engine::TextureAsset>(data);
        if (rawImage && texture) rawImage->SetTexture(std::move(texture));
    };
    Datas datas;
    if (!path.empty()) datas.push_back(FindPicture(path));
    RoutineHostObj::GetRoutineHost()->StartRoutine(LoadEach(std::move(datas), show, std::move(callback)));
    co_return;
}

// Only notes the path, once; the picture stays usable until FlushRemoveLoadedIcon.
void ImageResourceManager::AddRemoveRequestLoadedIcon(const std::string& path) {
    if (path.empty() || std::ranges::find(removeLoadedIcons, path) != removeLoadedIcons.end()) return;
    removeLoadedIcons.push_back(path);
}

void ImageResourceManager::FlushRemoveLoadedIcon() {
    for (const std::string& path : removeLoadedIcons) textureCache.Remove(path);
    removeLoadedIcons.clear();
}

void ImageResourceManager::UnLoad(Datas datas) {
    // Owns its list, because it runs a frame later, when the caller's may be gone. The false asks
    // to spare the objects already loaded from the bundles, which images may be showing.
    const auto unload = [datas = std::move(datas)] {
        for (const auto& data : datas) Ab::Manager::Unload(data, false);
    };
    RoutineHostObj::GetRoutineHost()->StartRoutine(Context::DelayFrame(1, unload));
}

}  // namespace Ivra::Util
