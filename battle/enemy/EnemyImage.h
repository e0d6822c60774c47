#pragma once

#include <cstdint>

#include "data/cards/SkillCategory.h"
#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Battle {

class Enemy;

// An enemy's picture on the stage and how it moves: a living figure, or a still one if the player prefers. Its barrier
// makes way while it attacks.
class EnemyImage : public Engine::Component {
public:
    enum class AnimationType : int32_t {
        Nothing,
        Attack,
        Heal,
        Healed,
        Damaged,
        Revive,
        Revived,
        Killed,
        Appear,
        Ahead,
        Behind,
        Unfocus,
        Focus
    };

    Engine::Ref<Engine::Image> spriteRenderer;
    // Stands in the picture's place where enemies move; absent otherwise.
    Engine::Ref<Common::Bone2DModel> bone2dModel;

    void SetModel(Common::Bone2DModel& model);
    void SetEnemyIndex(int32_t index) { enemyIndex = index; }
    bool IsAnimatoin() const { return isAnimation; }
    // For a battle that is brought back in step with the others.
    void EndAnimation() { isAnimation = false; }

    // `pos` is the column from which the enemy attacks: 0 to 2.
    void PlaySkill(Common::SkillCategory category, int32_t pos);
    void PlayDamaged() { PlayAnimation("damage_flash", AnimationType::Damaged); }
    void PlayAppear() { PlayAnimation("appear", AnimationType::Appear); }
    void PlayBossKilled() { PlayKilled("boss_kill"); }
    void PlayNormalKilled() { PlayKilled("normal_kill"); }
    void PlayRevived();
    void PlayUnfocus();
    void PlayFocus();

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override { isAnimation = false; }

    Engine::Ref<Engine::Animator> enemyImageAnimator;
    Engine::Ref<IVKT::Animation::EventReceiver> animationEvent;

public:
    RECORD(EnemyImage, spriteRenderer, enemyImageAnimator, animationEvent)

private:
    void PlayAnimation(const char* stateName, AnimationType type);
    void PlayKilled(const char* stateName);
    void OnAnimationEvt(AnimationType type);
    void OnAnimationEnd();
    void Blink(bool isOn);
    Enemy* GetOwner() const;

    int32_t enemyIndex = -1;
    bool isAnimation = false;
    AnimationType currentType = AnimationType::Nothing;  // of the animation that runs
};

}  // namespace Ivra::Scenes::Battle
