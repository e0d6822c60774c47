/*
 * Builds the flat list of battle pass rewards, normal ones first, each marked with whether it
 * belongs to the paid pass.
 */
#include "data/store/model/BattlePassResultInfo.h"

namespace Ivra::Scenes::Result::BattlePass {

std::vector<GetRewardItemList::BattlePassRewardData> BattlePassResultInfo::RewardItems() const {
    std::vector<GetRewardItemList::BattlePassRewardData> rewards;
    for (const auto& reward : master_->normal_rewards) {
        // Empty entries are dropped, so the list may be shorter than the server's.
        if (reward) rewards.emplace_back(*reward, false);
    }
    if (!IsPaidUser()) return rewards;
    for (const auto& reward : master_->paid_rewards) {
        if (reward) rewards.emplace_back(*reward, true);
    }
    return rewards;
}

}  // namespace Ivra::Scenes::Result::BattlePass
