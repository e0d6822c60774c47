// Death, remains, return, heals, and what an enemy says.

#include "api/result/Result.h"
#include "battle/damage/BattleLog.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyAbilityController.h"
#include "battle/enemy/EnemyBarrierController.h"
#include "battle/enemy/EnemyBarrierUnit.h"
#include "battle/enemy/EnemyDropItem.h"
#include "battle/enemy/EnemyImage.h"
#include "battle/enemy/EnemyThought.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/gimmick/WordGimmickController.h"
#include "battle/view/BattleHeaderView.h"
#include "battle/view/EffectManager.h"
#include "battle/view/common/FukidasiCommonView.h"
#include "battle/view/common/InformationCommonView.h"

namespace Ivra::Scenes::Battle {

using Engine::NextFrame;
using Engine::Routine;
using Engine::Seconds;
using Scenes::Common::BuffCategory;

std::vector<std::string> Enemy::SplitLines(const std::string& text) {
    std::vector<std::string> lines(1);
    for (const char c : text) {
        if (c == '\n') {
            lines.emplace_back();
        } else {
            lines.back() += c;
        }
    }
    return lines;
}

Routine Enemy::Killed(std::function<void(bool)> callback) {
    if (!isAlive || hp.Hp() > 0) {
        if (callback) callback(false);
        co_return;
    }
    if (BattleLog::IsOn()) BattleLog::Falls(*this);
    waitSalvage = false;
    isAlive = false;
    Enemies().UpdateAliveEnemies();
    Enemies().UnSetTargetIndex(enemyIndex);
    UiView().RemoveEnemyStateAll(enemyIndex);
    IsPoison = IsBind = IsSleep = IsSleepTurn = false;
    PoisonDamage = 0;
    thought->InitCoolTime();
    co_await ShowMessage(SplitLines(Master().enemy_dead));

    UI()->Show(false);
    if (image && IsBoss()) image->PlayBossKilled();
    if (image && !IsBoss()) image->PlayNormalKilled();
    charaData->buffList.ClearBuffAffect();
    for (const BuffCategory category :
         {BuffCategory::Atk, BuffCategory::Defense, BuffCategory::Heal, BuffCategory::ShieldBlock}) {
        Enemies().DestroyEnemyBuffEffect(enemyIndex, category, false);
    }
    Enemies().RemoveBuffIcon(enemyIndex);
    if (BarrierUnit) co_await BarrierUnit->OnEnemyKilled();
    while (image && image->IsAnimatoin()) co_await NextFrame{};

    if (EnemyDropItem* drop = EnemyDropItem::Create(IsBoss(), transform)) {
        EnemyDropObj = drop;
        // An enemy that comes back has nothing left to drop.
        const bool hasItem = !IsPlayDropEffect && !isPlayEndDropEffect && dropItem && !dropItem->items.empty();
        if (hasItem) Game().dropItems.push_back(dropItem);
        const auto shownItem = hasItem ? dropItem : nullptr;
        co_await drop->Setup(shownItem, UI()->DropItemPos());
        drop->PlayEntry(hasItem);
        IsPlayDropEffect |= hasItem;
        waitSalvage = true;
    }
    for (const auto& controller : std::vector(GimmickControllers)) {
        if (controller->IsExecute) co_await controller->OnEnemyKilled();
    }
    if (barrierController) StartRoutine(barrierController->OnEnemyKilled());
    abilityController->OnEnemyKilled();
    if (callback) callback(true);
    co_await Party().RecoverPurification();
}

Routine Enemy::OutDeadEffect(bool isWait) {
    if (!std::exchange(waitSalvage, false)) co_return;
    if (EnemyDropItem* drop = EnemyDropObj) {
        const bool isFlyingAway = IsPlayDropEffect && !isPlayEndDropEffect;
        while (isFlyingAway && !drop->isEntryEnd) co_await NextFrame{};
        drop->PlayOut(isFlyingAway);
        if (isFlyingAway) {
            BattleHeaderView::UpdateInfo();
            BattleHeaderView::Open();
            isPlayEndDropEffect = true;
        }
        while (isWait && !drop->isOutEnd) co_await NextFrame{};
    }
    if (!isWait) co_await Seconds{0.2f};
    UiView().SetEnemyUIActive(enemyIndex, false);
    UI()->EnemyUICondition().ResetWeakEffect();
    UI()->Show(true);
    if (EnemyDropObj) Engine::SceneObject::Destroy(EnemyDropObj->gameObject);
    EnemyDropObj = nullptr;
}

// Back on its feet, as it is seen.
void Enemy::Stand() {
    if (rootGo) rootGo->SetActive(true);
    ResetRemainTurn();
    if (image) image->PlayRevived();
    UiView().SetEnemyUIActive(enemyIndex, true);
    abilityController->SetEnemyWeak();
}

Routine Enemy::PlayRevive(int64_t heal, SpriteSize size) {
    isAlive = true;
    co_await OutDeadEffect(false);
    Enemies().UpdateAliveEnemies();
    Stand();
    auto isHealed = std::make_shared<bool>(false);
    const auto onHit = [this, self = Engine::Ref<Enemy>(this), heal, isHealed] {
        if (!self || std::exchange(*isHealed, true)) return;
        HealDamage(heal);
        UI()->Show(true);
    };
    co_await Game().effectManager->PlayEffect(BattleUIView::ENEMY_SKL_REVIVE_EFFECT_ID, UI()->HitEffPos()->Position(),
                                              onHit);
    onHit();
    UiView().PlayEnemyHeal(enemyIndex, heal, size, false);
    Enemies().OnEnemyRevived(*this);
}

Routine Enemy::PlayHeal(Enemy& enemy, int64_t heal, bool isAll) {
    if (heal > 0) {
        co_await Enemies().PlayHeal(enemy.Index(), heal, SpriteSize::M, isAll);
        Enemies().SetHpbar(enemyIndex, hp);
    } else if (heal < 0) {
        DamageParam dp;
        dp.damage = -heal;
        co_await Enemies().PlayHealAttack(nullptr, dp, enemy.Index());
        co_await enemy.Killed({});
    }
}

Routine Enemy::UpdateEnemyCondition(bool isLocalEnemyAlive) {
    co_await OutDeadEffect(false);
    if (hp.Hp() <= 0) {
        if (!isLocalEnemyAlive) co_return;
        isAlive = true;
        Enemies().SetHpbar(enemyIndex, hp);
        co_await Killed({});
        co_return;
    }
    if (rootGo) rootGo->SetActive(true);
    if (!isLocalEnemyAlive) Stand();
    Enemies().SetHpbar(enemyIndex, hp);
    UI()->Show(true);
    if (!isLocalEnemyAlive) Enemies().OnEnemyRevived(*this);
}

TalkPos Enemy::SeekTalkPos(int32_t enemyNum, int32_t enemyIndex) {
    if (enemyNum == 2) return enemyIndex == 1 ? TalkPos::RIGHT : TalkPos::LEFT;
    if (enemyNum == 3) return enemyIndex == 1 ? TalkPos::CENTER : enemyIndex == 2 ? TalkPos::RIGHT : TalkPos::LEFT;
    return TalkPos::LEFT;
}

Routine Enemy::ShowMessage(std::vector<std::string> messages) {
    IsSpeaking = true;
    Battle::Common::FukidasiCommonView* balloon = nullptr;
    for (const std::string& line : messages) {
        if (line.empty()) continue;
        if (!balloon) {
            balloon = Battle::Common::FukidasiCommonView::Create(UI()->FukidasiPosition(),
                                                                 SeekTalkPos(Enemies().EnemyNum(), enemyIndex));
            // His plate lies behind the strips that tell whose turn it is.
            if (balloon) balloon->transform->SetParent(UiView().EffectRoot(), true);
        }
        if (balloon) balloon->SetMessage(line);
        if (image && image->bone2dModel) image->bone2dModel->PlayTalk(true);
        co_await Seconds{1};
    }
    IsSpeaking = false;
    if (image && image->bone2dModel) image->bone2dModel->PlayTalk(false);
    if (balloon) balloon->Close();
}

Routine Enemy::ShowInformation(std::string message, bool forceHide) {
    HideInformation();
    if (!message.empty()) {
        infoView = Battle::Common::InformationCommonView::Create(UiView().InformationTextPos(), message)->gameObject;
        co_await Seconds{1.5f};
        if (forceHide) HideInformation();
    }
    IsMessageDisp = false;
}

void Enemy::StartShowInformation(const std::string& message, bool forceHide) {
    StartRoutine(ShowInformation(message, forceHide));
}

void Enemy::HideInformation() {
    Engine::SceneObject::Destroy(infoView);
    infoView = nullptr;
}

Routine Enemy::ShowSkillMessage(int32_t index) {
    if (index < 0 || !selectSkill) co_return;
    const std::vector<std::string> notices = SplitLines(selectSkill->text);
    IsMessageDisp = index < std::ssize(notices);
    if (IsMessageDisp) StartShowInformation(notices[index], false);
    const std::vector<int32_t>& speeches = thought->SelectedSkillMsgIndexes();
    if (index < std::ssize(speeches)) {
        const auto& messages = Master().messages;
        const int32_t speech = speeches[index];
        if (speech >= 0 && speech < std::ssize(messages) && !messages[speech].empty())
            co_await ShowMessage(SplitLines(messages[speech]));
        while (IsMessageDisp) co_await NextFrame{};
    }
    HideInformation();
}

Routine Enemy::ShowChangePatternMessage() {
    if (thought->PatternChangeMsg.empty()) co_return;
    while (IsSpeaking) co_await NextFrame{};
    co_await ShowMessage(SplitLines(std::exchange(thought->PatternChangeMsg, {})));
}

}  // namespace Ivra::Scenes::Battle
