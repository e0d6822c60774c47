#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Common {
struct EnemySkillAffect;
}

namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick {

// What a bomb is: the first of an affect's values that is set.
enum class BombType : int32_t { Damage, Heal, Buff };

// The window over the letter row while a bomb ticks: what to spell, how often still, and the turns left.
class GimmickCautionView : public Engine::Component {
public:
    struct BombIcon {
        Engine::Ref<Engine::SceneObject> root;
        Engine::Ref<Engine::SceneObject> arrow;  // it also works for the party
        Engine::OptionalRef<Engine::SceneObject> effect;
        float effectPlayTime = 0.5f;
        Engine::Routine PlayEffect() const;
        RECORD(BombIcon, root, arrow, effect, effectPlayTime)
    };

    static GimmickCautionView* Create(Engine::Transform* parent);

    void StartCaution(const std::string& condition, int32_t remainMission, int32_t remainTurn,
                      const Common::EnemySkillAffect& affect);
    void UpdateCaution(int32_t remainMission, int32_t remainTurn);
    Engine::Routine MissionComplete(bool isEnemyDied);
    Engine::Routine MissionFailure();
    void Close();

protected:
    void OnCreate() override;
    void OnDisable() override { isAnimBlockPlaying = false; }

    Engine::Ref<Engine::Animator> animBlock;
    Engine::Ref<Engine::Animator> animUpdateCaution;
    Engine::Ref<Engine::Animator> animBombType;
    Engine::Ref<IVKT::Animation::EventReceiver> eventAnimBlock;
    Engine::Ref<Engine::Text> txtComplete, txtCondition, txtRemainMission, txtRemainTurn;
    Engine::Ref<Engine::Transform> effectPos;
    BombIcon damageBomb, healBomb, buffBomb;
    std::vector<Engine::Ref<Engine::Image>> imgBombs;
    std::vector<Engine::SpriteAsset> sprElementBombs;  // by element

public:
    RECORD(GimmickCautionView, animBlock, animUpdateCaution, animBombType, eventAnimBlock, txtComplete, txtCondition,
           txtRemainMission, txtRemainTurn, effectPos, damageBomb, healBomb, buffBomb, imgBombs, sprElementBombs)

private:
    void SetBombIcon(const Common::EnemySkillAffect& affect);
    BombIcon& CurrentIcon() {
        return bombType == BombType::Damage ? damageBomb : bombType == BombType::Heal ? healBomb : buffBomb;
    }

    int32_t remainNum_ = 0;
    bool isAnimBlockPlaying = false;
    BombType bombType = BombType::Damage;
    bool both = false;  // it may also work for the party
};

}  // namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick
