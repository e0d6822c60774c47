/*
 * Loads templates, textures, sprites and sounds and keeps them in four maps by path, all inside
 * one shared block. The routines that use the maps are static and hold that block across their
 * waits, so they never touch the container itself. Templates and sprites from bundles go through
 * LoadAssetBundle: it waits for the bundle, then calls either the taker, which has to pull the
 * asset out at once, or the failure callback. DownloadNotExistAsset stands apart: it finds out
 * which bundles are missing and hands them to openDownloader.
 */
#include "data/resources/SceneResourceContainer.h"

#include <utility>

#include "data/resources/ImageResourceManager.h"
#include "data/settings/PrefsManager.h"
#include "engine/base/Log.h"

namespace Ivra::Util {

using DataPtr = std::shared_ptr<Ab::Data>;

namespace {

template <class T>
using ByPath = std::unordered_map<std::string, T>;

// Gives an empty T for an unknown path, so the result looks the same as an entry that was stored
// empty.
template <class T>
T Find(const ByPath<T>& cache, const std::string& path) {
    const auto found = cache.find(path);
    return found == cache.end() ? T() : found->second;
}

// The sprite that is called like the bundle, or else its whole picture.
Engine::SpriteAsset SpriteOf(const DataPtr& data) {
    // Cuts off the last ending only: "a.b.png" gives "a.b". Without a dot, rfind gives npos and
    // substr keeps the whole name.
    const std::string name = data->name.substr(0, data->name.rfind('.'));
    for (auto& sprite : Ab::Manager::LoadAssetWithSubAssets<Engine::SpriteAsset>(data)) {
        if (sprite && sprite->name == name) return sprite;
    }
    return TextureCache::WholeSprite(Ab::Manager::LoadAsset<Engine::TextureAsset>(data));
}

}  // namespace

// In a block of its own, which running routines share.
struct SceneResourceContainer::Loaded {
    ByPath<Engine::TemplateAsset> loadedObject;
    ByPath<Engine::TextureAsset> loadedTexture;
    ByPath<Engine::SpriteAsset> loadedSprite;
    ByPath<std::shared_ptr<SoundResource>> loadedSound;

