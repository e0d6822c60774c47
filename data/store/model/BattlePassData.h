#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/cards/ItemData.h"
#include "words/facts/WordMaster.h"

namespace Ivra::Http {
struct BattlePassEventBase;
struct BattlePassRankBase;
namespace BattlePass {
struct BattlePassBonus;
struct BattlePassDailyBonus;
struct GetBattlePassDetailResponse;
}  // namespace BattlePass
}  // namespace Ivra::Http

// A battle pass is an event whose points, earned in battle, climb a ladder of ranks. Each rank has rewards for every
// player, and more for those who bought the pass.

namespace Ivra::Scenes::Common::BattlePass {

struct BattlePassRankData {
    explicit BattlePassRankData(const Http::BattlePassRankBase& row);

    int32_t rank;
    std::string name;
    std::string special_name;  // of ranks that are milestones
    int32_t require_point;
    std::vector<RewardData> normal_rewards;
    std::vector<RewardData> paid_rewards;
    bool advertise;  // whoever reaches it without the pass is told what he misses
};
using Ranks = std::vector<std::shared_ptr<const BattlePassRankData>>;

// One event.
class BattlePassEventData {
public:
    explicit BattlePassEventData(const Http::BattlePassEventBase& row) { Update(row); }
    void Update(const Http::BattlePassEventBase& row);

    int32_t EventId{};
    int64_t StartTs{};
    int64_t EndTs{};
    int32_t DisplayCardBaseId{};
    int32_t CatalogId{};  // of the pass in the shop
    std::string BackGroundImage;
    std::string BgmName;
    std::string LogoImage;
    std::string ResultBanner;
    BattlePass::Ranks Ranks;  // the lowest first

    bool IsOpen() const;
};

// The player's state in one event.
struct BattlePassDetailData {
    explicit BattlePassDetailData(const Http::BattlePass::GetBattlePassDetailResponse& answer);

    int32_t EventId;
    int32_t TotalPoint;
    int32_t TodaysPoint;
    int32_t PointUpperLimit;  // for each day; -1: none
    std::string HowToPlayWebview;
    std::vector<std::shared_ptr<Http::BattlePass::BattlePassDailyBonus>> DailyBonusList;
    bool IsPaid;  // the player has bought the pass
};

// What earns extra points.
enum class BonusType : int32_t { None = -1, WordNum = 5, Theme, Card, ThemeAndWordLength, Quest };
struct BonusTypeExtension {
    static bool IsTheme(int32_t bonusType) {
        return bonusType == static_cast<int32_t>(BonusType::Theme) ||
               bonusType == static_cast<int32_t>(BonusType::ThemeAndWordLength);
    }
};

// What each type of bonus asks for. The server counts; the client shows it, and marks the words that hit a theme.
namespace Bonuses {

struct BaseBonusPointData {
    explicit BaseBonusPointData(const Http::BattlePass::BattlePassBonus& bonus);

    int32_t RewardPoint;
    int32_t Limit;  // times a day
};
struct WordNumBonusData : BaseBonusPointData {
    explicit WordNumBonusData(const Http::BattlePass::BattlePassBonus& bonus);

    int32_t NeedWordNum;
};
struct ThemeBonusData : BaseBonusPointData {
    explicit ThemeBonusData(const Http::BattlePass::BattlePassBonus& bonus);

    int32_t ThemeId;
    int32_t NeedWordLength;  // 0: any

    std::string NeedWordLengthText() const;  // to follow the theme's name
    bool MatchCondition(const WordMaster::Param& word) const;
};
struct CardBonusData : BaseBonusPointData {
    explicit CardBonusData(const Http::BattlePass::BattlePassBonus& bonus);

    int32_t CardId;
};
struct QuestBonusData : BaseBonusPointData {
    explicit QuestBonusData(const Http::BattlePass::BattlePassBonus& bonus);

    int32_t QuestId;
};

}  // namespace Bonuses
}  // namespace Ivra::Scenes::Common::BattlePass

namespace Ivra::Scenes::Result::BattlePass {

// A rank, asked about points.
class Rank {
public:
    explicit Rank(std::shared_ptr<const Common::BattlePass::BattlePassRankData> rankData)
        : master_(std::move(rankData)) {}

    const std::string& Name() const { return master_->name; }
    int32_t RankIndex() const { return master_->rank; }
    int32_t RequirePoint() const { return master_->require_point; }
    const std::string& SpecialName() const { return master_->special_name; }
    bool HasSpecialName() const { return !master_->special_name.empty(); }
    // The first reward of the rank, or nullptr.
    const Common::RewardData* TypicalNormalReward() const { return First(master_->normal_rewards); }
    const Common::RewardData* TypicalPaidReward() const { return First(master_->paid_rewards); }
    int32_t GetRankUpNeedPoint(int32_t currentPoint) const { return RequirePoint() - currentPoint; }
    bool IsUnderRank(int32_t currentPoint) const { return currentPoint >= RequirePoint(); }  // it is reached
    bool IsOverRank(int32_t currentPoint) const { return currentPoint < RequirePoint(); }
    bool IsEqual(const Rank* rank) const {
        return rank && Name() == rank->Name() && RequirePoint() == rank->RequirePoint();
    }

private:
    static const Common::RewardData* First(const std::vector<Common::RewardData>& rewards) {
        return rewards.empty() ? nullptr : &rewards.front();
    }

    std::shared_ptr<const Common::BattlePass::BattlePassRankData> master_;
};

}  // namespace Ivra::Scenes::Result::BattlePass

namespace Ivra::Scenes::Common::BattlePass {

// Which rank points give. It takes the ranks as they come: the lowest first. Answers are nullptr where there is none.
class RankCalculator {
public:
    using Rank = std::shared_ptr<const Result::BattlePass::Rank>;

    explicit RankCalculator(const Ranks& ranks);

    Rank GetRank(int32_t point) const;
    Rank GetNextRank(int32_t point) const;
    Rank GetNextSpNameRank(const Rank& nowRank) const;  // the next milestone
    Rank GetLastSpNameRank() const;
    Rank GetRankByRankId(int32_t rankId) const;
    bool IsMaxRank(const Rank& rank) const;
    bool IsRankUp(int32_t pointBefore, int32_t pointNow) const;  // the first rank counts, too
    float GetNextRankProgress(int32_t point) const;              // 0 with the rank just reached, 1 with the last one
    int32_t GetNextRankRemainPoint(int32_t point) const;

private:
    std::vector<Rank> ranks_;
};

}  // namespace Ivra::Scenes::Common::BattlePass
