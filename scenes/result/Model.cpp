/*
 * Answers the questions by which the result sequence decides whether a screen opens and whether
 * the skip button may cut it short. The tests on the battle read the data store through
 * repository_, a raw pointer that has to be set before they are called. A skip test first asks
 * whether there is anything to show, then whether IsResultSkipOn lets it be passed over. A
 * rank-up, a new word or a new card can hold a screen open in spite of that flag.
 */
#include "scenes/result/Model.h"

#include <algorithm>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/Event.h"
#include "api/master/Quest.h"
#include "api/result/Result.h"
#include "api/user/User.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/CollectWordData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/BattlePassData.h"
#include "data/store/model/BattlePassResultInfo.h"
#include "scenes/result/reward/DropCard.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Result {

const Common::BattleData& Model::Battle() const { return *repository_->selectedBattleData; }

bool Model::CanResultSkip() const { return Tutorial::TutorialManager::IsTutorialMainComplete(); }

// With words filled and NewWords empty, the screen opens in normal play but is passed over once
// the skip is on.
bool Model::IsSkipNewWord() const {
    const bool hasWords = !repository_->resultBattleData->words.empty();
    return !hasWords || (IsResultSkipOn && Battle().NewWords.empty());
}

bool Model::IsSkipCollect() const {
    return IsResultSkipOn || repository_->selectedBattleData->collectWord()->totalBonus <= 0;
}

// Testing empty() first protects front() here and also in IsBattlePassRankUp, which doesn't check
// for itself. Only the first entry counts.
bool Model::IsSkilpBattlePass() const {
    const auto& results = repository_->resultBattleData->resultInfos;
    return results.empty() || !results.front()->HasPoint() || (IsResultSkipOn && !IsBattlePassRankUp());
}

// Needs a filled resultInfos. A pass that the repository doesn't know counts as no rank-up.
bool Model::IsBattlePassRankUp() const {
    const auto& result = *repository_->resultBattleData->resultInfos.front();
    const auto pass = repository_->BattlePassRepository().GetBattlePassData(result.BattlePassId());
    return pass && Common::BattlePass::RankCalculator(pass->Ranks)
                       .IsRankUp(result.BeforeTotalPoint(), result.CurrentTotalPoint());
}

bool Model::HasNewMission() const {
    return !repository_->resultBattleData->isMulti &&
           std::ranges::find(Battle().NewMissionClear, 1) != Battle().NewMissionClear.end();
}

// Compares the level before the battle with the rank in the store now, so the store must already
// hold the outcome: 9 before and 10 now gives true.
bool Model::IsPlayerRankUp() const {
    const auto& rank = Battle().UserLvUp;
    return rank && repository_->user && rank->before_level != repository_->user->rank;
}

bool Model::IsSkipExp() const {
    return Battle().IsStoryOnly() || !Battle().UserLvUp || (IsResultSkipOn && !IsPlayerRankUp());
}

// The two arguments matter only with the skip on; whether there is a reward at all is read from
// the battle data.
bool Model::IsSkipReward(const Cards& addCards, const Items& items) const {
    const bool hasItems = !Battle().items.empty() || !Battle().enemyItems.empty();
    return !hasItems || (IsResultSkipOn && CanCloseReward(addCards, items));
}

bool Model::CanCloseReward(const Cards& addCards, const Items& items) const {
    const bool hasNewCard = std::ranges::any_of(addCards, [](const auto& card) { return card && card->is_new; });
    return !hasNewCard && !HasLucMaxCard(addCards, items);
}

bool Model::HasLucMaxCard(const Cards& addCards, const Items& items) const {
    return std::ranges::any_of(Reward::DropCard::GetDropCards(addCards, items, *repository_),
                               [](const Reward::DropCard& card) { return card.IsJustLuckMax(); });
}

std::vector<std::shared_ptr<Common::CardData>> Model::Evolvable(const Util::IDataRepository& store) {
    std::vector<std::shared_ptr<Common::CardData>> ready;
    for (const int32_t id : store.selectedBattleData->evolveIds) {
        const auto card = store.GetCardDataByBaseId(id);
        const bool isOwned = card && card->individual;
        if (isOwned && card->evolveStatus() == Common::CardData::EvolveStatus::AVAILABLE) ready.push_back(card);
    }
    return ready;
}

bool Model::CheckRetryEnabled() const {
    constexpr int32_t kNeverAgain = 11;
    const auto event = repository_->GetEventData(Battle().questData->master->event_id);
    // A quest without event data can be retried.
    return !event || event->master->event_type != kNeverAgain;
}

}  // namespace Ivra::Scenes::Result
