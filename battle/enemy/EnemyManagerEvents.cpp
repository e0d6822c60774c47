// What happens in the battle, told to the enemies and to all that they have laid.

#include <algorithm>

#include "assets/sound/BgmPlayer.h"
#include "battle/damage/BattleLog.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyAbilityController.h"
#include "battle/enemy/EnemyBarrierController.h"
#include "battle/enemy/EnemyThought.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/gimmick/WordGimmickController.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/view/BattleComboView.h"
#include "battle/view/BattleForeView.h"
#include "data/store/IDataRepository.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle {

using Engine::NextFrame;
using Engine::Routine;
using Engine::Seconds;

Routine EnemyManager::OnEnemyFirst(bool isResume, bool isPlayerState) {
    co_await Seconds{0.25f};
    const bool hasActed = isResume && isPlayerState;  // before the interruption
    for (Enemy* enemy : AliveEnemies()) {
        if (!hasActed) co_await enemy->CheckActionPattern();
        enemy->AbilityController().SetEnemyDetail();
        if (hasActed) continue;
        enemy->CheckDecideNextAction(true);
        if (!enemy->IsSleep && enemy->Thought().ActPattern() != EnemySkillActPattern::Normal) co_await ActFirst(*enemy);
    }
    for (Enemy* enemy : AliveEnemies()) {
        if (!hasActed) co_await enemy->CheckWeakCondition();
        enemy->AbilityController().SetEnemyWeak();
    }
}

Routine EnemyManager::ActFirst(Enemy& enemy) {
    enemy.SetGimmickController(nullptr, false);
    enemy.SetEnemyBarrierController(nullptr);
    int32_t messageIndex = 0;
    if (Engine::Ref<EnemyBarrierController> barrier = enemy.BarrierController()) {
        SetForeground(enemy.Index());
        co_await barrier->OnEnemyFirst(messageIndex);
        if (barrier && barrier->isSettingTurn) ++messageIndex;
        co_await Seconds{0.2f};
        co_await WaitAfter(enemy.Index(), 0.4f, 0.2f);
    }
    co_await LayGimmicks(enemy, messageIndex);
    co_await enemy.ExecTurn(nullptr);
    SetBackground(enemy.Index());
    if (enemy.Index() == lastEnemyIndex) {
        co_await NextFrame{};
    } else {
        co_await Seconds{0.05f};
    }
}

Routine EnemyManager::LayGimmicks(Enemy& enemy, int32_t messageIndex) {
    if (enemy.GimmickControllers.empty()) co_return;
    bool hasAttacked = false;
    for (const auto& controller : Gimmicks(enemy.GimmickControllers)) {
        if (controller->EnableTurn < 1) {
            enemy.StartRoutine(enemy.ShowSkillMessage(messageIndex++));
            if (!std::exchange(hasAttacked, true)) {
                co_await Seconds{0.1f};
                SetForeground(enemy.Index());
                PlayAttack(controller->GimmickAffect.category, enemy.Index());
                co_await Seconds{0.2f};
            }
        }
        co_await controller->OnEnemyFirst();
    }
    enemy.ResetCoolTime();
    co_await WaitAfter(enemy.Index(), 0.4f, 0.4f);
}

// The last enemy that acts makes the player wait only in the first wave.
Routine EnemyManager::WaitAfter(int32_t index, float usual, float lastInFirstWave) const {
    if (index != lastEnemyIndex) {
        co_await Seconds{usual};
    } else if (Game().CurrentWave == 1) {
        co_await Seconds{lastInFirstWave};
    }
}

Routine EnemyManager::PlayEnemyBgm() {
    for (Enemy* enemy : AliveEnemies()) {
        const auto* bgm = enemy->Thought().GetConditionBgm(BgmPlayer::CurrentBgmName());
        if (!bgm) continue;
        BgmPlayer::Play(bgm->file_name, 0.5f);
        if (!bgm->message.empty()) co_await enemy->ShowMessage(Enemy::SplitLines(bgm->message));
        co_return;
    }
}

void EnemyManager::OnTurnStart() {
    if (BattleLog::IsOn()) BattleLog::Turn();
    // Also those that have fallen: they may get up again in this turn.
    for (Enemy* enemy : allEnemies) enemy->AbilityController().OnTurnStart();
}

void EnemyManager::OnCheckWord(const WordResults& results) {
    if (BattleLog::IsOn()) BattleLog::Words(results, Party().ComboCount);
    for (Enemy* enemy : AliveEnemies()) {
        for (const auto& controller : Gimmicks(enemy->GimmickControllers)) {
            if (controller->IsExecute) controller->OnCheckWord(results);
        }
    }
}

void EnemyManager::OnStartComboRoutine(int32_t comboCount) {
    for (EnemyBarrierController* barrier : BarrierControllers()) barrier->OnStartComboRoutine(comboCount);
}

Routine EnemyManager::OnPreComboRoutine(std::shared_ptr<WordCheckResult> result, Word* word,
                                        std::function<void()> callback) {
    for (const auto& controller : GetCurrentGimmicks()) {
        if (controller->GimmickType() == GimmickType::BlockElectric) co_await controller->OnPreShowCombo(result, word);
    }
    if (callback) callback();
}

