/*
 * Fills the breakdown of a battle's points. ShowBreakDown writes the words and the difficulty
 * rate, hides the four bonus groups, and then goes through the bonuses: HolderOf picks the group
 * by kind, and a new BonusCell in it shows the numbers. A group without a bonus stays hidden.
 */
#include "scenes/result/battle_pass/BreakDown.h"

#include "api/battlepass/BattlePass.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/model/BattlePassData.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/home/battle_pass/daily_bonus/Scene.h"

namespace Ivra::Scenes::Result::BattlePass {

using Common::BattlePass::BonusType;
using TextTable = ZLKIT::Text::Manager;

namespace {

std::string Points(int32_t points) { return std::to_string(points) + TextTable::GetText("battlepass_point_unit"); }

}  // namespace

// Needs result.bonus, which ShowBreakDown tests before it makes the cell. The card data is read
// for the Card kind alone; other kinds show no icon.
void BonusCell::SetUp(const Http::BattlePass::BattlePassBonusResult& result) {
    const auto& bonus = *result.bonus;
    const bool isCard = bonus.bonus_type == static_cast<int32_t>(BonusType::Card);
    iconImage->gameObject->SetActive(isCard);
    if (isCard) {
        const int32_t card = Common::BattlePass::Bonuses::CardBonusData(bonus).CardId;
        Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(card), iconImage);
    }
    taskLabel->SetText(Home::BattlePass::DailyBonus::TaskOf(bonus));
    achieveCount->SetText(TextTable::GetText("battlepass_multiplication") + std::to_string(result.achieve_count));
    pointLabel->SetText(Points(bonus.reward_value));
    incompleteOverlay->SetActive(result.achieve_count == 0);
    // Reaching the limit is enough: with a limit of 3, the mark appears at a count of 3 and not at
    // 2.
    upperLimit->SetActive(result.todays_count >= bonus.limit);
}

// Two theme kinds share one group. The pointer leads into this view, so the caller doesn't own it.
PointBreakDownView::BonusHolder* PointBreakDownView::HolderOf(int32_t bonusType) {
    switch (static_cast<BonusType>(bonusType)) {
        case BonusType::Theme:
        case BonusType::ThemeAndWordLength:
            return &themeBonus;
        case BonusType::WordNum:
            return &wordNumBonus;
        case BonusType::Card:
            return &cardBonus;
        case BonusType::Quest:
            return &questBonus;
        default:
            return nullptr;
    }
}

void PointBreakDownView::ShowBreakDown(const BattlePassResultInfo& info) {
    ShowMakeWordCount(info.WordCount(), info.IsWordCountLimit());
    ShowDifficultyRate(info.BaseRate());
    // Hidden first, so that the loop below can open just the groups that get a cell. Cells are
    // added and not removed, so the groups are expected to be empty on entry.
    for (const BonusHolder* const holder : {&themeBonus, &wordNumBonus, &cardBonus, &questBonus}) {
        holder->labelRoot->SetActive(false);
        holder->cellInstantiateParent->gameObject->SetActive(false);
    }
    for (const auto& result : info.Bonuses()) {
        const BonusHolder* const holder = result && result->bonus ? HolderOf(result->bonus->bonus_type) : nullptr;
        // Passes over an empty entry, one without its bonus, and a kind without a group.
        if (!holder) continue;
        holder->labelRoot->SetActive(true);
        holder->cellInstantiateParent->gameObject->SetActive(true);
        bonusCell.Instantiate(holder->cellInstantiateParent)->SetUp(*result);
    }
}

void PointBreakDownView::ShowMakeWordCount(int32_t count, bool isLimit) {
    makeWordCount->SetText(TextTable::GetText("battlepass_result_words") + Points(count));
    // Red is set at the limit alone; otherwise the text keeps the colour it has.
    if (isLimit) makeWordCount->SetColor({1, 0, 0, 1});
}

// Shows at most two decimals and no zeros at the end: 1.50 becomes 1.5, and 2.0 becomes 2.
void PointBreakDownView::ShowDifficultyRate(double rate) {
    questDifficultyRate->SetText(TextTable::GetText("battlepass_result_rate") +
                                 TextTable::GetText("battlepass_multiplication") + Engine::Format("{0:0.##}", {rate}));
}

}  // namespace Ivra::Scenes::Result::BattlePass

REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::BonusCell)
REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::PointBreakDownView)
