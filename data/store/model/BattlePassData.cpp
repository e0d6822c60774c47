/*
 * Turns the server's battle pass rows and answers into the client's records, and works out which
 * rank a number of points gives. BattlePassEventData holds the ladder of ranks; RankCalculator
 * wraps each of them in a Rank and answers by searching that list from one end or the other. The
 * searches never sort, so their answers depend on ranks that come with ascending points.
 */
#include "data/store/model/BattlePassData.h"

#include <algorithm>

#include "api/battlepass/BattlePass.h"
#include "api/master/Season.h"
#include "engine/base/Parse.h"
#include "engine/base/Utf.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Common::BattlePass {
namespace {

// Bonus conditions come as text. What can't be read becomes 0, which as a theme's word length
// means that any length will do.
int32_t ToNumber(const std::string& text) { return Engine::ParseNumber<int32_t>(text).value_or(0); }

}  // namespace

BattlePassRankData::BattlePassRankData(const Http::BattlePassRankBase& row)
    : rank(row.rank),
      name(row.name),
      special_name(row.special_name),
      require_point(row.require_point),
      normal_rewards(row.normal_rewards.begin(), row.normal_rewards.end()),
      paid_rewards(row.paid_rewards.begin(), row.paid_rewards.end()),
      advertise(row.advertise) {}

void BattlePassEventData::Update(const Http::BattlePassEventBase& row) {
    EventId = row.event_id;
    StartTs = row.start_ts;
    EndTs = row.end_ts;
    DisplayCardBaseId = row.display_card_base_id;
    CatalogId = row.catalog_id;
    BackGroundImage = row.background_image_name;
    BgmName = row.bgm_name;
    LogoImage = row.logo_image_name;
    ResultBanner = row.result_banner_name;
    // Update can run again on the same object; without this the new ranks would be appended to the
    // old ones. Whoever still holds an old rank keeps it alive.
    Ranks.clear();
    for (const auto& rank : row.ranks) Ranks.push_back(std::make_shared<const BattlePassRankData>(rank));
}

bool BattlePassEventData::IsOpen() const {
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    // Both ends are exclusive, and an event whose start is 0 is never open.
    return StartTs > 0 && StartTs < now && now < EndTs;
}

BattlePassDetailData::BattlePassDetailData(const Http::BattlePass::GetBattlePassDetailResponse& answer)
    : EventId(answer.event_id),
      TotalPoint(answer.total_point),
      TodaysPoint(answer.todays_point),
      PointUpperLimit(answer.daily_point_upper_limit),
      HowToPlayWebview(answer.how_to_play_webview),
      DailyBonusList(answer.daily_bonus_list),
      IsPaid(answer.is_paid_user) {}

namespace Bonuses {

using Bonus = Http::BattlePass::BattlePassBonus;

BaseBonusPointData::BaseBonusPointData(const Bonus& bonus) : RewardPoint(bonus.reward_value), Limit(bonus.limit) {}

WordNumBonusData::WordNumBonusData(const Bonus& bonus)
    : BaseBonusPointData(bonus), NeedWordNum(ToNumber(bonus.condition_value_1)) {}

ThemeBonusData::ThemeBonusData(const Bonus& bonus)
    : BaseBonusPointData(bonus),
      ThemeId(ToNumber(bonus.condition_value_1)),
      NeedWordLength(ToNumber(bonus.condition_value_2)) {}

std::string ThemeBonusData::NeedWordLengthText() const {
    if (NeedWordLength < 1) return "";
    return ZLKIT::Text::Manager::GetText("battlepass_bonus_theme_and_length_detail", {NeedWordLength});
}

bool ThemeBonusData::MatchCondition(const WordMaster::Param& word) const {
    // The length counts UTF-16 units, so a character outside the basic plane counts as two.
    return word.HasTheme(ThemeId) &&
           (NeedWordLength == 0 || Engine::Utf16Length(word.text) == static_cast<size_t>(NeedWordLength));
}

CardBonusData::CardBonusData(const Bonus& bonus)
    : BaseBonusPointData(bonus), CardId(ToNumber(bonus.condition_value_1)) {}

QuestBonusData::QuestBonusData(const Bonus& bonus)
    : BaseBonusPointData(bonus), QuestId(ToNumber(bonus.condition_value_1)) {}

}  // namespace Bonuses

