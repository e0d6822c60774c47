#pragma once

#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "assets/bundles/Manager.h"

namespace ZLKIT::Ab {

// What is in a bundle of one asset.
using AnyAsset = std::variant<std::monostate, Engine::TextureAsset, Engine::TemplateAsset, Engine::TextAsset>;

// A component that shows one asset of a bundle asks for it through a proxy beside it.
class LoadProxy : public Engine::Component {
public:
    RECORD(LoadProxy)
    std::function<void(const AnyAsset& asset, LoadProxy& proxy)> onLoaded;
};

// Loads one asset for each file name and shares it among all proxies that show it. Bundles stay open for a while after
// their asset was taken, since it may be asked for again; then they are given back several at a time.
class ProxyManager : public Common::Singleton<ProxyManager> {
public:
    float downloadTimeout = Manager::TIMEOUT;
    int32_t downloadRetryNum = Manager::RETRY_NUM;
    int32_t unloadExecDataNum = 32;  // open bundles from which on some are given back
    int32_t unloadDataNum = 16;      // as many as these, the oldest first
    RECORD(ProxyManager, downloadTimeout, downloadRetryNum, unloadExecDataNum, unloadDataNum)

    static inline std::function<void()> onFinished;
    static inline std::function<void(const std::string&path, const DataPtr&data, const Exception&error)> onError,
        onFailedWrite;
    // Asked after every new load; true drops the assets that nobody shows.
    static inline std::function<bool()> purgePolicy;

    // The proxy's onLoaded gets the asset, at once when it is there. An inactive proxy waits until it is shown.
    static void Load(const std::string& fileName, LoadProxy& proxy, bool async);
    // Forgets the assets whose bundles were given back: those without a proxy, or all.
    static void Purge(bool force);
    static void ClearLoadedCallback();

protected:
    void OnSingletonAwake() override;
    void OnSingletonDestroy() override;

private:
    // One file, and who shows it.
    struct Wrap {
        AnyAsset obj;
        std::vector<Engine::Ref<LoadProxy>> proxies;  // oldest first
        bool isRunning = false;

        bool HasAsset() const { return obj.index() != 0; }
        bool IsShown() const;
        void Complete();
    };

    static Engine::Routine LoadWait(std::string fileName, Engine::Ref<LoadProxy> proxy);
    static void LoadAsync(const std::string& fileName, bool async);
    static void LoadComplete(const DataPtr& data);
    static void LoadError(const DataPtr& data);
    static void UnloadOldest();

    static inline std::map<std::string, Wrap> bank;
    static inline std::vector<DataPtr> unloadList;
    static inline Engine::Ref<Loader> loader;
};

}  // namespace ZLKIT::Ab
