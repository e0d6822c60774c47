#pragma once

#include <functional>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "assets/bundles/AssetBundleRequest.h"
#include "assets/bundles/Bundle.h"
#include "assets/bundles/Data.h"
#include "assets/bundles/Exception.h"
#include "assets/bundles/Loader.h"
#include "engine/assets/Resources.h"
#include "engine/base/Event.h"
#include "framework/core/state/Singleton.h"
#include "framework/core/state/Verbose.h"

namespace ZLKIT::Ab {

struct Verbose : Common::Verbose<Verbose> {};

// The asset bundles: everything that the client fetches from the bundle server instead of carrying it along. The
// manager knows the manifest's entries and which of them lie on the device, and hands loads and downloads to loaders
// that are free.
//
//   Manager::Load(Manager::GetData("icon_s_0001001.png"), [](const DataPtr& data) {
//       texture = Manager::LoadAsset<Engine::TextureAsset>(data);
//   }, true);
//   ...
//   Manager::Unload(data, false);  // once for each Load, whatever became of it
class Manager : public Common::Singleton<Manager> {
public:
    static constexpr const char* HASH_FILE = "hash_file.txt";
    static constexpr float TIMEOUT = 4;
    static constexpr int32_t RETRY_NUM = 5;

    float downloadTimeout = TIMEOUT;  // seconds without progress after which a download has failed
    int32_t downloadRetryNum = RETRY_NUM;
    RECORD(Manager, downloadTimeout, downloadRetryNum)

    // The manifest's entries, and the CRC-32 of the files that lie on the device.
    struct Pack {
        std::vector<DataPtr> dataList;
        std::unordered_map<std::string, DataPtr> dataDic;
        std::map<std::string, std::vector<DataPtr>> categoryDic, tagDic;
        std::map<std::string, uint32_t> hashDic;

        void Clear() { *this = {}; }
    };

    // The server and its version of the data.
    static void Initialize(const std::string& url, const std::string& version, Define::Language language);
    static const std::string& HostUrl() { return hostUrl; }
    static const std::string& DataVersion() { return dataVersion; }
    static Define::Language Language() { return language; }
    static bool Initialized() { return initialized; }

    // Fetches the manifest and reads it into the index. `completed` follows after an error, too.
    using Completed = std::function<void()>;
    using Failed = std::function<void(const std::string& path, const Exception& error)>;
    static void LoadInitializeData(bool redownload, bool isStreamingAssets, Completed completed, Failed error);
    // Forgets the manifest; the files stay.
    static void Clear();
    static Pack& Index() { return packData; }

    // Entries. What is unknown gives nothing, and is left out of lists.
    static DataPtr GetData(const std::string& name);
    static std::vector<DataPtr> GetData(const std::vector<std::string>& names);
    static std::vector<DataPtr> GetDataCategory(const std::vector<std::string>& categories);
    static std::vector<DataPtr> GetDataTag(const std::vector<std::string>& tags);
    static std::vector<DataPtr> GetDataCategoryTag(const std::string& category, const std::string& tag);
    static std::vector<DataPtr> GetDependencyData(const DataPtr& data);
    static const std::vector<DataPtr>& DataList() { return packData.dataList; }
    static size_t DataMax() { return packData.dataList.size(); }
    static std::vector<DataPtr> StorageSaveDataList();

    // Whether the file lies whole on the device.
    static bool Exists(const DataPtr& data);
    static bool Exists(const std::string& name) { return Exists(GetData(name)); }
    // Finds out about an entry that wasn't looked at yet.
    static void CheckState(const DataPtr& data);
    static void CheckState(const std::vector<DataPtr>& datas);

    // Loads entries with what they depend on. The callback runs for each one that was loaded.
    static Engine::Ref<Loader> Load(const DataPtr& data, Loader::Loaded callback, bool async);
    static Engine::Ref<Loader> Load(const std::vector<DataPtr>& datas, Loader::Loaded callback, bool async);
    // Fetches entries onto the device without opening them.
    static Engine::Ref<Loader> Download(const DataPtr& data, Loader::Loaded callback);
    static Engine::Ref<Loader> Download(const std::vector<DataPtr>& datas, Loader::Loaded callback);
    // For all loaders, or for one.
    static void Abort();
    static void Retry();
    static void Exit();
    static void Abort(Loader* loader);
    static void Retry(Loader* loader);
    static void Exit(Loader* loader);
    static Loader* GetLoader();
    static size_t LoadDataNum();
    static float LoadProgress();
    static bool IsDone();

