#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "data/cards/ItemData.h"
#include "engine/base/Value.h"

namespace Ivra::Scenes::Common::BattlePass::Advertisement {

// Whether a player without the paid pass has just missed something: an event's points before and after the last battle.
// It lies in the settings, so that it can wait for the next visit at home.
class BattlePassAdData {
public:
    enum class PremiumPassStatus : int32_t { None, Paid, NoPaid };

    int32_t EventId = 0;
    int32_t BeforeBattlePassPoint = 0;
    int32_t AfterBattlePassPoint = 0;  // 0 once it was looked at
    PremiumPassStatus PremiumPassStatusValue = PremiumPassStatus::None;

    std::string SaveKey() const { return "battlepass_ad_save_" + std::to_string(EventId); }
    void SaveADData() const;
    // What can't be read stays as it is.
    void LoadAdData();
    // From here on the points after the battle are those before the next one.
    void UpdateBeforeBattlePassPoint();
    bool IsShowAd() const {
        return AfterBattlePassPoint > 0 && BeforeBattlePassPoint < AfterBattlePassPoint &&
               PremiumPassStatusValue == PremiumPassStatus::NoPaid;
    }
    std::string Log() const;
};

// The argument of the scene "Common.BattlePass.Advertisement", which lists the rewards that the paid pass brings.
struct Argument : Engine::Boxed {
    Argument(std::string bannerName, std::vector<RewardData> itemList, bool isDataAll,
             std::function<void(int32_t)> callback)
        : bannerName(std::move(bannerName)),
          itemList(std::move(itemList)),
          isDataAll(isDataAll),
          callback(std::move(callback)) {}

    std::string bannerName;
    std::vector<RewardData> itemList;
    bool isDataAll;  // all rewards of the pass, not only those that were missed
    std::function<void(int32_t)> callback;
};

}  // namespace Ivra::Scenes::Common::BattlePass::Advertisement
