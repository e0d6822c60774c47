/*
 * Holds a battle's result, the rank table and the event for the battle pass dialog, and answers
 * questions about ranks by looking up the points before and after the battle in that table.
 */
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/store/model/BattlePassData.h"
#include "data/store/model/BattlePassResultInfo.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/result/Arguments.h"

namespace Ivra::Scenes::Result::BattlePass {

using RankPtr = Common::BattlePass::RankCalculator::Rank;  // nullptr: none

// What a battle has earned for a battle pass, and the ranks around it.
class Model : public Common::Dialog::Model {
public:
    void Initialize(const Argument& argument);

    // The getters down to IsRankMax dereference info_ or ranks_ untested, so Initialize has to
    // come before them.
    const BattlePassResultInfo& ResultInfo() const { return *info_; }
    const Common::BattlePass::RankCalculator& Ranks() const { return *ranks_; }
    RankPtr CurrentRank() const { return ranks_->GetRank(info_->CurrentTotalPoint()); }
    bool IsRankUp() const { return ranks_->IsRankUp(info_->BeforeTotalPoint(), info_->CurrentTotalPoint()); }
    bool IsRankMax() const { return ranks_->IsMaxRank(CurrentRank()); }
    // Names of pictures; empty for none.
    std::string RankUpBackGroundImage() const { return event_ ? event_->BackGroundImage : ""; }
    std::string LogoImage() const { return event_ ? event_->ResultBanner : ""; }

    std::function<void()> onClosed;

private:
    std::shared_ptr<BattlePassResultInfo> info_;
    // May be null, and the picture names are then empty.
    std::shared_ptr<Common::BattlePass::BattlePassEventData> event_;
    std::unique_ptr<Common::BattlePass::RankCalculator> ranks_;
};

}  // namespace Ivra::Scenes::Result::BattlePass
