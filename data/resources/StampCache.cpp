/*
 * Loads the pictures and sounds of stamps and holds them in one list for the whole program. Load
 * is the way in: it has missing bundles downloaded, completes the stamps one after another and
 * marks them as used, then throws out surplus ones and calls back. Marks come off only through
 * ResetUnUseAll or disposal, so a caller that leaves out the reset keeps earlier stamps from being
 * thrown out.
 */
#include "data/resources/StampCache.h"

#include <algorithm>
#include <optional>

#include "data/context/Context.h"
#include "data/context/ScreenServices.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Util::Stamp {

using Scenes::Common::StampData;

namespace {

// Shows that the player has to wait, for as long as it lives: also when the load is stopped from outside.
struct Waiting {
    Waiting() { ScreenServices::current.startIndicator(false); }
    Waiting(const Waiting&) = delete;
    Waiting& operator=(const Waiting&) = delete;
    ~Waiting() { ScreenServices::current.stopIndicator(false); }
};

}  // namespace

bool StampCacheData::HasSe() const { return master && master->HasSe(); }

void StampCacheData::Dispose() {
    IsUse = false;
    StampSprite = nullptr;
    master = nullptr;
    // The sound is disposed even if others still hold it, whereas the picture is merely let go.
    if (StampSE) StampSE->Dispose();
    StampSE = nullptr;
}

StampCache& StampCache::GetInstance() {
    static StampCache cache;
    return cache;
}

std::shared_ptr<StampCacheData> StampCache::GetStampByCache(int32_t stampId) const {
    const auto found = std::ranges::find(stamps_, stampId, [](const auto& stamp) { return stamp->StampId; });
    return found == stamps_.end() ? nullptr : *found;
}

Engine::SpriteAsset StampCache::GetStampSpriteByCache(int32_t stampId) const {
    const auto stamp = GetStampByCache(stampId);
    return stamp ? stamp->StampSprite : nullptr;
}

std::shared_ptr<SoundResource> StampCache::GetStampSEByCache(int32_t stampId) const {
    const auto stamp = GetStampByCache(stampId);
    return stamp ? stamp->StampSE : nullptr;
}

void StampCache::ResetUnUseAll() {
    // Releases nothing yet: unmarked stamps can still be found and used until a later load throws
    // them out.
    for (const auto& stamp : stamps_) stamp->IsUse = false;
}

void StampCache::DisposeCache() {
    for (const auto& stamp : stamps_) stamp->Dispose();
    stamps_.clear();
}

void StampCache::ReloadUserStampCache(Finished callback) {
    AddUserStampCache(Context::Instance(), GetStampDeckIdListAll(), std::move(callback));
}

void StampCache::AddUserStampCache(Engine::Component* component, std::vector<int32_t> stampIds, Finished callback) {
    component->StartRoutine(Load(std::move(stampIds), std::move(callback)));
}

std::vector<int32_t> StampCache::GetStampDeckIdListAll() const {
    std::vector<int32_t> all;
    for (const auto& deck : Context::data().UserStampDeckRepository().GetAll()) {
        // Only the part of the list from here on is searched, so an id is dropped when it repeats
        // within a deck but not across decks: {1, 2, 1} and {2, 3} give 1, 2, 2, 3.
        const auto begin = static_cast<std::ptrdiff_t>(all.size());
        for (const int32_t id : deck->StampIds) {
            if (std::find(all.begin() + begin, all.end(), id) == all.end()) all.push_back(id);
        }
    }
    return all;
}

std::vector<std::string> StampCache::ConvertAssetBundleNameList(const std::vector<int32_t>& stampIds) const {
    std::vector<std::string> names;
    for (const int32_t id : stampIds) {
        if (IsDisableStampId(id) || IsHaveStampData(id)) continue;
        names.push_back(StampData::GetStampSpriteName(id));
        const auto master = Context::data().StampRepository().GetStampData(id);
        if (master && master->HasSe()) {
            names.push_back(master->SeName + ".acb");
        }
    }
    return names;
}

Engine::Routine StampCache::Load(std::vector<int32_t> stampIds, Finished callback) {
    // Optional, so that the indicator can be stopped before the callback runs. If the routine is
    // destroyed earlier, the destructor stops it.
    std::optional<Waiting> waiting(std::in_place);
    // Shared with the downloader's callback, which may still come after this routine has been
    // stopped.
    const auto isDownloading = std::make_shared<bool>(true);
    SceneResourceContainer::DownloadNotExistAsset(ConvertAssetBundleNameList(stampIds),
                                                  [isDownloading] { *isDownloading = false; });
    while (*isDownloading) co_await Engine::NextFrame{};
    for (const int32_t id : stampIds) {
        if (!IsDisableStampId(id)) co_await LoadStamp(id);
    }
    ThrowOutUnused();
    waiting.reset();
    if (callback) callback();
}

Engine::Routine StampCache::LoadStamp(int32_t stampId) {
    auto stamp = GetStampByCache(stampId);
    if (!stamp) {
        stamp = std::make_shared<StampCacheData>(stampId);
        stamp->master = Context::data().StampRepository().GetStampData(stampId);
    }
    // A stamp whose picture couldn't be loaded stays in the list without one, so the next load of
    // its id tries again.
    if (!stamp->StampSprite) {
        const auto keep = [stamp](const Engine::SpriteAsset& sprite) { stamp->StampSprite = sprite; };
        co_await SceneResourceContainer::LoadAssetBundleSprite(StampData::GetStampSpriteName(stampId), false, keep);
    }
    if (stamp->HasSe() && !stamp->StampSE) {
        stamp->StampSE = SoundResource::Request(stamp->master->SeName);
        if (stamp->StampSE) co_await stamp->StampSE->CheckDone();
    }
    // Another load may have brought the same stamp meanwhile, or everything may have been thrown out.
    const auto known = GetStampByCache(stampId);
    // The stamp already in the list wins, and the one built here is given up with its sound. This
    // keeps each id in the list once.
    if (known && known != stamp) stamp->Dispose();
    if (!known) stamps_.push_back(stamp);
    (known ? known : stamp)->IsUse = true;
}

void StampCache::ThrowOutUnused() {
    // Goes on until fewer than kMany are left or the end is reached: of 151 stamps, the three
    // oldest unused ones go and 148 stay. If all are in use, none goes. After an erase the next
    // stamp moves to index i, so i stays as it is.
    for (size_t i = 0; i < stamps_.size() && stamps_.size() >= kMany;) {
        if (stamps_[i]->IsUse) {
            ++i;
            continue;
        }
        stamps_[i]->Dispose();
        stamps_.erase(stamps_.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

}  // namespace Ivra::Util::Stamp