    // Runs when the container and the last routine holding the block are gone, so a routine under
    // way never loses the maps beneath it.
    ~Loaded() { ClearSound(); }
    void ClearSound() {
        // LoadSoundsInto stores no empty sound, so each pointer here can be followed. Whoever else
        // holds one is left with a disposed sound.
        for (const auto& [name, sound] : loadedSound) sound->Dispose();
        loadedSound.clear();
    }
};

// Used until somebody sets another downloader. It calls `finished` although the bundles stay
// missing, because callers such as StampCache::Load wait for that call and would otherwise wait
// for ever.
std::function<void(std::vector<DataPtr>, std::function<void()>)> SceneResourceContainer::openDownloader =
    [](const std::vector<DataPtr>& datas, const std::function<void()>& finished) {
        Engine::Log::Fault("Nothing can download the " + std::to_string(datas.size()) + " missing bundles");
        if (finished) finished();
    };

Engine::Routine AbResourceHelper::LoadAssetBundle(std::string path, bool async,
                                                  std::function<void(const DataPtr&)> loaded, Failed failed) {
    const DataPtr data = Ab::Manager::GetData(path);
    // Shared between this routine and the copies of `note`. It stays false when LoadBundles ends
    // without having called `note`, and that is how failure is told.
    const auto isLoaded = std::make_shared<bool>(false);
    const auto note = [isLoaded](const DataPtr&) { *isLoaded = true; };
    std::vector<DataPtr> datas{data};
    co_await LoadBundles(std::move(datas), async, note);
    if (*isLoaded) {
        if (loaded) loaded(data);
    } else if (failed) {
        failed();
    }
}

SceneResourceContainer::SceneResourceContainer() : loaded_(std::make_shared<Loaded>()) {}
SceneResourceContainer::~SceneResourceContainer() = default;

Engine::TemplateAsset SceneResourceContainer::LoadObject(const std::string& path) {
    // The empty entry goes in before the load, so a path without a template is looked up once and
    // then answered from the map until it is removed or cleared.
    const auto [place, isNew] = loaded_->loadedObject.try_emplace(path);
    if (isNew) place->second = Engine::Resources::LoadTemplate(path);
    return place->second;
}

Engine::SceneObject* SceneResourceContainer::InstantiateLoadObject(const std::string& path, Engine::Transform* parent,
                                                                   bool isWorldSpace) {
    const auto object = LoadObject(path);
    if (!object) return nullptr;
    // With a parent and isWorldSpace, the copy is made on its own and attached afterwards.
    // Otherwise Instantiate gets the parent itself, which may be null.
    if (!parent || !isWorldSpace) return object->Instantiate(parent);
    Engine::SceneObject* made = object->Instantiate();
    made->transform->SetParent(parent);
    return made;
}

Engine::TextureAsset SceneResourceContainer::LoadTexture(const std::string& path) {
    const auto [place, isNew] = loaded_->loadedTexture.try_emplace(path);
    if (isNew) place->second = Engine::Resources::LoadTexture(path);
    return place->second;
}

// This is no coroutine itself: it copies the pointer to the block into LoadTextureInto right away,
// so the container may be gone before the routine is next resumed. The other routines that use the
// maps are started the same way.
Engine::Routine SceneResourceContainer::LoadTextureAsync(std::string path) {
    return LoadTextureInto(loaded_, std::move(path));
}

Engine::Routine SceneResourceContainer::LoadTextureInto(std::shared_ptr<Loaded> loaded, std::string path) {
    if (loaded->loadedTexture.contains(path)) co_return;
    const auto loading = Engine::Resources::LoadTextureAsync(path);
    while (!loading->isDone) co_await Engine::NextFrame{};
    // Another load of the same path may have finished during the wait; emplace then keeps the
    // earlier texture. An empty result is stored as well, so later loads of the path end at once.
    loaded->loadedTexture.emplace(path, loading->result);
}

Engine::SpriteAsset SceneResourceContainer::LoadSprite(const std::string& path) {
    if (path.empty()) return nullptr;
    if (auto known = Find(loaded_->loadedSprite, path)) return known;
    auto sprite = Engine::Resources::LoadSprite(path);
    // Unlike templates and textures, a sprite that wasn't found leaves no entry, so the next call
    // tries again.
    if (sprite) loaded_->loadedSprite[path] = sprite;
    return sprite;
}

void SceneResourceContainer::AddLodeadObject(const std::string& path, Engine::TemplateAsset object) {
    loaded_->loadedObject.emplace(path, std::move(object));
}

Engine::TemplateAsset SceneResourceContainer::GetLodeadObject(const std::string& path) const {
    return Find(loaded_->loadedObject, path);
}

Engine::SceneObject* SceneResourceContainer::InstantiateLodeadObject(const std::string& path) const {
    const auto object = GetLodeadObject(path);
    return object ? object->Instantiate() : nullptr;
}

void SceneResourceContainer::AddLodeadTexture(const std::string& path, Engine::TextureAsset texture) {
    loaded_->loadedTexture.emplace(path, std::move(texture));
}

Engine::TextureAsset SceneResourceContainer::GetLodeadTexture(const std::string& path) const {
    if (path.empty()) return nullptr;
    const auto known = loaded_->loadedTexture.find(path);
    return known == loaded_->loadedTexture.end() ? Find(loaded_->loadedTexture, timeOutSprite) : known->second;
}

Engine::SpriteAsset SceneResourceContainer::GetLodeadSprite(const std::string& path) const {
    if (path.empty()) return nullptr;
    if (const auto texture = GetLodeadTexture(path)) return TextureCache::WholeSprite(texture);
    const auto known = Find(loaded_->loadedSprite, path);
    return known ? known : Find(loaded_->loadedSprite, timeOutSprite);
}

bool SceneResourceContainer::RemoveLodeadObject(const std::string& path) { return loaded_->loadedObject.erase(path); }
bool SceneResourceContainer::RemoveLodeadTexture(const std::string& path) { return loaded_->loadedTexture.erase(path); }
bool SceneResourceContainer::RemoveLodeadSprite(const std::string& path) { return loaded_->loadedSprite.erase(path); }

Engine::Routine SceneResourceContainer::LoadAbObject(std::string path, std::function<void()> callback, Failed failed) {
    return LoadAbObjectInto(loaded_, std::move(path), std::move(callback), std::move(failed));
}

Engine::Routine SceneResourceContainer::LoadAbObjectInto(std::shared_ptr<Loaded> loaded, std::string path,
                                                         std::function<void()> callback, Failed failed) {
    if (loaded->loadedObject.contains(path)) {
        if (callback) callback();
        co_return;
    }
    const auto take = [loaded, callback](const DataPtr& data) {
        auto object = Ab::Manager::LoadAsset<Engine::TemplateAsset>(data);
        // A bundle that opens but holds no template leaves no entry and still ends in `callback`;
        // `failed` is only for a bundle that couldn't be opened.
        if (object) loaded->loadedObject.emplace(data->name, std::move(object));
        if (callback) callback();
    };
    co_await LoadAssetBundle(path, false, take, failed);
}

Engine::Routine SceneResourceContainer::LoadAssetBundleSprite(std::string path, bool async,
                                                              std::function<void(Engine::SpriteAsset)> callback,
                                                              Failed failed) {
    // The taker returns nothing, so it leaves the sprite in this shared place. After a failure the
    // place is still empty, and the callback gets null.
    const auto sprite = std::make_shared<Engine::SpriteAsset>();
    const auto take = [sprite](const DataPtr& data) { *sprite = SpriteOf(data); };
    co_await LoadAssetBundle(path, async, take, failed);
    if (callback) callback(*sprite);
}

Engine::Routine SceneResourceContainer::LoadAssetBundleSpriteCache(std::string path,
                                                                   std::function<void(Engine::SpriteAsset)> callback,
                                                                   Failed failed) {
    return LoadSpriteInto(loaded_, std::move(path), std::move(callback), std::move(failed));
}

Engine::Routine SceneResourceContainer::LoadSpriteInto(std::shared_ptr<Loaded> loaded, std::string path,
                                                       std::function<void(Engine::SpriteAsset)> callback,
                                                       Failed failed) {
    if (const auto known = Find(loaded->loadedSprite, path)) {
        if (callback) callback(known);
        co_return;
    }
    const auto keep = [loaded, path, callback](const Engine::SpriteAsset& sprite) {
        // Loads of one path may overlap, as each looks in the map only at its start; the later one
        // then replaces the sprite. Null is never stored, so a failed path is tried again.
        if (sprite) loaded->loadedSprite[path] = sprite;
        if (callback) callback(sprite);
    };
    co_await LoadAssetBundleSprite(path, false, keep, failed);
}

Engine::Routine SceneResourceContainer::LoadSoundResource(std::vector<std::string> cueSheets,
                                                          std::function<void()> callback) {
    return LoadSoundsInto(loaded_, std::move(cueSheets), std::move(callback));
}

Engine::Routine SceneResourceContainer::LoadSoundResource(std::string cueSheet, std::function<void()> callback) {
    return LoadSoundResource(std::vector{std::move(cueSheet)}, std::move(callback));
}

Engine::Routine SceneResourceContainer::LoadSoundsInto(std::shared_ptr<Loaded> loaded,
                                                       std::vector<std::string> cueSheets,
                                                       std::function<void()> callback) {
    std::vector<std::shared_ptr<SoundResource>> sounds;
    // Requests all sheets before waiting for the first. An unfinished sound is already in the map,
    // so a second call for its name finds it there and waits for it too, instead of requesting it
    // again.
    for (const std::string& name : cueSheets) {
        auto sound = Find(loaded->loadedSound, name);
        if (!sound) sound = SoundResource::Request(name);
        // A sheet that can't be requested is skipped, so it doesn't keep the callback from coming.
        if (!sound) continue;
        loaded->loadedSound[name] = sound;
        sounds.push_back(std::move(sound));
    }
    for (const auto& sound : sounds) co_await sound->CheckDone();
    if (callback) callback();
}

void SceneResourceContainer::ClearObject() { loaded_->loadedObject.clear(); }
void SceneResourceContainer::ClearTexture() { loaded_->loadedTexture.clear(); }
void SceneResourceContainer::ClearSprite() { loaded_->loadedSprite.clear(); }
void SceneResourceContainer::ClearSound() { loaded_->ClearSound(); }

void SceneResourceContainer::Clear() {
    ClearObject();
    ClearTexture();
    ClearSprite();
    ClearSound();
}

void SceneResourceContainer::DownloadNotExistAsset(const std::vector<std::string>& names,
                                                   std::function<void()> callback) {
    using Scenes::Setting::PrefsManager;
    using enum Ab::Data::State;
    std::vector<DataPtr> missing;
    const auto collect = [&missing](const DataPtr& data) {
        // Has to come before the state is read. A bundle that is still Unknown afterwards counts
        // as missing.
        Ab::Manager::CheckState(data);
        if (data->state == Unknown || data->state == NotExists) missing.push_back(data);
    };
    const bool hasVoices = PrefsManager::GetBool(PrefsManager::Title::FLG_VOICE_DOWNLOADED,
                                                 PrefsManager::Title::DEFAULT_FLG_VOICE_DOWNLOADED);
    for (const DataPtr& data : Ab::Manager::GetData(names)) {
        // Without the voice download, voice bundles are left out together with their dependencies.
        // A dependency that another named bundle shares is still collected through that one.
        if (data->category == "voice" && !hasVoices) continue;
        collect(data);
        for (const DataPtr& dependency : Ab::Manager::GetDependencyData(data)) collect(dependency);
    }
    // The callback is either passed to the downloader or called here, not both. With nothing
    // missing it runs before this function returns, so callers must be ready for that.
    if (!missing.empty()) return openDownloader(std::move(missing), std::move(callback));
    if (callback) callback();
}

}  // namespace Ivra::Util
