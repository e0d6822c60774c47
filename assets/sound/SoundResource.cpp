/*
 * Shares one background load of a cue sheet among all who request it. Request() only finds or adds
 * an entry in assetList and counts the holder; Update() then registers the banks that have
 * arrived, together with their cue names, and starts waiting loads from the oldest on. Dispose()
 * gives the hold back, and the last one takes the sheet away. Nothing loads unless Update() is
 * called again and again, and a failed load counts as done, so that waiting routines go on.
 */
#include "assets/sound/SoundResource.h"

#include <algorithm>
#include <vector>

#include "assets/sound/AudioManager.h"
#include "assets/sound/SoundAssets.h"
#include "assets/sound/SoundManager.h"
#include "engine/base/Log.h"
#include "engine/frame/Background.h"

namespace IVKT::Sound {

using AudioManager = ZLKIT::Audio::Manager;
using ZLKIT::Audio::Bank;

// One sheet, shared by all who asked for it.
class SoundResource::SoundAsset {
public:
    explicit SoundAsset(std::string cueSheetName) : _cueSheetName(std::move(cueSheetName)) {}

    const std::string& Name() const { return _cueSheetName; }
    bool IsDone() const { return _isDone; }
    bool IsRequested() const { return _isDone || _loader.IsStarted(); }
    bool IsLoading() const { return _loader.IsStarted(); }

    void AddRef() { ++_referenceCount; }
    // True for the last one.
    bool Release() { return --_referenceCount == 0; }

    void Request();
    void Update();
    void Shutdown();
    // Ends a load that nobody steps any more.
    void Abandon() {
        // Being done as well as without a loader, the entry is never requested again, and a
        // routine in CheckDone() can end.
        _loader = {};
        _isDone = true;
    }

private:
    std::string _cueSheetName;
    int _referenceCount = 0;
    bool _isDone = false;
    Engine::Background<std::shared_ptr<const Bank>> _loader;
    std::shared_ptr<ZLKIT::Audio::Sheet> _sheet;
};

namespace {

std::vector<std::shared_ptr<SoundResource::SoundAsset>> assetList;  // oldest first

}  // namespace

void SoundResource::SoundAsset::Request() {
    // A failed load is not tried again as long as its entry lives, because done counts as
    // requested.
    if (IsRequested()) return;
    const std::string bank = SoundAssets::GetAssetPath(_cueSheetName + ".acb");
    if (bank.empty()) {
        _isDone = true;
        return;
    }
    const std::string waves = SoundAssets::GetAssetPath(_cueSheetName + ".awb");
    // The strings are captured by value, so the work in the background does not depend on this
    // entry staying alive.
    _loader = Engine::Background<std::shared_ptr<const Bank>>(
        [sheet = _cueSheetName, bank, waves] { return Bank::Open(sheet, bank, waves); });
}

void SoundResource::SoundAsset::Update() {
    if (!_loader.IsStarted() || !_loader.IsDone()) return;
    if (const auto bank = _loader.Take()) {
        _sheet = AudioManager::AddSheet(_cueSheetName, bank);
        SoundManager::AddCueInfo(_cueSheetName);
    } else {
        Engine::Log::Error("file[" + _cueSheetName + ".acb] load error.");
    }
    _isDone = true;
}

void SoundResource::SoundAsset::Shutdown() {
    _loader = {};
    if (!_sheet) return;
    // Asked before the release, since afterwards the manager may no longer know the sheet and the
    // comparison would fail.
    const bool isOurs = AudioManager::GetSheet(_cueSheetName) == _sheet;
    AudioManager::ReleaseSheet(_sheet);
    _sheet = nullptr;
    // Someone else may still hold the sheet, or have registered a newer one.
    if (isOurs && !AudioManager::GetSheet(_cueSheetName)) SoundManager::RemoveCueInfo(_cueSheetName);
}

std::shared_ptr<SoundResource> SoundResource::Request(const std::string& cueSheetName) {
    if (cueSheetName.empty()) return nullptr;
    auto found = std::find_if(assetList.begin(), assetList.end(),
                              [&](const auto& asset) { return asset->Name() == cueSheetName; });
    if (found == assetList.end()) {
        // insert() can move the whole list, so the iterator has to be taken anew.
        found = assetList.insert(found, std::make_shared<SoundAsset>(cueSheetName));
    }
    auto resource = std::make_shared<SoundResource>();
    resource->_asset = *found;
    resource->_asset->AddRef();
    return resource;
}

bool SoundResource::IsDone() const { return !_asset || _asset->IsDone(); }

Engine::Routine SoundResource::CheckDone() {
    while (!IsDone()) co_await Engine::NextFrame{};
}

void SoundResource::Dispose() {
    // Emptying _asset first makes a second call harmless, such as the destructor's after an
    // explicit Dispose(). The local pointer keeps the asset alive for Shutdown() once it has left
    // the list.
    const auto asset = std::exchange(_asset, nullptr);
    if (!asset || !asset->Release()) return;
    std::erase(assetList, asset);
    asset->Shutdown();
}

void SoundResource::Update() {
    for (const auto& asset : assetList) asset->Update();
    // Counted after the finished loads were collected, so their places can be filled in the same
    // frame: with three still loading, one more starts.
    auto loading =
        std::count_if(assetList.begin(), assetList.end(), [](const auto& asset) { return asset->IsLoading(); });
    for (const auto& asset : assetList) {
        if (loading >= RESUEST_COUNT_MAX) return;
        if (asset->IsRequested()) continue;
        asset->Request();
        ++loading;
    }
}

void SoundResource::Cleanup() {
    for (const auto& asset : std::exchange(assetList, {})) {
        if (!asset->IsDone()) asset->Abandon();
    }
}

}  // namespace IVKT::Sound
