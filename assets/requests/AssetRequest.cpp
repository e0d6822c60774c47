/*
 * Turns a bundle's name into holds on that bundle and on its dependencies; the destructor lets go
 * of each one.
 */
#include "assets/requests/AssetRequest.h"

#include <algorithm>
#include <functional>

#include "assets/bundles/Manager.h"

namespace IVKT::Asset {

AssetRequest::AssetRequest(const std::string& assetBundleName) {
    const auto data = ZLKIT::Ab::Manager::GetData(assetBundleName);
    if (!data) return;
    _requests.push_back(AssetBundleRequest::Create(assetBundleName));
    for (const auto& dependency : ZLKIT::Ab::Manager::GetDependencyData(data)) {
        _requests.push_back(AssetBundleRequest::Create(dependency->name));
    }
}

AssetRequest::~AssetRequest() {
    for (const auto& request : _requests) request->Release();
}

// True for an empty list, so a name without a bundle is done at once, with no data.
bool AssetRequest::IsDone() const {
    return std::all_of(_requests.begin(), _requests.end(), std::mem_fn(&AssetBundleRequest::IsDone));
}

}  // namespace IVKT::Asset
