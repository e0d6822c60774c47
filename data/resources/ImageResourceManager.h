#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/resources/BundleLoad.h"
#include "data/resources/TextureCache.h"
#include "engine/object/Object.h"

namespace Engine {
class Image;
class RawImage;
}  // namespace Engine

namespace Ivra::Util {

// Puts pictures from the asset bundles into images, and keeps their textures until somebody drops them: a screen either
// drops a picture at once, or notes its name while it shows it and drops all noted ones when it closes.
//
// Every callback is called exactly once, also when a picture is missing or can't be loaded.
class ImageResourceManager {
public:
    // Hides the image until it has its picture. It stays hidden when there is none. Without a path, the image stays as
    // it is and no longer waits for another picture.
    static void LoadFromAB(const std::string& path, Engine::Ref<Engine::Image> image,
                           std::function<void()> callback = {});
    // Loads the pictures of these bundles ahead, those that aren't there yet.
    static void LoadAbData(std::vector<std::shared_ptr<Ab::Data>> datas, std::function<void()> callback = {});
    static void LoadAbData(std::shared_ptr<Ab::Data> data, std::function<void()> callback = {}) {
        LoadAbData(std::vector{std::move(data)}, std::move(callback));
    }
    // For large pictures, which are not kept. The routine is over at once; the picture comes later.
    static Engine::Routine LoadTextureFromAB(Engine::Ref<Engine::RawImage> rawImage, std::string path,
                                             std::function<void()> callback = {});

    static Engine::SpriteAsset GetLodeadIcon(const std::string& path) { return textureCache.GetSprite(path); }
    static Engine::TextureAsset GetLoadedTexture(const std::string& path) { return textureCache.GetTexture(path); }
    static void RemoveLoadedIcon(const std::string& path) { textureCache.Remove(path); }
    static void ClearIcon() { textureCache.RemoveAll(); }
    static void AddRemoveRequestLoadedIcon(const std::string& path);
    static void FlushRemoveLoadedIcon();

    // Gives bundles back in the next frame. What was taken out of them stays.
    static void UnLoad(std::vector<std::shared_ptr<Ab::Data>> datas);
    static bool isChara(const std::string& path) { return path.find("icon_s_") != std::string::npos; }

private:
    static void Show(Engine::Image* image, const std::string& path);

    static inline std::vector<std::string> removeLoadedIcons;
    static inline TextureCache textureCache;
    // The load that an image waits for. Its list may ask for another picture before, or be gone, and another image lie
    // in its place.
    static inline std::unordered_map<const Engine::Image*, uint64_t> wanted_;
    static inline uint64_t loads_ = 0;
};

}  // namespace Ivra::Util
