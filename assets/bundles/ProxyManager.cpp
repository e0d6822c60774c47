/*
 * Shares one loaded asset per file name among the proxies that ask for it. Load enters the proxy
 * in the bank and either answers from there or goes on to LoadAsync, whose request comes back
 * through LoadComplete or LoadError. LoadComplete also puts the entry in unloadList, which stands
 * for a reference that UnloadOldest or OnSingletonDestroy gives back later. Bank, list and loader
 * are static, but the loader is made in OnSingletonAwake, so that has to run before the first
 * request.
 */
#include "assets/bundles/ProxyManager.h"

#include <algorithm>

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(ZLKIT::Ab::LoadProxy)
REGISTER_COMPONENT(ZLKIT::Ab::ProxyManager)

namespace ZLKIT::Ab {

namespace {

// Tries one kind after the other, since a bundle's kind isn't known here. With none found the
// result is the monostate, which HasAsset counts as no asset, so the next Load requests the file
// again.
AnyAsset AssetOf(const DataPtr& data) {
    if (auto texture = Manager::LoadAsset<Engine::TextureAsset>(data)) return texture;
    if (auto view = Manager::LoadAsset<Engine::TemplateAsset>(data)) return view;
    if (auto text = Manager::LoadAsset<Engine::TextAsset>(data)) return text;
    return {};
}

}  // namespace

bool ProxyManager::Wrap::IsShown() const {
    return std::any_of(proxies.begin(), proxies.end(), [](const auto& proxy) { return proxy != nullptr; });
}

void ProxyManager::Wrap::Complete() {
    const AnyAsset asset = obj;
    const auto told = proxies;  // a listener may ask for more
    // Newest first: proxies entered as A, B, C are told in the order C, B, A.
    for (auto proxy = told.rbegin(); proxy != told.rend(); ++proxy) {
        if (*proxy && (*proxy)->onLoaded) (*proxy)->onLoaded(asset, **proxy);
    }
}

void ProxyManager::OnSingletonAwake() {
    loader = Loader::Create(transform, downloadTimeout, downloadRetryNum);
    loader->onFinished.Add([] {
        if (onFinished) onFinished();
    });
    loader->onError.Add([](const std::string& path, const DataPtr& data, const Exception& error) {
        loader->Retry();
        LoadError(data);
        if (onError) onError(path, data, error);
    });
    loader->onFailedWrite.Add([](const std::string& path, const DataPtr& data, const Exception& error) {
        loader->Exit();
        if (onFailedWrite) onFailedWrite(path, data, error);
    });
}

void ProxyManager::OnSingletonDestroy() {
    Manager::Unload(unloadList, false);
    unloadList.clear();
    bank.clear();
}

void ProxyManager::Load(const std::string& fileName, LoadProxy& proxy, bool async) {
    if (!proxy.gameObject->IsActive()) {
        // The routine holds a Ref, so it can tell when the proxy is gone and end without loading.
        Instance()->StartRoutine(LoadWait(fileName, Engine::Ref<LoadProxy>(&proxy)));
        return;
    }
    for (auto& [name, other] : bank) std::erase(other.proxies, &proxy);  // it shows one file at a time
    Wrap& wrap = bank[fileName];
    std::erase(wrap.proxies, nullptr);
    wrap.proxies.emplace_back(&proxy);
    // The bank may still have the asset after its bundle was given back; no new request or
    // reference is needed then.
    if (wrap.HasAsset()) {
        if (proxy.onLoaded) proxy.onLoaded(AnyAsset(wrap.obj), proxy);
        return;
    }
    LoadAsync(fileName, async);
    // Purge(false) spares files that have a proxy, so the one entered above keeps its place.
    if (purgePolicy && purgePolicy()) Purge(false);
}

Engine::Routine ProxyManager::LoadWait(std::string fileName, Engine::Ref<LoadProxy> proxy) {
    while (proxy && !proxy->gameObject->IsActive()) co_await Engine::NextFrame{};
    if (proxy) Load(fileName, *proxy, false);
}

void ProxyManager::LoadAsync(const std::string& fileName, bool async) {
    Wrap& wrap = bank[fileName];
    // A second proxy for a file under way only joins the list, and Complete tells both. One
    // request also means one reference to give back.
    if (wrap.isRunning) return;
    UnloadOldest();
    const DataPtr data = Manager::GetData(fileName);
    if (!data) {
        if (onError) onError(fileName, nullptr, Exception("There is no such bundle", Exception::Code::Unknown));
        return;
    }
    wrap.isRunning = true;
    loader->Request(data, &LoadComplete, false, async);
}

void ProxyManager::UnloadOldest() {
    const ProxyManager& settings = *Instance();
    const auto count = static_cast<size_t>(settings.unloadDataNum);
    // With 32 and 16, nothing happens at 31 open bundles; at 32 the oldest 16 go and 16 stay. The
    // second test keeps `end` inside the list when unloadDataNum is the larger setting.
    if (unloadList.size() < static_cast<size_t>(settings.unloadExecDataNum) || unloadList.size() < count) return;
    const auto end = unloadList.begin() + settings.unloadDataNum;
    Manager::Unload(std::vector(unloadList.begin(), end), false);
    unloadList.erase(unloadList.begin(), end);
}

void ProxyManager::LoadComplete(const DataPtr& data) {
    // Comes before the search in the bank, so that the reference is given back even if the file is
    // no longer entered there.
    unloadList.push_back(data);
    const auto found = bank.find(data->name);
    if (found == bank.end()) return;
    found->second.obj = AssetOf(data);
    found->second.isRunning = false;
    found->second.Complete();
}

// The entry may be one that the files in the bank depend on.
void ProxyManager::LoadError(const DataPtr& data) {
    for (auto& [name, wrap] : bank) {
        const DataPtr wanted = Manager::GetData(name);
        const auto needed = Manager::GetDependencyData(wanted);
        // Hits files under way whose own entry failed, or one they depend on. Once isRunning is
        // down, a later Load can request them again.
        if (!wrap.isRunning || (wanted != data && std::find(needed.begin(), needed.end(), data) == needed.end()))
            continue;
        wrap.isRunning = false;
        Manager::Unload(wanted, false);
    }
}

void ProxyManager::Purge(bool force) {
    std::erase_if(bank, [force](const auto& entry) {
        const auto& [name, wrap] = entry;
        const DataPtr data = Manager::GetData(name);
        // Force lifts only the condition that nobody shows the asset. Files still loading, and
        // those whose bundle is still held, stay in either case.
        return wrap.HasAsset() && (force || !wrap.IsShown()) && data && data->refcount < 1;
    });
}

void ProxyManager::ClearLoadedCallback() {
    for (auto& [name, wrap] : bank) {
        for (const auto& proxy : wrap.proxies) {
            if (proxy) proxy->onLoaded = nullptr;
        }
    }
}

}  // namespace ZLKIT::Ab