RankCalculator::RankCalculator(const Ranks& ranks) {
    for (const auto& rank : ranks) ranks_.push_back(std::make_shared<const Result::BattlePass::Rank>(rank));
}

// Searches from the top down, so the first rank that is reached is also the highest. With ranks at
// 100, 200 and 300, 250 points give the one at 200, and 99 points give nullptr.
RankCalculator::Rank RankCalculator::GetRank(int32_t point) const {
    const auto rank =
        std::find_if(ranks_.rbegin(), ranks_.rend(), [&](const Rank& r) { return r->IsUnderRank(point); });
    return rank == ranks_.rend() ? nullptr : *rank;
}

// Searches from the bottom up for the first rank that needs more than these points. With the same
// ranks, exactly 200 points give the one at 300.
RankCalculator::Rank RankCalculator::GetNextRank(int32_t point) const {
    const auto rank = std::ranges::find_if(ranks_, [&](const Rank& r) { return r->IsOverRank(point); });
    return rank == ranks_.end() ? nullptr : *rank;
}

RankCalculator::Rank RankCalculator::GetNextSpNameRank(const Rank& nowRank) const {
    if (!nowRank) return nullptr;
    // The comparison is strict, so nowRank is never its own next milestone, even if it has a
    // special name.
    const auto rank = std::ranges::find_if(
        ranks_, [&](const Rank& r) { return r->IsOverRank(nowRank->RequirePoint()) && r->HasSpecialName(); });
    return rank == ranks_.end() ? nullptr : *rank;
}

RankCalculator::Rank RankCalculator::GetLastSpNameRank() const {
    const auto rank = std::find_if(ranks_.rbegin(), ranks_.rend(), [](const Rank& r) { return r->HasSpecialName(); });
    return rank == ranks_.rend() ? nullptr : *rank;
}

RankCalculator::Rank RankCalculator::GetRankByRankId(int32_t rankId) const {
    const auto rank = std::ranges::find_if(ranks_, [&](const Rank& r) { return r->RankIndex() == rankId; });
    return rank == ranks_.end() ? nullptr : *rank;
}

bool RankCalculator::IsMaxRank(const Rank& rank) const {
    // Compares points rather than pointers, so a Rank made by another calculator works as well.
    return rank && !ranks_.empty() && rank->RequirePoint() >= ranks_.back()->RequirePoint();
}

bool RankCalculator::IsRankUp(int32_t pointBefore, int32_t pointNow) const {
    const Rank before = GetRank(pointBefore), now = GetRank(pointNow);
    // Ranks are told apart by name: a step between two ranks of the same name is no rank up.
    return now && (!before || before->Name() != now->Name());
}

float RankCalculator::GetNextRankProgress(int32_t point) const {
    const Rank next = GetNextRank(point);
    if (!next) return 1;
    const Rank current = GetRank(point);
    // Below the first rank the way is measured from 0: 40 points towards a rank at 100 give 0.4.
    // Between ranks at 200 and 300, 250 points give 1 - 50 / 100 = 0.5.
    const int32_t start = current ? current->RequirePoint() : 0;
    // At least 1, so that the division below never has a zero divisor.
    const int32_t span = std::max(next->RequirePoint() - start, 1);
    return 1 - static_cast<float>(next->RequirePoint() - point) / static_cast<float>(span);
}

int32_t RankCalculator::GetNextRankRemainPoint(int32_t point) const {
    const Rank next = GetNextRank(point);
    // 0 means that no rank is left to reach, as on the last one or with an empty ladder.
    return next ? next->GetRankUpNeedPoint(point) : 0;
}

}  // namespace Ivra::Scenes::Common::BattlePass
