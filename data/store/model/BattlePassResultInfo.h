/*
 * Answers questions about one battle's gain for a battle pass straight from the server's record.
 * The record is shared and const, and the getters compute from it on each call, so there is no
 * second state to keep in step. They dereference the pointer without a test, so the constructor
 * must be given a record.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "api/battle/BattleResult.h"
#include "data/cards/ItemData.h"

namespace Ivra::Scenes::Result::BattlePass {

namespace GetRewardItemList {

// A reward of the battle pass.
struct BattlePassRewardData : Common::RewardData {
    BattlePassRewardData(const Http::Item::Reward& reward, bool isPaidReward)
        : RewardData(reward), isPaidReward(isPaidReward) {}
    BattlePassRewardData(int32_t itemType, int32_t itemId, int32_t num, bool isPaidReward)
        : RewardData(itemType, itemId, num), isPaidReward(isPaidReward) {}

    bool isPaidReward;
};

}  // namespace GetRewardItemList

// What a battle brought for one battle pass.
class BattlePassResultInfo {
public:
    static constexpr int32_t UPPER_LIMIT_NONE = -1;

    explicit BattlePassResultInfo(std::shared_ptr<const Http::Battle::BattlePassInfo> info)
        : master_(std::move(info)) {}

    int32_t BattlePassId() const { return master_->event_id; }
    int32_t CurrentGetPoint() const { return master_->after_point - master_->before_point; }
    bool HasPoint() const { return CurrentGetPoint() != 0; }
    double BaseRate() const { return master_->base_rate; }
    // Has a meaning only when HasUpperLimit() is true. Otherwise the -1 enters the subtraction,
    // and 30 points today give -31.
    int32_t TodayGettablePoint() const { return master_->todays_upper_limit - master_->todays_point; }
    bool HasUpperLimit() const { return master_->todays_upper_limit != UPPER_LIMIT_NONE; }
    // Needs points from this battle as well: 100 of 100 after a gain of 20 is true, while a battle
    // that brought nothing at a full limit is false.
    bool JustUpperLimit() const { return HasPoint() && TodayGettablePoint() == 0; }
    // Gives "30/100" for 30 points of 100. Ask HasUpperLimit() first, or the -1 is printed as the
    // limit.
    std::string TodayProgress() const {
        return std::to_string(master_->todays_point) + "/" + std::to_string(master_->todays_upper_limit);
    }
    int32_t CurrentTotalPoint() const { return master_->after_point; }
    int32_t BeforeTotalPoint() const { return master_->before_point; }
    int32_t WordCount() const { return master_->base_word; }
    bool IsWordCountLimit() const { return master_->is_word_limit; }
    bool IsPaidUser() const { return master_->is_paid_user; }
    // Those of the paid pass come last, and only for those who have it.
    std::vector<GetRewardItemList::BattlePassRewardData> RewardItems() const;
    const std::vector<std::shared_ptr<Http::BattlePass::BattlePassBonusResult>>& Bonuses() const {
        return master_->bonus_results;
    }

private:
    std::shared_ptr<const Http::Battle::BattlePassInfo> master_;
};

}  // namespace Ivra::Scenes::Result::BattlePass
