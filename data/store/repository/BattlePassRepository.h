#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "data/store/Records.h"

namespace Ivra::Http {
struct BattlePassEventBase;
namespace BattlePass {
struct GetBattlePassDetailResponse;
}
namespace Home {
struct BattlePassHomeButton;
}
}  // namespace Ivra::Http
namespace Ivra::Scenes {
namespace Common {
struct RewardData;
namespace BattlePass {
class BattlePassEventData;
struct BattlePassDetailData;
struct BattlePassRankData;
namespace Advertisement {
class BattlePassAdData;
}
}  // namespace BattlePass
}  // namespace Common
namespace Result::BattlePass {
class BattlePassResultInfo;
}
}  // namespace Ivra::Scenes

namespace Ivra::Util {

class IDataRepository;

namespace Repository {

// The battle passes, and for each of them whether its paid pass is to be advertised: when a battle lifted a player
// without it to a rank that calls for it.
class BattlePassRepository {
public:
    using EventData = Scenes::Common::BattlePass::BattlePassEventData;
    using AdData = Scenes::Common::BattlePass::Advertisement::BattlePassAdData;

    explicit BattlePassRepository(IDataRepository& store) : store_(store) {}

    // Events that are known stay the same objects, over their new rows.
    int32_t UpdateBattlePassBase(const std::vector<Http::BattlePassEventBase>& rows);
    std::shared_ptr<EventData> GetBattlePassData(int32_t event_id) const;
    const Records<EventData>& GetAllBattlePassList() const { return events_; }
    Records<EventData> GetInSessionBattlePassList() const;  // those that run now

    void UpdateHomeBattlePass(const Records<Http::Home::BattlePassHomeButton>& buttons);
    const Records<Http::Home::BattlePassHomeButton>& GetHomeBattlePass() const { return homeButtons_; }
    void UpdateBattlePassDetail(const std::shared_ptr<Http::BattlePass::GetBattlePassDetailResponse>& answer);
    const std::shared_ptr<Scenes::Common::BattlePass::BattlePassDetailData>& GetBattlePassDetail() const {
        return detail_;
    }

    // The points before a battle, and those after it.
    void SaveBeforeBattlePassRank();
    void SetAfterBattlePassData(const Records<Scenes::Result::BattlePass::BattlePassResultInfo>& results);
    void ResetBeforeAfterRankValue(int32_t eventId);

    // Whether an advertisement is due. What was looked at and isn't, won't be.
    bool IsShowPremiumADDialog();
    bool IsShowADDialog(const AdData& adData) const;
    std::shared_ptr<AdData> GetCurrentBattlePassAdData() const;  // nullptr when none is due
    // The ranks that the battle reached.
    std::vector<std::shared_ptr<const Scenes::Common::BattlePass::BattlePassRankData>> GetRankListByBattlePassADData(
        const AdData& adData) const;
    // What the pass would have brought until now.
    std::vector<Scenes::Common::RewardData> GetADItemList(int32_t eventId) const;
    // Shows that list, or all rewards of the pass. `callback` gets 0 when there is nothing to show.
    void ShowPremiumPassAdvertiseDialog(int32_t eventId, bool isDataAll, std::function<void(int32_t)> callback);

private:
    std::shared_ptr<AdData> FindAdData(int32_t eventId) const;
    AdData& AdDataOf(int32_t eventId);  // a new one when there is none

    IDataRepository& store_;
    Records<EventData> events_;
    Records<Http::Home::BattlePassHomeButton> homeButtons_;
    Records<AdData> adDatas_;
    std::shared_ptr<Scenes::Common::BattlePass::BattlePassDetailData> detail_;
};

}  // namespace Repository
}  // namespace Ivra::Util
