// Damage, heals and buffs of enemies as they are seen, and the hit points that change at the right moment.

#include <algorithm>
#include <cstdio>

#include "battle/damage/BattleLog.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyBarrierUnit.h"
#include "battle/enemy/EnemyImage.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/hand/BuffEffectController.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/EffectManager.h"
#include "data/cards/CharaData.h"
#include "data/resources/SceneResourceContainer.h"
#include "engine/base/Decimal.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityType;
using Common::BuffCategory;
using Common::SkillCategory;
using Common::SkillCategoryExtension;
using Engine::NextFrame;
using Engine::Routine;
using Engine::Seconds;

namespace {

std::string BuffEffectName(BuffCategory category, int32_t level) {
    char name[64];
    std::snprintf(name, sizeof name, "eff_btl_status_%02d_%s_01.prefab", static_cast<int>(category),
                  level > 0 ? "up" : "down");
    return name;
}

}  // namespace

Routine EnemyManager::PlayDamage(AttackerPtr attacker, bool isAll, int32_t index, DamageParam dp,
                                 std::function<void()> onFinished) {
    const Engine::Ref<Enemy> enemy = GetEnemyByIndex(index);
    if (!enemy) {
        if (onFinished) onFinished();
        co_return;
    }
    if (dp.damage > 0 && enemy->image) enemy->image->PlayDamaged();
    currentDamagePlayingEnemy = enemy;
    UiView().PlayEnemyAtackDamage(attacker, index, dp, isAll);
    if (enemy->CheckGuts(dp.damage, enemy->Hp().Hp())) dp.damage = std::min(dp.damage, enemy->Hp().Hp() - 1);
    const int64_t before = enemy->Hp().Hp();
    enemy->TakeDamage(dp.damage);
    if (BattleLog::IsOn()) BattleLog::HitPoints(*enemy, before);
    if (attacker && attacker->type != AttackType::Attack) AddCorruption(attacker, *enemy, dp.damage);
    while (dp.damage > 0 && enemy && enemy->image && enemy->image->IsAnimatoin()) co_await NextFrame{};
    if (onFinished) onFinished();
}

void EnemyManager::StartPlayDamage(AttackerPtr attacker, bool isAll, int32_t index, DamageParam dp,
                                   std::function<void()> onFinished) {
    StartRoutine(PlayDamage(std::move(attacker), isAll, index, dp, std::move(onFinished)));
}

// Skills of some cards go on hurting for a few turns.
void EnemyManager::AddCorruption(const AttackerPtr& attacker, Enemy& enemy, int64_t damage) {
    const auto& chara = attacker->charaData;
    if (!chara) return;
    int32_t percentage = 0, turns = 0;
    const auto consider = [&](const Common::AbilityAffect& affect) {
        if (std::abs(affect.recValue) <= percentage) return;
        percentage = std::abs(affect.recValue);
        turns = affect.buffTurnNum;
    };
    const auto leader = Party().GetRelationLeader(attacker.get());
    if (const auto affect =
            PlayerDeck::GetEnableLeaderAbilityAffect(AbilityType::AstralAttachCorruption, *chara, leader.get())) {
        consider(*affect);
    }
    const auto own =
        chara->GetReleasedAbilityAffects(AbilityType::AstralAttachCorruption, Common::GetAbilityFlags::LimitBonus);
    if (!own.empty()) consider(*own.front());
    if (percentage == 0) return;
    const Engine::Decimal value = Engine::Decimal(percentage) * damage / 100;
    enemy.Data()->buffList.AddBuff(BuffCategory::Regeneration, -value.Ceiling().ToInt32(), turns);
}

bool EnemyManager::IsPlayDamageEffect() {
    if (currentDamagePlayingEnemy && currentDamagePlayingEnemy->image &&
        currentDamagePlayingEnemy->image->IsAnimatoin())
        return true;
    currentDamagePlayingEnemy = nullptr;
    return false;
}

Routine EnemyManager::PlayHeal(int32_t index, int64_t heal, SpriteSize size, bool isAll,
                               std::function<void()> endFunc) {
    const Engine::Ref<Enemy> enemy = GetEnemyByIndex(index);
    co_await Game().effectManager->PlayEffect(BattleUIView::ENEMY_SKL_HEAL_EFFECT_ID, GetHitEffectPosition(index), {});
    if (endFunc) endFunc();
    if (!enemy) co_return;
    UiView().PlayEnemyHeal(index, heal, size, isAll);
    const int64_t before = enemy->Hp().Hp();
    enemy->HealDamage(heal);
    if (BattleLog::IsOn()) BattleLog::HitPoints(*enemy, before);
}

