#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Resources.h"
#include "engine/object/Routine.h"

// Asset bundles as the screens know them, made of what the client was delivered with: each picture, template and text
// is a bundle named after its file. Names and manners are those of ZLKIT::Ab and IVKT::Sound; the last lines of this
// file choose between the two.
namespace Ivra::Util::DeliveredBundles {

struct Data {
    enum class State { Unknown = -1, NotExists, Downloading, Exists, Loading, Loaded };

    std::string name;      // "icon_s_0001001.png"
    std::string category;  // "voice" for voices
    State state = State::Exists;
    std::string path;  // of the resource: "icon/icon_s_0001001"
};
using DataPtr = std::shared_ptr<Data>;

// Works on what was asked for together.
class Loader {
public:
    // Until all of it is loaded or given up.
    bool IsRunning() const { return isRunning; }
    bool isRunning = true;
};

class Manager {
public:
    using Loaded = std::function<void(const DataPtr&)>;

    // Nothing for a name that no bundle has; the list leaves those out.
    static DataPtr GetData(const std::string& name);
    static std::vector<DataPtr> GetData(const std::vector<std::string>& names);
    static std::vector<DataPtr> GetDependencyData(const DataPtr&) { return {}; }
    static void CheckState(const DataPtr&) {}
    // `callback` gets each bundle that could be loaded; nothing is said about others.
    static std::shared_ptr<Loader> Load(std::vector<DataPtr> datas, Loaded callback, bool async);
    static std::shared_ptr<Loader> Load(const DataPtr& data, Loaded callback, bool async) {
        return Load(std::vector{data}, std::move(callback), async);
    }
    static void Unload(const DataPtr&, bool unloadAllLoadedObjects) {}

    // The main asset of a loaded bundle, and all that are in it.
    template <class T>
    static T LoadAsset(const DataPtr& data);
    template <class T>
    static std::vector<T> LoadAssetWithSubAssets(const DataPtr& data);
};

template <>
Engine::TextureAsset Manager::LoadAsset(const DataPtr& data);
template <>
Engine::TemplateAsset Manager::LoadAsset(const DataPtr& data);
template <>
Engine::TextAsset Manager::LoadAsset(const DataPtr& data);
template <>
std::vector<Engine::SpriteAsset> Manager::LoadAssetWithSubAssets(const DataPtr& data);

// A cue sheet that makes no sound.
class SoundResource {
public:
    static std::shared_ptr<SoundResource> Request(const std::string& name) {
        return name.empty() ? nullptr : std::make_shared<SoundResource>();
    }
    Engine::Routine CheckDone() { co_return; }
    void Dispose() {}
};

}  // namespace Ivra::Util::DeliveredBundles

namespace Ivra::Util {
namespace Ab = DeliveredBundles;          // ZLKIT::Ab
using SoundResource = Ab::SoundResource;  // IVKT::Sound::SoundResource
}  // namespace Ivra::Util
