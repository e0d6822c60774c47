#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/resources/BundleLoad.h"

namespace Engine {
class Component;
}
namespace Ivra::Scenes::Common {
class StampData;
}

namespace Ivra::Util::Stamp {

// A stamp with what it needs to be shown and heard at once.
struct StampCacheData {
    explicit StampCacheData(int32_t stampId) : StampId(stampId) {}

    const int32_t StampId;
    Engine::SpriteAsset StampSprite;
    std::shared_ptr<SoundResource> StampSE;  // absent for a stamp without a sound
    bool IsUse = false;                      // somebody needs it: it isn't thrown out
    std::shared_ptr<const Scenes::Common::StampData> master;

    bool HasSe() const;
    void Dispose();
};

// Keeps the pictures and sounds of the stamps that players send each other. Whoever needs stamps first marks all as
// unused, then loads its own; when there are many, each load ends by throwing out the oldest that nobody uses.
class StampCache {
public:
    using Finished = std::function<void()>;

    static StampCache& GetInstance();

    std::shared_ptr<StampCacheData> GetStampByCache(int32_t stampId) const;
    Engine::SpriteAsset GetStampSpriteByCache(int32_t stampId) const;
    std::shared_ptr<SoundResource> GetStampSEByCache(int32_t stampId) const;
    bool IsHaveStampData(int32_t stampId) const { return GetStampByCache(stampId) != nullptr; }

    void ResetUnUseAll();
    void DisposeCache();

    // Loads the stamps of all the player's decks.
    void ReloadUserStampCache(Finished callback);
    // Loads these; the load ends with `component`, then without the callback.
    void AddUserStampCache(Engine::Component* component, std::vector<int32_t> stampIds, Finished callback);

    std::vector<int32_t> GetStampDeckIdListAll() const;
    // The bundles of those stamps that aren't here yet.
    std::vector<std::string> ConvertAssetBundleNameList(const std::vector<int32_t>& stampIds) const;
    static bool IsDisableStampId(int32_t stampId) { return stampId < 1; }

private:
    static constexpr size_t kMany = 149;

    Engine::Routine Load(std::vector<int32_t> stampIds, Finished callback);
    Engine::Routine LoadStamp(int32_t stampId);
    void ThrowOutUnused();

    std::vector<std::shared_ptr<StampCacheData>> stamps_;  // the oldest first
};

}  // namespace Ivra::Util::Stamp