    // Gives back what one Load took: the entry and what it depends on. Assets that were taken out stay usable; the
    // engine frees them when nobody holds them any more.
    static void Unload(const DataPtr& data, bool unloadAllLoadedObjects);
    static void Unload(const std::vector<DataPtr>& datas, bool unloadAllLoadedObjects);
    static void Unload(const std::string& name, bool unloadAllLoadedObjects);
    // Gives back one reference on the entry alone.
    static void Release(const DataPtr& data);
    // Closes an entry that nobody holds.
    static void CloseUnused(Data& data);
    static void UnloadAll(bool unloadAllLoadedObjects);

    // An asset of a loaded entry: by its own name, or the one that is named like the entry.
    template <class T>
    static T LoadAsset(const DataPtr& data, const std::string& assetName);
    template <class T>
    static T LoadAsset(const DataPtr& data) {
        return data ? LoadAsset<T>(data, data->name) : T();
    }
    template <class T>
    static T LoadAsset(const std::string& name) {
        return LoadAsset<T>(GetData(name));
    }
    // A picture and all parts that are cut from it.
    template <class T>
    static std::vector<T> LoadAssetWithSubAssets(const DataPtr& data, const std::string& assetName);
    template <class T>
    static std::vector<T> LoadAssetWithSubAssets(const DataPtr& data) {
        return data ? LoadAssetWithSubAssets<T>(data, data->name) : std::vector<T>();
    }
    template <class T>
    static std::vector<T> LoadAssetWithSubAssets(const std::string& name) {
        return LoadAssetWithSubAssets<T>(GetData(name));
    }
    // Every asset of the kind.
    template <class T>
    static std::vector<T> LoadAllAssets(const DataPtr& data);
    // The same in the background.
    template <class T>
    using AssetRequestPtr = std::shared_ptr<AssetBundleRequest<T>>;
    template <class T>
    static AssetRequestPtr<T> LoadAssetAsync(const DataPtr& data, const std::string& assetName);
    template <class T>
    static AssetRequestPtr<T> LoadAssetAsync(const DataPtr& data) {
        return data ? LoadAssetAsync<T>(data, data->name) : nullptr;
    }
    template <class T>
    static AssetRequestPtr<T> LoadAllAssetsAsync(const DataPtr& data);
    // The contents of a loaded raw entry.
    static std::shared_ptr<const std::string> LoadBinary(const DataPtr& data) { return data ? data->bytes : nullptr; }
    static std::shared_ptr<const std::string> LoadBinary(const std::string& name) { return LoadBinary(GetData(name)); }

    // What lies on the device.
    static void SaveHashFile();
    static void SetHash(const DataPtr& data) { packData.hashDic[data->name] = data->hash; }
    static void RemoveHash(const DataPtr& data) { packData.hashDic.erase(data->name); }
    static void RemoveCacheFile(const DataPtr& data);
    static void RemoveCacheFile(const std::string& name) { RemoveCacheFile(GetData(name)); }
    static void RemoveCacheFile(const std::vector<DataPtr>& datas);
    static void RemoveCaches();

    // Folders end with a slash.
    static std::string AssetPath();
    static std::string PlatformString() { return "Android"; }
    static std::string LanguageString() { return Engine::EnumName(language); }
    static std::string DownloadUrl(Define::Language language);
    static std::string StreamingAssetsPath(Define::Language language);

