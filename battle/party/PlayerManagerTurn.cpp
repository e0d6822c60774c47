// What the party makes of a turn: the words and who spells them, the combo, the quest's tasks, and the word cores.

#include <algorithm>

#include "api/master/Quest.h"
#include "battle/damage/BadStatusUtil.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/gimmick/WordCoreController.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/BattleComboView.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/cards/WaveData.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityType;
using Common::BuffCategory;
using Common::GetAbilityFlags;
using Engine::Routine;

void PlayerManager::ClearAttacker() {
    attackers.resize(AttackerNum);
    for (AttackerPtr& attacker : attackers) attacker = std::make_shared<AttackParam>();
}

AttackerPtr PlayerManager::GetAttacker(int32_t index) const {
    return index >= 0 && index < AttackerNum ? attackers[index] : nullptr;
}

bool PlayerManager::ResultComparer::operator()(const std::shared_ptr<WordCheckResult>& a,
                                               const std::shared_ptr<WordCheckResult>& b) const {
    return std::pair(a->start, a->length) < std::pair(b->start, b->length);
}

void PlayerManager::SetWordResult(const WordResults& results) {
    wordResult = results;
    std::ranges::stable_sort(wordResult, ResultComparer());
    CountCombo();
    SortAttackers();
    for (const AttackerPtr& attacker : attackers) {
        Player* player = attacker->wordIndex < 0 ? nullptr : GetPlayer(attacker->controllerIndex);
        if (player) player->SetWordResult(*attacker, wordResult);
    }
    if (Game().isSoloDeck) JudgeMissions(results);
    Game().view->foreView->ComboView->SetWord(wordResult);
    Enemies().SetWordResultToEnemyThought(results);
}

void PlayerManager::CountCombo() {
    ComboPlus = 0;
    for (const AttackerPtr& attacker : attackers) {
        if (attacker->wordIndex < 0) continue;
        Game().Words()[attacker->wordIndex]->wordChara->UpdateCharaIconColor(false);
        const auto& card = attacker->charaData;
        if (card && card->HasReleasedAbility(AbilityType::DeckAddComboCount, GetAbilityFlags::LimitBonus)) ++ComboPlus;
    }
    ComboCount = ComboPlus;
    for (const auto& result : wordResult) result->comboCount = ++ComboCount;
}

AttackerPtr PlayerManager::NextAttacker() const {
    const auto isFree = [](const AttackerPtr& attacker) { return attacker && attacker->wordIndex < 0; };
    const auto free = Game().BattleData->IsQuiz() ? std::ranges::find_if(attackers, isFree) : attackers.end();
    return free == attackers.end() ? GetAttacker(orderIndex) : *free;
}

// From the order of placement to that of the slots.
void PlayerManager::SortAttackers() {
    Battle::Attackers sorted;
    for (const Word* word : Game().Words()) {
        if (word && word->Attacker() && sorted.size() < AttackerNum) sorted.push_back(word->Attacker());
    }
    while (sorted.size() < AttackerNum) sorted.push_back(std::make_shared<AttackParam>());
    attackers = std::move(sorted);
}

void PlayerManager::JudgeMissions(const WordResults& results) {
    GameManager& game = Game();
    for (const auto& result : results) JudgeWord(*result);
    // Each kind of task is fulfilled once; a fulfilled one doesn't keep the others from being judged.
    const auto judge = [&game](bool& isClear, MissionType type, int32_t value) {
        if (!isClear) isClear = game.BattleData->MoreMissionClear(type, value);
    };
    judge(game.IsComboCountClear, MissionType::N_COMBO_CLEAR, ComboCount);
    judge(game.IsSkillCountClear, MissionType::N_SKILLS_CLEAR, SkillCount());
}

int32_t PlayerManager::SkillCount() const {
    int32_t count = 0;
    for (const Player* player : players) count += player->SkillCount;
    return count;
}

void PlayerManager::JudgeWord(const WordCheckResult& result) {
    GameManager& game = Game();
    Common::BattleData& battle = *game.BattleData;
    for (const auto& mission : battle.MissionDatas()) {
        const Http::Quest::MissionBase& task = *mission->master;
        if (!game.IsSpecificWordClear && !task.word.empty() && task.word == result.str()) {
            game.AddSpecificWordCount();
            game.IsSpecificWordClear =
                battle.MoreMissionClear(MissionType::N_SPECIFIC_WORD_CLEAR, game.SpecificWordCount);
        }
        if (task.theme_no < 0) continue;
        for (const int32_t theme : result.dispWord().theme_no) {
            if (game.IsThemeClear || theme != task.theme_no) continue;
            game.AddThemeCount();
            game.IsThemeClear = battle.MoreMissionClear(MissionType::N_THEME_WORD_CLEAR, game.ThemeCount);
        }
    }
    if (!game.IsWordLengthClear) {
        game.IsWordLengthClear = battle.MoreMissionClear(MissionType::N_WORD_LENGTH_CLEAR, result.length);
    }
}

