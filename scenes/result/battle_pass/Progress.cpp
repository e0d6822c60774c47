/*
 * Animates the gauge from the points before the battle to those after it. Setup shows the starting
 * state and decides whether there is anything to count; Count then raises currentPoint step by
 * step through UpdateProgress, while PlayGaugeSound repeats its sound. isNeedAnimation ties them
 * together: EndProgress clears it, whether the count ran out or was skipped. beforeRank is the
 * rank shown at the moment, and not the one before the battle once a new rank is reached.
 */
#include "scenes/result/battle_pass/Progress.h"

#include <algorithm>

#include "assets/sound/SePlayer.h"
#include "data/cards/ItemData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Result::BattlePass {

using TextTable = ZLKIT::Text::Manager;

void RankCell::SetUp(const RankPtr& rank, bool isRankUp) {
    rankText->SetText(rank ? rank->Name() : "-");
    rankUpText->gameObject->SetActive(isRankUp);
}

void BattlePassResultRewardItem::SetReward(const RankPtr& rank, bool isPaidUser) {
    gameObject->SetActive(rank != nullptr);
    // ShowRewards runs again at a new rank, and a cell that keeps its rank needs no new pictures.
    // The comparison covers the rank alone, not isPaidUser.
    if (!rank || rank->RankIndex() == shownRank_) return;
    shownRank_ = rank->RankIndex();
    const auto show = [](Common::DropItemPart& part, const Common::RewardData* reward) {
        part.gameObject->SetActive(reward != nullptr);
        if (!reward) return;
        part.Set(Common::DropItemPart::ItemOf(*reward));
        part.onClickEvent = &Common::DropItemTool::OnClickItem;
    };
    const auto* const paid = isPaidUser ? rank->TypicalPaidReward() : nullptr;
    show(*rewardObjectNormal, rank->TypicalNormalReward());
    show(*rewardObjectPaid, paid);
    // Taking turns needs a reward in both lanes.
    anim->Play(paid && rank->TypicalNormalReward() ? "turns" : "still");
    specialNameObject->SetActive(rank->HasSpecialName());
    specialNameText->SetText(rank->SpecialName());
}

// Keeps a pointer to the model, which must outlive this view's use of it. beforeRank has to be set
// before ShowNextRank and ShowRewards, which read it.
void BattlePassProgressView::Setup(const Model& shown) {
    model = &shown;
    const BattlePassResultInfo& info = model->ResultInfo();
    currentPoint = info.BeforeTotalPoint();
    beforeRank = model->Ranks().GetRank(currentPoint);
    rankCell->SetUp(beforeRank, false);
    ShowNextRank();
    ShowRewards();
    // At the last rank there is nothing left to fill, even if points were earned.
    isNeedAnimation = info.CurrentGetPoint() > 0 && model->Ranks().GetNextRank(currentPoint);
}

void BattlePassProgressView::StartProgressAnimation() {
    if (!isNeedAnimation) return;
    StartRoutine(Count());
    StartRoutine(PlayGaugeSound());
}

Engine::Routine BattlePassProgressView::Count() {
    constexpr int32_t TIME_COUNT = 10, ADD_VALUE_MIN = 1, ADD_VALUE_MAX = 300;
    constexpr float kUntilOpen = 0.5f, kStep = 1 / 30.f;
    const int32_t target = model->ResultInfo().CurrentTotalPoint();
    // A tenth of the gain, between 1 and 300. A gain of 25 counts by 2 and takes 13 steps, the
    // last one cut to the target; a gain of 9 would give 0, which could not advance, and so counts
    // by 1.
    const int32_t step = std::clamp((target - currentPoint) / TIME_COUNT, ADD_VALUE_MIN, ADD_VALUE_MAX);
    co_await Engine::Seconds{kUntilOpen};
    while (UpdateProgress(std::min(currentPoint + step, target))) co_await Engine::Seconds{kStep};
    EndProgress();
}