Routine EnemyManager::PlayHealAttack(AttackerPtr attacker, DamageParam dp, int32_t index) {
    co_await CallSingleEffect("eff_player_heal_down", index);
    co_await PlayDamage(std::move(attacker), false, index, dp, {});
}

Routine EnemyManager::CallSingleEffect(std::string effectName, int32_t index) {
    if (IsHighQuality()) co_await Game().effectManager->PlayEffect(effectName, GetHitEffectPosition(index), {});
}

void EnemyManager::SetHpbar(int32_t index, const HitPoint& hp) {
    if (index < 0 || index >= ENEMY_MAX) return;
    const float ratio = hp.MaxHp() > 0 ? static_cast<float>(hp.Hp()) / static_cast<float>(hp.MaxHp()) : 0;
    UiView().SetEnemyUIHPBar(index, std::clamp(ratio, 0.f, 1.f));
}

Routine EnemyManager::HideHp(int32_t index) {
    const Engine::Ref<Enemy> enemy = GetEnemyByIndex(index);
    UiView().SetEnemyUIActive(index, false);
    while (enemy && enemy->image && enemy->image->IsAnimatoin()) co_await NextFrame{};
    if (enemy && enemy->IsAlive()) UiView().SetEnemyUIActive(index, true);
}

void EnemyManager::PlayAttack(SkillCategory category, int32_t index) {
    const Enemy* enemy = GetEnemyByIndex(index);
    if (!enemy || !enemy->image) return;
    const int32_t column = maxEnemyIndex == 3 ? index : maxEnemyIndex == 2 ? (index == 1 ? 2 : 0) : 1;
    enemy->image->PlaySkill(category, column);
    const bool isAttack = !SkillCategoryExtension::IsBuffCategory(category) &&
                          !SkillCategoryExtension::IsHealCategory(category) &&
                          !SkillCategoryExtension::IsGimmickCategory(category);
    if (isAttack) StartRoutine(HideHp(index));
}

// Buffs.

void EnemyManager::UpdateBuffIcon(int32_t index, BuffCategory category, bool isEffectDisp, bool isUpdate) {
    const Enemy* enemy = GetEnemyByIndex(index);
    if (!enemy) return;
    const Common::BuffList& buffs = enemy->Data()->buffList;
    const int32_t level = buffs.GetBuffLevel(category);
    const bool hasChanged = BuffIcon::UpdateBuffIcons(UiOf(index)->BuffIcons(), buffs.GetBuffAffect(category), level,
                                                      category, buffs.GetBuffStatus(category), isUpdate);
    if (level == 0 || hasChanged) DestroyEnemyBuffEffect(index, category, false);
    if (isEffectDisp && hasChanged) StartRoutine(DispEffect(index, category, level));
}

void EnemyManager::RemoveBuffIcon(int32_t index) {
    for (size_t category = 0; category < kBuffCategories; ++category) {
        UpdateBuffIcon(index, static_cast<BuffCategory>(category), false, false);
    }
    for (BuffIcon* icon : UiOf(index)->BuffIcons()) icon->Reset();
}

Routine EnemyManager::DispEffect(int32_t index, BuffCategory category, int32_t level) {
    if (level == 0 || category < BuffCategory::Atk || category >= BuffCategory::CategoryNum) co_return;
    DestroyEnemyBuffEffect(index, category, true);
    Util::SceneResourceContainer& resources = *Game().battleResources;
    const std::string name = BuffEffectName(category, level);
    if (!resources.GetLodeadObject(name)) co_await resources.LoadAbObject(name, {});
    const Engine::TemplateAsset effect = resources.GetLodeadObject(name);
    BuffEffect& place = buffEffects[index][static_cast<size_t>(category)];
    if (place.object || !effect) co_return;  // another one came first
    place.object = ZLKIT::GUI::Manager::Create(effect, UiOf(index)->transform, "Battle");
    if (place.object) place.controller = place.object->GetComponent<BuffEffectController>();
}