    // A loader has finished, and none is busy any more.
    static inline Engine::Event<> onLoadFinished;
    static inline Engine::Event<const std::string&, const DataPtr&, const Exception&> onLoadError;
    // There is no entry when the list of hashes couldn't be written.
    static inline Engine::Event<const std::string&, const DataPtr&, const Exception&> onFailedWrite;
    static inline Engine::Event<const Exception&> onCachesError;

protected:
    void OnSingletonDestroy() override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;

private:
    // Where the engine's resources find what is in a loaded entry; empty when there is none, or it isn't loaded.
    static std::string PathIn(const DataPtr& data, Bundle::Kind kind, const std::string& assetName);
    static std::vector<std::string> PathsIn(const DataPtr& data, Bundle::Kind kind);
    static Manager* Owner();
    static void ReadHashFile();
    static uint32_t HashOfFile(const Data& data);

    static inline Pack packData;
    static inline std::string hostUrl, dataVersion;
    static inline Define::Language language = Define::Language::ja;
    static inline bool initialized = false;
    static inline std::vector<Engine::Ref<Loader>> loaderList;
};

// How each type of asset is loaded by its path.
template <class T>
struct AssetAccess;
template <>
struct AssetAccess<Engine::TextureAsset> {
    static constexpr auto kind = Bundle::Kind::Picture;
    static constexpr auto load = &Engine::Resources::LoadTexture;
    static constexpr auto loadAsync = &Engine::Resources::LoadTextureAsync;
};
template <>
struct AssetAccess<Engine::SpriteAsset> {
    static constexpr auto kind = Bundle::Kind::Picture;
    static constexpr auto load = &Engine::Resources::LoadSprite;
    static constexpr auto loadAsync = &Engine::Resources::LoadSpriteAsync;
};
template <>
struct AssetAccess<Engine::TemplateAsset> {
    static constexpr auto kind = Bundle::Kind::Template;
    static constexpr auto load = &Engine::Resources::LoadTemplate;
    static constexpr auto loadAsync = &Engine::Resources::LoadTemplateAsync;
};
template <>
struct AssetAccess<Engine::TextAsset> {
    static constexpr auto kind = Bundle::Kind::Text;
    static constexpr auto load = &Engine::Resources::LoadText;
    static constexpr auto loadAsync = &Engine::Resources::LoadTextAsync;
};

template <class T>
T Manager::LoadAsset(const DataPtr& data, const std::string& assetName) {
    const std::string path = PathIn(data, AssetAccess<T>::kind, assetName);
    return path.empty() ? T() : AssetAccess<T>::load(path);
}

template <class T>
std::vector<T> Manager::LoadAssetWithSubAssets(const DataPtr& data, const std::string& assetName) {
    std::vector<T> assets;
    const std::string path = PathIn(data, AssetAccess<T>::kind, assetName);
    if (path.empty()) return assets;
    if constexpr (std::is_same_v<T, Engine::SpriteAsset>) assets = Engine::Resources::LoadSheet(path);
    assets.push_back(AssetAccess<T>::load(path));
    return assets;
}

template <class T>
std::vector<T> Manager::LoadAllAssets(const DataPtr& data) {
    std::vector<T> assets;
    for (const std::string& path : PathsIn(data, AssetAccess<T>::kind)) assets.push_back(AssetAccess<T>::load(path));
    return assets;
}

template <class T>
Manager::AssetRequestPtr<T> Manager::LoadAssetAsync(const DataPtr& data, const std::string& assetName) {
    const std::string path = PathIn(data, AssetAccess<T>::kind, assetName);
    if (path.empty()) return std::make_shared<AssetBundleRequestMock<T>>();
    return std::make_shared<AssetBundleRequestEngine<T>>(std::vector{AssetAccess<T>::loadAsync(path)});
}

template <class T>
Manager::AssetRequestPtr<T> Manager::LoadAllAssetsAsync(const DataPtr& data) {
    std::vector<Engine::LoadingHandle<T>> requests;
    for (const std::string& path : PathsIn(data, AssetAccess<T>::kind)) {
        requests.push_back(AssetAccess<T>::loadAsync(path));
    }
    if (requests.empty()) return std::make_shared<AssetBundleRequestMock<T>>();
    return std::make_shared<AssetBundleRequestEngine<T>>(std::move(requests));
}

}  // namespace ZLKIT::Ab
