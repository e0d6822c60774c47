#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/resources/BundleLoad.h"
#include "engine/assets/Resources.h"
#include "engine/object/Routine.h"
#include "engine/object/SceneObject.h"

namespace Ivra::Util {

// Opens asset bundles. The routines are for the caller to run to their end.
class AbResourceHelper {
public:
    using Failed = std::function<void()>;

    // Calls one of the two, once: `loaded` with the open bundle to take things out of, which closes in the next frame.
    static Engine::Routine LoadAssetBundle(std::string path, bool async,
                                           std::function<void(const std::shared_ptr<Ab::Data>&)> loaded, Failed failed);

protected:
    static constexpr const char* timeOutSprite = "spr_black.png";  // what stands in for pictures that aren't there
};

// Keeps what a group of screens has loaded, so that each thing is loaded once: view templates, textures, sprites and
// cue sheets, by their paths. "Load" takes from what the client was delivered with, "Ab" from asset bundles, and
// "Lodead" only knows what callers have put in. The routines may outlive the container.
class SceneResourceContainer : public AbResourceHelper {
public:
    SceneResourceContainer();
    SceneResourceContainer(const SceneResourceContainer&) = delete;
    SceneResourceContainer& operator=(const SceneResourceContainer&) = delete;
    ~SceneResourceContainer();

    // A missing template or texture is remembered as missing.
    Engine::TemplateAsset LoadObject(const std::string& path);
    Engine::SceneObject* InstantiateLoadObject(const std::string& path, Engine::Transform* parent = nullptr,
                                               bool isWorldSpace = false);
    Engine::TextureAsset LoadTexture(const std::string& path);
    Engine::Routine LoadTextureAsync(std::string path);
    Engine::SpriteAsset LoadSprite(const std::string& path);

    // What is there already stays.
    void AddLodeadObject(const std::string& path, Engine::TemplateAsset object);
    Engine::TemplateAsset GetLodeadObject(const std::string& path) const;
    Engine::SceneObject* InstantiateLodeadObject(const std::string& path) const;
    void AddLodeadTexture(const std::string& path, Engine::TextureAsset texture);
    // The texture "spr_black.png", if it was added, stands in for what isn't there.
    Engine::TextureAsset GetLodeadTexture(const std::string& path) const;
    Engine::SpriteAsset GetLodeadSprite(const std::string& path) const;
    // True when there was one.
    bool RemoveLodeadObject(const std::string& path);
    bool RemoveLodeadTexture(const std::string& path);
    bool RemoveLodeadSprite(const std::string& path);

    // Calls one of the two, once.
    Engine::Routine LoadAbObject(std::string path, std::function<void()> callback, Failed failed = {});
    // The callback always comes, with nothing when the bundle couldn't be opened; `failed` is called before it then.
    static Engine::Routine LoadAssetBundleSprite(std::string path, bool async,
                                                 std::function<void(Engine::SpriteAsset)> callback, Failed failed = {});
    Engine::Routine LoadAssetBundleSpriteCache(std::string path, std::function<void(Engine::SpriteAsset)> callback,
                                               Failed failed = {});

    Engine::Routine LoadSoundResource(std::vector<std::string> cueSheets, std::function<void()> callback = {});
    Engine::Routine LoadSoundResource(std::string cueSheet, std::function<void()> callback = {});

    void ClearObject();
    void ClearTexture();
    void ClearSprite();
    void ClearSound();
    void Clear();

    // Calls back once the named bundles are on the device. When some are missing, the player sees their download.
    static void DownloadNotExistAsset(const std::vector<std::string>& names, std::function<void()> callback);
    // Opens the scene "AssetBundle.Downloader", which sets this at start.
    static std::function<void(std::vector<std::shared_ptr<Ab::Data>> datas, std::function<void()> finished)>
        openDownloader;

private:
    struct Loaded;

    static Engine::Routine LoadTextureInto(std::shared_ptr<Loaded> loaded, std::string path);
    static Engine::Routine LoadAbObjectInto(std::shared_ptr<Loaded> loaded, std::string path,
                                            std::function<void()> callback, Failed failed);
    static Engine::Routine LoadSpriteInto(std::shared_ptr<Loaded> loaded, std::string path,
                                          std::function<void(Engine::SpriteAsset)> callback, Failed failed);
    static Engine::Routine LoadSoundsInto(std::shared_ptr<Loaded> loaded, std::vector<std::string> cueSheets,
                                          std::function<void()> callback);

    std::shared_ptr<Loaded> loaded_;
};

}  // namespace Ivra::Util
