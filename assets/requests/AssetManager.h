#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <type_traits>

#include "assets/bundles/Manager.h"
#include "assets/requests/AssetRequest.h"
#include "engine/object/Routine.h"

namespace IVKT::Asset {

// What a caller waits for, and holds as long as the bundle is to stay loaded. The asset itself stays usable.
template <class T>
class AssetOperation {
public:
    AssetOperation(const std::string& assetName, std::string subAssetName)
        : assetName_(assetName), subAssetName_(std::move(subAssetName)), _request(std::in_place, assetName) {}

    // Done is an operation without an asset, too. A disposed one never is.
    bool IsDone() const { return _request && _request->IsDone(); }
    // Ends when it is done or disposed of. The operation must outlive it.
    Engine::Routine Wait() const {
        while (_request && !_request->IsDone()) co_await Engine::NextFrame{};
    }
    // Empty until it is done, and when there is no such asset.
    const T& GetAsset() {
        if (!asset_ && IsDone()) asset_ = Find();
        return asset_;
    }
    void Dispose() {
        _request.reset();
        asset_ = nullptr;
    }

private:
    T Find() const {
        if (subAssetName_.empty()) return ZLKIT::Ab::Manager::LoadAsset<T>(_request->GetData(), assetName_);
        if constexpr (std::is_same_v<T, Engine::SpriteAsset>) {
            const auto parts = ZLKIT::Ab::Manager::LoadAssetWithSubAssets<T>(_request->GetData(), assetName_);
            const auto found =
                std::find_if(parts.begin(), parts.end(), [this](const T& part) { return part->name == subAssetName_; });
            if (found != parts.end()) return *found;
        }
        return nullptr;
    }

    std::string assetName_, subAssetName_;
    std::optional<AssetRequest> _request;
    T asset_;
};

// Loads single assets by name. An asset's bundle bears its own name.
//
//   const auto icon = AssetManager::LoadAssetAsync<Engine::TextureAsset>("icon_s_0001001.png");
//   co_await icon->Wait();
//   image->SetTexture(icon->GetAsset());
class AssetManager {
public:
    static void Initialize();
    static inline Engine::Ref<Engine::SceneObject> RootObject;
    // Once per frame.
    static void Update();
    // Drops all requests. The caller then unloads all bundles.
    static void Cleanup() { AssetBundleRequest::Clear(); }

    template <class T>
    static std::shared_ptr<AssetOperation<T>> LoadAssetAsync(const std::string& assetName,
                                                             const std::string& subAssetName = "") {
        return std::make_shared<AssetOperation<T>>(assetName, subAssetName);
    }
};

}  // namespace IVKT::Asset

namespace IVKT {

class ResourceManager {
public:
    // Frees what nothing refers to any more.
    static Engine::Routine Unload();
};

}  // namespace IVKT
