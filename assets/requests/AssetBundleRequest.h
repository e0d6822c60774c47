#pragma once

#include <memory>
#include <string>

#include "assets/bundles/Data.h"
#include "engine/object/Transform.h"

namespace IVKT::Asset {

// One bundle that asset requests need, shared by all of them. At most four are loaded at a time, so that a burst of
// requests spreads over frames. The bundle is given back in the frame after its last holder let go.
class AssetBundleRequest {
public:
    static constexpr int CONCURRENT_OPERATION_COUNT = 4;
    static constexpr float DOWNLOAD_TIMEOUT = 4;  // seconds
    static constexpr int DOWNLOAD_RETRY_COUNT = 5;

    // Makes the loaders, once.
    static void Initialized(Engine::Transform* root);
    static std::shared_ptr<AssetBundleRequest> Create(const std::string& assetBundleName);

    // Nothing more will come: the bundle is loaded, or can't be.
    bool IsDone() const { return _state == State::Done; }
    const ZLKIT::Ab::DataPtr& GetData() const { return _data; }
    void Release() { --_referenceCount; }

    // The frame's steps: gives back what nobody holds; starts loads.
    static void Refresh();
    static void Update();
    // Forgets all requests without giving anything back. Whoever still waits for one is told that it is done.
    static void Clear();

private:
    enum class State { None, Wait, Done };

    void Setup();

    int _referenceCount = 1;
    ZLKIT::Ab::DataPtr _data;
    bool holdsData_ = false;  // has taken a reference on the entry
    State _state = State::None;
};

}  // namespace IVKT::Asset
