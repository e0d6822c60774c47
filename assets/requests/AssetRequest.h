#pragma once

#include <memory>
#include <string>
#include <vector>

#include "assets/requests/AssetBundleRequest.h"

namespace IVKT::Asset {

// One caller's hold on the bundle of an asset and on the bundles that this one needs.
class AssetRequest {
public:
    explicit AssetRequest(const std::string& assetBundleName);
    ~AssetRequest();

    bool IsDone() const;
    // Nothing when there is no such bundle.
    ZLKIT::Ab::DataPtr GetData() const { return _requests.empty() ? nullptr : _requests.front()->GetData(); }

private:
    std::vector<std::shared_ptr<AssetBundleRequest>> _requests;  // the asset's own bundle first
};

}  // namespace IVKT::Asset
