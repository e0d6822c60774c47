#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "api/master/Banner.h"
#include "api/master/Item.h"

namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Common {

// A kind of item, and how many of it there are.
struct ItemData {
    explicit ItemData(std::shared_ptr<const Http::Item::ItemBase> row) : master(std::move(row)) {}

    int32_t num = 0;
    const std::shared_ptr<const Http::Item::ItemBase> master;

    std::string DisplayHasCount() const;  // "999+" when there are more than the display takes
    std::string ImagePath() const;
};

// The emblem that players wear from a rank on.
struct UserLevelTierData {
    explicit UserLevelTierData(const Http::UserLevelTierBase* row)
        : RequireLevel(row ? row->require_level : 0), EmblemImageName(row ? row->emblem_image_name : "") {}

    int32_t RequireLevel;
    std::string EmblemImageName;
};

// Something that the player gets.
struct RewardData {
    RewardData(int32_t itemType, int32_t itemId, int32_t num) : item_type(itemType), item_id(itemId), num(num) {}
    explicit RewardData(const Http::Item::Reward& reward) : RewardData(reward.item_type, reward.item_id, reward.num) {}

    int32_t item_type;
    int32_t item_id;
    int32_t num;

    // The same thing, whatever its amount.
    bool IsEqual(const RewardData& other) const { return item_id == other.item_id && item_type == other.item_type; }
    void AddNum(int32_t amount) { num += amount; }
};

// What a reward is called, and its picture.
class RewardNameFinder {
public:
    explicit RewardNameFinder(Util::IDataRepository* repository = nullptr) : _repository(repository) {}

    std::string GetIconName(const RewardData& reward) const;
    std::string GetItemName(const RewardData& reward) const;

private:
    Util::IDataRepository* _repository;
};

}  // namespace Ivra::Scenes::Common