void EnemyManager::DestroyEnemyBuffEffect(int32_t index, BuffCategory category, bool isForced) {
    const Enemy* enemy = GetEnemyByIndex(index);
    if (!isForced && enemy && enemy->Data()->buffList.GetBuffLevel(category) != 0) return;
    BuffEffect& place = buffEffects[index][static_cast<size_t>(category)];
    Engine::SceneObject::Destroy(place.object);
    place = {};
}

void EnemyManager::DispBuffEffect(int32_t index, bool show) {
    for (const BuffEffect& effect : buffEffects[index]) {
        if (effect.object) effect.object->SetActive(show);
    }
}

Routine EnemyManager::PlayBuffReflection(int32_t index, BuffCategory category) {
    if (category != BuffCategory::Defense && category != BuffCategory::ShieldBlock) co_return;
    const Engine::Ref<BuffEffectController> controller = buffEffects[index][static_cast<size_t>(category)].controller;
    if (!controller) co_return;
    controller->DispRefrectionEffect(true);
    co_await Seconds{0.5f};
    if (controller) controller->DispRefrectionEffect(false);
}

void EnemyManager::StartPlayBuffReflection(int32_t index, BuffCategory category) {
    StartRoutine(PlayBuffReflection(index, category));
}

Routine EnemyManager::PlayCrashEnemyBuffEffect(Engine::Ref<Engine::Transform> parent, std::function<void()> callback) {
    Engine::TemplateAsset effect;
    co_await Game().effectManager->GetEffectDataObject(
        "eff_btl_release_buff_001", [&](Engine::TemplateAsset loaded) { effect = std::move(loaded); });
    if (parent) Game().effectManager->Start(effect, parent);
    if (callback) callback();
}

void EnemyManager::StartPlayCrashEnemyBuffEffect(Engine::Transform* parent, std::function<void()> callback) {
    StartRoutine(PlayCrashEnemyBuffEffect(parent, std::move(callback)));
}

// How the enemies stand among the other pictures.

void EnemyManager::ActiveSkillEffectOverUI(bool active) {
    ActiveTargetMarker(targetIndex, active, false, false);
    for (const Enemy* enemy : AliveEnemies()) {
        DispBuffEffect(enemy->Index(), active);
        if (enemy->BarrierUnit) enemy->BarrierUnit->gameObject->SetActive(active);
    }
}

Engine::Transform* EnemyManager::GetForegroundParentGobj(int32_t index) const {
    return UiView().foreGroundUI()->enemyUIGo;
}

Engine::Transform* EnemyManager::GetBackgroundParentGobj(int32_t index) const {
    return UiView().backGroundUI()->enemyUIGo;
}

void EnemyManager::PauseEnemyAnime(bool pause) const {
    for (const Enemy* enemy : aliveEnemies) {
        if (enemy->image && enemy->image->bone2dModel) enemy->image->bone2dModel->Pause(pause);
    }
}

// On the stage the enemies are behind everything: one comes before the others, and its plate to the front of all.
void EnemyManager::MoveToLayer(int32_t index, bool isForeground) {
    if (isForeground) {
        if (const Enemy* enemy = GetEnemyByIndex(index)) enemy->transform->Parent()->SetAsLastSibling();
        UiView().SetEnemyUIForeground(index);
    } else {
        UiView().SetEnemyUINormalNode(index);
    }
}

Engine::Vector3 EnemyManager::GetDamageSpritePosition(int32_t index, float size, bool isAll) const {
    Engine::Vector3 position = UiOf(index)->DamageSprPos()->Position();
    if (isAll && index % 2 == 0) position.y -= size * 45;  // neighbours' numbers stay apart
    return position;
}

Engine::Vector3 EnemyManager::GetAppearEffectPosition(int32_t index) const {
    return UiOf(index)->ApperEffPos()->Position();
}
Engine::Vector3 EnemyManager::GetDeadEffectPosition(int32_t index) const {
    return UiOf(index)->DeadEffPos()->Position();
}

Engine::Vector3 EnemyManager::GetHitEffectPosition(int32_t index) const {
    const Enemy* enemy = GetEnemyByIndex(index);
    return enemy && enemy->IsAlive() ? UiOf(index)->HitEffPos()->Position() : Engine::Vector3();
}

void EnemyManager::SetAllFocus(bool set) {
    for (Enemy* enemy : AliveEnemies()) {
        if (set) {
            enemy->SetFocus();
        } else {
            enemy->SetUnfocus();
        }
    }
}

}  // namespace Ivra::Scenes::Battle
