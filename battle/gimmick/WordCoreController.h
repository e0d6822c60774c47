#pragma once

#include <functional>
#include <memory>
#include <string>

#include "battle/damage/AttackParam.h"
#include "battle/gimmick/WordCoreUnit.h"
#include "data/cards/AbilityData.h"
#include "engine/object/Routine.h"

namespace Ivra {
class WordCheckResult;
}

namespace Ivra::Scenes::Battle {

class Player;

// What some cards grow in the slot where they are placed: a core that fills with each word that runs through it. A full
// one fires at the turn's end; any other fades before the party attacks.
class WordCoreController : public std::enable_shared_from_this<WordCoreController> {
public:
    using Result = std::shared_ptr<WordCheckResult>;

    virtual ~WordCoreController();

    void OnSetCard(int32_t cardIdx, int32_t wordIdx, const AttackerPtr& attacker,
                   std::shared_ptr<Common::AbilityAffect> affect, Word* word, std::function<void()> callback);
    Engine::Routine OnPreShowComboOneLetter(Result resultWord, Engine::Ref<Word> word);
    Engine::Routine OnShowComboOne(Result resultWord, Engine::Ref<Word> word);
    Engine::Routine OnPlayerPreAttack();
    Engine::Routine OnTurnEnd();
    // The party drops it now.
    Engine::Routine OnTurnEndFinish();
    void OnPlayerDead() { Remove(); }
    // Ends without firing, because its card can't act.
    void StartFade();

protected:
    virtual std::string UnitPrefabName() const = 0;
    virtual bool CanFire() const;
    virtual Engine::Routine Fire() = 0;

    int32_t Value() const { return coreAffect->coreValue; }
    AttackerPtr Owner() const { return owner.lock(); }
    Player* OwnersPlayer() const;

    std::shared_ptr<Common::AbilityAffect> coreAffect;

private:
    Engine::Routine Fade();
    void Remove();

    Engine::Ref<WordCoreUnit> unit;
    std::weak_ptr<AttackParam> owner;  // has this core
};

// Hurts all enemies.
class CoreDamageGimmickController : public WordCoreController {
protected:
    std::string UnitPrefabName() const override { return "btl_core_damage"; }
    bool CanFire() const override;
    Engine::Routine Fire() override;
};

// Raises the attack of the hand's cards.
class CoreAttackGimmickController : public WordCoreController {
protected:
    std::string UnitPrefabName() const override { return "btl_core_attack"; }
    Engine::Routine Fire() override;
};

// Heals the party.
class CoreHealGimmickController : public WordCoreController {
protected:
    std::string UnitPrefabName() const override { return "btl_core_heal"; }
    bool CanFire() const override;
    Engine::Routine Fire() override;
};

}  // namespace Ivra::Scenes::Battle
