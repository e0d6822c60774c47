#include "battle/enemy/EnemyImage.h"

#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyBarrierUnit.h"
#include "battle/enemy/EnemyManager.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

using Common::SkillCategory;

void EnemyImage::OnCreate() {
    for (const char* trigger : {"attack", "heal", "revive", "damage_flash", "revive_flash", "normal_kill", "boss_kill",
                                "appear", "unfocus"}) {
        Engine::Animator::SetMissingEvents(trigger, {0});
    }
    animationEvent->onEvent = [this](int32_t id) { OnAnimationEvt(static_cast<AnimationType>(id)); };
}

void EnemyImage::SetModel(Common::Bone2DModel& model) {
    bone2dModel = &model;
    model.Place(spriteRenderer->transform, spriteRenderer->transform->Size().y);
}

// The animations colour the still picture.
void EnemyImage::OnFrame() {
    if (bone2dModel) bone2dModel->SetColor(spriteRenderer->GetColor());
}

void EnemyImage::Blink(bool isOn) {
    using Speed = Common::Bone2DModel::BlinkSpeed;
    if (bone2dModel) bone2dModel->SetBlinkType(isOn ? Speed::NORMAL : Speed::NONE);
}

// A figure that leaps ahead holds its pose until it is back.
void EnemyImage::OnAnimationEvt(AnimationType type) {
    if (type == AnimationType::Nothing) {
        OnAnimationEnd();
    } else if (bone2dModel) {
        bone2dModel->Pause(type == AnimationType::Ahead);
    }
}

Enemy* EnemyImage::GetOwner() const { return GameManager::Instance()->enemyManager->GetEnemyByIndex(enemyIndex); }

void EnemyImage::PlayAnimation(const char* stateName, AnimationType type) {
    enemyImageAnimator->SetTrigger(stateName);
    if (std::exchange(isAnimation, true)) return;  // the end belongs to the one that runs
    currentType = type;
    const Enemy* owner = GetOwner();
    if (type == AnimationType::Attack && owner && owner->BarrierUnit) owner->BarrierUnit->Hide();
}

void EnemyImage::OnAnimationEnd() {
    if (!std::exchange(isAnimation, false)) return;
    const Enemy* owner = GetOwner();
    if (currentType == AnimationType::Attack && owner && owner->BarrierUnit) owner->BarrierUnit->Show();
}

void EnemyImage::PlayKilled(const char* stateName) {
    Blink(false);
    PlayAnimation(stateName, AnimationType::Killed);
}

void EnemyImage::PlayRevived() {
    Blink(true);
    if (bone2dModel) bone2dModel->Pause(false);
    PlayAnimation("revive_flash", AnimationType::Revived);
}

void EnemyImage::PlayUnfocus() {
    Blink(true);
    PlayAnimation("unfocus", AnimationType::Unfocus);
}

void EnemyImage::PlayFocus() {
    Blink(true);
    PlayAnimation("returnunfocus", AnimationType::Focus);
    isAnimation = false;
}

void EnemyImage::PlaySkill(SkillCategory category, int32_t pos) {
    switch (category) {
        case SkillCategory::DamageNormal:
        case SkillCategory::DamageFix:
        case SkillCategory::DamageRatioHp:
        case SkillCategory::DamageRatioRemainHp:
        case SkillCategory::BoostHpMin:
        case SkillCategory::BoostHpMax:
        case SkillCategory::BoostHpKeepMax:
        case SkillCategory::BoostExeCuteNum:
        case SkillCategory::BoostSameTribe:
        case SkillCategory::BoostLuck:
        case SkillCategory::ExpandField:
        case SkillCategory::EoDirectDamage:
        case SkillCategory::EoDirectDamageFix:
        case SkillCategory::EoElementChange:
        case SkillCategory::BuffReset:
            enemyImageAnimator->SetInteger("enemy_pos", pos);
            PlayAnimation("attack", AnimationType::Attack);
            break;
        case SkillCategory::StateAbnormal:  // the barrier stays
            enemyImageAnimator->SetInteger("enemy_pos", pos);
            PlayAnimation("attack", AnimationType::Nothing);
            break;
        case SkillCategory::Heal:
        case SkillCategory::HealFix:
        case SkillCategory::HealRatioHp:
            PlayAnimation("heal", AnimationType::Heal);
            break;
        case SkillCategory::Resurrection:
            PlayAnimation("revive", AnimationType::Revive);
            break;
        default:
            break;
    }
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyImage)