Routine EnemyManager::OnComboRoutineOneLetter(std::shared_ptr<WordCheckResult> result, Word* word) {
    for (const auto& controller : GetCurrentGimmicks()) {
        if (GimmickTypeExtension::IsBlockGimmickType(controller->GimmickType()))
            co_await controller->OnPreShowComboOneLetter(result, word);
    }
}

Routine EnemyManager::OnComboRoutineOneWord(std::shared_ptr<WordCheckResult> result, Word* word) {
    for (const auto& controller : GetCurrentGimmicks()) {
        const GimmickType type = controller->GimmickType();
        if (type == GimmickType::TimeBomb || type == GimmickType::BlockSpike)
            co_await controller->OnShowComboOne(result, word);
    }
}

void EnemyManager::OnComboRoutineOne(const WordCheckResult& result) {
    for (const Enemy* enemy : std::vector(allEnemies)) {
        if (enemy->BarrierController()) enemy->BarrierController()->OnComboRoutineOne(result);
        if (enemy->IsAlive()) enemy->AbilityController().OnComboRoutineOne(result);
    }
}

void EnemyManager::OnStartComboBeam() {
    for (EnemyBarrierController* barrier : BarrierControllers()) barrier->OnStartComboBeam();
}

Routine EnemyManager::OnPlayerPreAttack() {
    for (const auto& controller : GetCurrentGimmicks()) co_await controller->OnPlayerPreAttack();
}

void EnemyManager::OnStartPlayerAttackPre(const AttackerPtr& attacker, bool isAction) {
    for (EnemyBarrierController* barrier : BarrierControllers()) barrier->OnStartPlayerAttackPre(attacker, isAction);
}

void EnemyManager::OnStartPlayerAttackFinished(const AttackerPtr& attacker, const AttackerPtr& nextAttacker) {
    for (EnemyBarrierController* barrier : BarrierControllers())
        barrier->OnStartPlayerAttackFinished(attacker, nextAttacker);
}

void EnemyManager::OnPlayerAttackHit(Enemy& target) {
    for (EnemyBarrierController* barrier : BarrierControllers()) barrier->OnPlayerAttackHit(target);
    for (Enemy* enemy : AliveEnemies()) {
        for (const auto& controller : Gimmicks(enemy->GimmickControllers)) {
            if (controller->IsExecute) controller->OnPlayerAttackHit(target);
        }
    }
    target.OnPlayerAttackHit();
}

Routine EnemyManager::OnPlayerAttackHitFinished(Enemy& target) {
    // A barrier may break while one waits for another.
    const auto standing = BarrierControllers();
    for (const auto& barrier : std::vector<Engine::Ref<EnemyBarrierController>>(standing.begin(), standing.end())) {
        if (barrier) co_await barrier->OnPlayerAttackHitFinished(target);
    }
}

Routine EnemyManager::OnGimmickInvoke(Attackers attackers) {
    for (const auto& controller : GetCurrentGimmicks()) co_await controller->OnGimmickInvoke(attackers);
}

void EnemyManager::OnSetCard(int32_t cardIdx, int32_t wordIdx, const std::shared_ptr<Common::CharaData>& card,
                             Word* word) {
    const Gimmicks controllers = GetCurrentGimmicks();
    isGimmickEffectEnd = static_cast<int32_t>(controllers.size());
    for (const auto& controller : controllers) {
        controller->OnSetCard(cardIdx, wordIdx, card, word, [self = Engine::Ref<EnemyManager>(this)] {
            if (self) --self->isGimmickEffectEnd;
        });
    }
}

void EnemyManager::OnEnemyRevived(Enemy& enemy) {
    for (const auto& controller : GetCurrentGimmicks()) controller->OnEnemyRevived(enemy);
}

void EnemyManager::OnTurnEnd() {
    for (EnemyBarrierController* barrier : BarrierControllers()) barrier->OnTurnEnd();
    for (Enemy* enemy : std::vector(allEnemies)) {
        for (const auto& controller : Gimmicks(enemy->GimmickControllers)) controller->OnTurnEnd();
        enemy->ExecuteRemoveGimmickController();
    }
}

void EnemyManager::OnWaveEnd() {
    for (Enemy* enemy : std::vector(allEnemies)) {
        for (const auto& controller : Gimmicks(enemy->GimmickControllers)) controller->OnWaveEnd();
        enemy->UI()->IsConditionUpdated = false;
    }
    for (const Enemy* enemy : AliveEnemies()) {
        if (enemy->BarrierController()) enemy->BarrierController()->ClearUnits({});
    }
}

void EnemyManager::OnPlayerDead() {
    for (const Word* word : Game().Words()) {
        if (word && word->wordChara) word->wordChara->StopSkillFix();
    }
    SlotRow().HideSkillTextAll();
    Game().view->foreView->ComboView->Stop();
    for (Enemy* enemy : std::vector(allEnemies)) {
        for (const auto& controller : Gimmicks(enemy->GimmickControllers)) controller->OnPlayerDead();
        enemy->ExecuteRemoveGimmickController();
    }
}

}  // namespace Ivra::Scenes::Battle