Engine::Routine BattlePassProgressView::PlayGaugeSound() {
    while (isNeedAnimation) {
        SePlayer::Play(Sound::SIM::SE_GAGE_UP_LP);
        co_await Engine::Seconds{0.1f};
    }
}

// Also works before the start, which then does nothing. The routines stop first, or Count would go
// on and end the progress a second time.
void BattlePassProgressView::SkipProgressAnimation() {
    if (!isNeedAnimation) return;
    StopAllRoutines();
    UpdateProgress(model->ResultInfo().CurrentTotalPoint());
    EndProgress();
}

void BattlePassProgressView::EndProgress() {
    isNeedAnimation = false;
    if (model->IsRankUp()) rankCell->ScaleJump();
}

// The gauge moves with each call, but the cells change with the rank alone. A step across several
// ranks announces just the one it lands on.
bool BattlePassProgressView::UpdateProgress(int32_t points) {
    currentPoint = points;
    const RankPtr rank = model->Ranks().GetRank(points);
    if (rank && !rank->IsEqual(beforeRank.get())) {
        beforeRank = rank;
        rankCell->SetUp(rank, true);
        ShowRewards();
        SePlayer::Play(Sound::SIM::SE_LEVELUP_RESULT);
    }
    ShowNextRank();
    return points < model->ResultInfo().CurrentTotalPoint() && model->Ranks().GetNextRank(points);
}

void BattlePassProgressView::ShowNextRank() {
    const RankPtr next = model->Ranks().GetNextRank(currentPoint);
    // Before the first rank, the bar stays empty.
    const float progress = next && !beforeRank ? 0 : model->Ranks().GetNextRankProgress(currentPoint);
    imageGaugeExpBar->SetLocalScale({progress, 1, 1});
    textNextRequirePoint->SetText(next ? TextTable::GetText("battlepass_next_rank") +
                                             std::to_string(next->GetRankUpNeedPoint(currentPoint)) +
                                             TextTable::GetText("battlepass_point_unit")
                                       : TextTable::GetText("battlepass_last_rank"));
}

void BattlePassProgressView::ShowRewards() {
    const bool isPaidUser = model->ResultInfo().IsPaidUser();
    const auto& ranks = model->Ranks();
    // The row starts at the rank reached: at rank 4, five cells show 4 to 8. Without a rank it
    // starts at 1, and no cell is checked.
    const int32_t first = beforeRank ? beforeRank->RankIndex() : 1;
    RankPtr last;
    for (size_t i = 0; i < rewardItems.size(); ++i) {
        const int32_t number = first + static_cast<int32_t>(i);
        last = ranks.GetRankByRankId(number);
        rewardItems[i]->SetReward(last, isPaidUser);
        // The joint is shown if there is a rank on both sides of it.
        if (i < rankGauge.size()) rankGauge[i]->SetActive(last && ranks.GetRankByRankId(number + 1));
        if (!last) continue;
        rewardItems[i]->SetCheck(beforeRank && i == 0);
        rewardItems[i]->SetRankText(last->Name());
    }
    // Looks past the ranks in the row, so that the extra cell doesn't repeat one of them. If that
    // finds none, the last rank with a special name takes its place, checked if already reached.
    RankPtr milestone = ranks.GetNextSpNameRank(last);
    if (!milestone) milestone = ranks.GetLastSpNameRank();
    pickupRewardItem->SetReward(milestone, isPaidUser);
    if (!milestone) return;
    pickupRewardItem->SetCheck(beforeRank && beforeRank->RankIndex() >= milestone->RankIndex());
    pickupRewardItem->SetRankText(TextTable::GetText("battlepass_result_pickup_rank_reward", {milestone->Name()}));
}

}  // namespace Ivra::Scenes::Result::BattlePass

REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::RankCell)
REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::BattlePassResultRewardItem)
REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::BattlePassProgressView)