void PlayerManager::OnSetCard(int32_t cardIdx, int32_t wordIdx, const std::shared_ptr<Common::CharaData>& card,
                              Word& word) {
    const AttackerPtr attacker = word.Attacker();
    if (Game().BattleData->IsLive() || !attacker || attacker->CoreController) return;
    isGimmickEffectEnd = 0;
    for (const auto& ability : card->GetReleasedAbilities(GetAbilityFlags::None)) {
        auto affect = ability->GetAffect(AbilityType::CoreDamage);
        if (affect) {
            attacker->CoreController = std::make_shared<CoreDamageGimmickController>();
        } else if ((affect = ability->GetAffect(AbilityType::CoreHeal))) {
            attacker->CoreController = std::make_shared<CoreHealGimmickController>();
        } else if ((affect = ability->GetAffect(AbilityType::CoreAttack))) {
            attacker->CoreController = std::make_shared<CoreAttackGimmickController>();
        } else {
            continue;
        }
        ++isGimmickEffectEnd;
        attacker->CoreController->OnSetCard(cardIdx, wordIdx, attacker, affect, &word,
                                            [self = Engine::Ref<PlayerManager>(this)] {
                                                if (self) --self->isGimmickEffectEnd;
                                            });
        break;
    }
    for (const BadStateType state : card->BadStatus.ValidatedBadStateTypes()) {
        if (!BadStatusUtil::CanRecoveryOnSetCards(state)) continue;
        word.wordChara->StateView->RemoveState(state);
        card->RemoveBadState(state);
    }
}

Battle::Attackers PlayerManager::CoreAttackers() const {
    Battle::Attackers cores;
    std::ranges::copy_if(attackers, std::back_inserter(cores), AttackParam::IsNotNullCoreController);
    return cores;
}

Routine PlayerManager::OnComboRoutineOneLetter(std::shared_ptr<WordCheckResult> resultWord, Engine::Ref<Word> word) {
    const AttackerPtr attacker = word->Attacker();
    if (!AttackParam::IsNotNullCoreController(attacker)) co_return;
    co_await attacker->CoreController->OnPreShowComboOneLetter(resultWord, word);
}

Routine PlayerManager::OnComboRoutineOneWord(std::shared_ptr<WordCheckResult> resultWord, Engine::Ref<Word> word) {
    const AttackerPtr attacker = word->Attacker();
    if (!AttackParam::IsNotNullCoreController(attacker)) co_return;
    co_await attacker->CoreController->OnShowComboOne(resultWord, word);
}

Routine PlayerManager::OnPlayerPreAttack() {
    for (const AttackerPtr& attacker : CoreAttackers()) co_await attacker->CoreController->OnPlayerPreAttack();
}

Routine PlayerManager::OnTurnEnd() {
    const Battle::Attackers cores = CoreAttackers();
    for (const AttackerPtr& attacker : cores) co_await attacker->CoreController->OnTurnEnd();
    for (const AttackerPtr& attacker : cores) {
        co_await attacker->CoreController->OnTurnEndFinish();
        attacker->CoreController = nullptr;
    }
}

void PlayerManager::OnPlayerDead() {
    for (const AttackerPtr& attacker : CoreAttackers()) attacker->CoreController->OnPlayerDead();
}

Routine PlayerManager::RecoverPurification() {
    for (const Player* player : players) {
        if (!player) continue;
        for (const auto& card : player->Deck().AllCards()) {
            card->buffList.ClearBuff(BuffCategory::Atk, Common::BuffType::Debuff);
            card->inpureSkillCount = 0;
        }
    }
    bool isShown = false;
    const auto isInpure = [](const auto& card) {
        return card && card->HasReleasedAbility(AbilityType::Inpure, GetAbilityFlags::LimitBonus);
    };
    CardManager& hand = *Game().cardManager;
    for (CardView* view : hand.cardViews()) {
        if (!view || view->IsAssist() || !isInpure(view->charaData)) continue;
        view->UpdateBuffIcon(BuffCategory::Atk, true, true);
        hand.PlayRecoverStateAnim(view, 0);
        isShown = true;
    }
    for (Word* word : Game().Words()) {
        if (!word || !word->Attacker() || !isInpure(word->Attacker()->charaData)) continue;
        word->UpdateBuffIcon(BuffCategory::Atk, true, true);
        word->wordChara->PlayRecoverStateAnim(0);
        isShown = true;
    }
    if (isShown) {
        co_await Engine::Seconds{0.5f};
    } else {
        co_await Engine::NextFrame{};
    }
}

}  // namespace Ivra::Scenes::Battle
