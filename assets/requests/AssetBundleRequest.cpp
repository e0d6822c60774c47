/*
 * Hands out shared requests by bundle name and lets a fixed set of loaders work them off in order.
 * Create finds or makes a request and queues it unless it is done at once; Update gives queued
 * requests to idle loaders, and Refresh drops those that nobody refers to. Initialized has to come
 * first, as Update starts nothing without loaders, and Update must be called again and again to
 * keep the queue moving.
 */
#include "assets/requests/AssetBundleRequest.h"

#include <deque>
#include <map>
#include <vector>

#include "assets/bundles/Manager.h"

namespace IVKT::Asset {

using ZLKIT::Ab::Loader;
using ZLKIT::Ab::Manager;

namespace {

using RequestPtr = std::shared_ptr<AssetBundleRequest>;

std::vector<Engine::Ref<Loader>> loaders;
std::map<std::string, RequestPtr> caches;  // by the bundle's name
std::deque<RequestPtr> waiting;            // for a loader, oldest first

}  // namespace

void AssetBundleRequest::Initialized(Engine::Transform* root) {
    // A second call changes nothing while the first loader lives.
    if (!loaders.empty() && loaders.front()) return;
    loaders.clear();  // they went with an earlier client of the same process
    for (int i = 0; i < CONCURRENT_OPERATION_COUNT; ++i) {
        Loader* loader = Loader::Create(root, DOWNLOAD_TIMEOUT, DOWNLOAD_RETRY_COUNT, 1);
        // The request ends without a bundle, and the loader is free for others.
        loader->onError.Add([loader](const auto&, const auto&, const auto&) { loader->Exit(); });
        loaders.emplace_back(loader);
    }
}

RequestPtr AssetBundleRequest::Create(const std::string& assetBundleName) {
    // For a new name this puts an empty pointer into the cache, which the lines below fill through
    // the reference.
    RequestPtr& request = caches[assetBundleName];
    if (request) {
        ++request->_referenceCount;
        return request;
    }
    request = std::make_shared<AssetBundleRequest>();
    request->_data = Manager::GetData(assetBundleName);
    request->Setup();
    if (!request->IsDone()) waiting.push_back(request);
    return request;
}

void AssetBundleRequest::Setup() {
    // An entry that is already loaded needs no loader: the request takes its own reference and is
    // done. An unknown name is done too, but holds nothing.
    if (_data && !_data->IsLoaded()) return;
    _state = State::Done;
    if (!_data) return;
    ++_data->refcount;
    holdsData_ = true;
}

void AssetBundleRequest::Refresh() {
    std::erase_if(caches, [](const auto& entry) {
        AssetBundleRequest& request = *entry.second;
        // A request in State::Wait is with a loader, so it stays even when nobody refers to it.
        if (request._referenceCount > 0 || request._state == State::Wait) return false;
        if (request.holdsData_) Manager::Release(request._data);
        return true;
    });
}

void AssetBundleRequest::Update() {
    // Requests given up before their turn leave the queue here and take no loader's time.
    std::erase_if(waiting, [](const RequestPtr& request) { return request->_referenceCount < 1; });
    for (const auto& loader : loaders) {
        if (waiting.empty()) return;
        if (!loader || loader->IsRunning()) continue;
        const RequestPtr request = waiting.front();
        waiting.pop_front();
        request->_state = State::Wait;
        request->holdsData_ = true;
        // The listener needs its own id to remove itself, but Add returns that only afterwards;
        // the shared box is captured first and filled then. Without the removal, the loader's
        // later finishes would run it again for this old request.
        const auto id = std::make_shared<Engine::ListenerId>();
        *id = loader->onFinished.Add([loader, id, request] {
            loader->onFinished.Remove(*id);
            request->_state = State::Done;
        });
        // Requested without dependencies, which fits Refresh: Release gives back the entry alone.
        loader->Request(request->_data, {}, /*dl_only=*/false, /*async=*/true, /*dependency=*/false);
    }
}

void AssetBundleRequest::Clear() {
    // Callers may still hold these requests after the cache lets go, so they are marked done
    // first. The loaders remain for requests made later.
    for (const auto& [name, request] : caches) request->_state = State::Done;
    caches.clear();
    waiting.clear();
    for (const auto& loader : loaders) {
        if (loader) loader->Exit();
    }
}

}  // namespace IVKT::Asset
