#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "battle/damage/AttackParam.h"
#include "battle/enemy/EnemyUICondition.h"
#include "data/cards/EnemyData.h"
#include "engine/object/Component.h"

namespace Ivra {
class WordCheckResult;
}
namespace Ivra::Scenes::Common {
class SkillTriggerData;
}
namespace Ivra::Util {
struct BarrierResumeData;
}

namespace Ivra::Scenes::Battle {

class Enemy;
class EnemyBarrierUnit;

// A barrier that an enemy has raised, around itself or around all enemies: blows that don't meet its condition do no
// damage. It decides, and has a unit on each enemy that it covers. It outlives the enemy that raised it as long as it
// covers another one.
class EnemyBarrierController : public Engine::Component {
public:
    using ConditionType = EnemyUICondition::ConditionType;

    // The effect of a skill that raises a barrier; nullptr when none does.
    static const Common::EnemySkillAffect* FindAffect(const Common::EnemySkillData& skill);
    // Gives the enemy a controller of the kind that the effect asks for.
    static EnemyBarrierController* AddTo(Enemy& caster, Common::SkillCategory category);

    EnemyBarrierController();
    ~EnemyBarrierController() override;

    bool isSettingTurn = false;  // raised by what the enemy does now
    int32_t AvailableTurn() const { return availableTurn; }
    const std::vector<Engine::Ref<EnemyBarrierUnit>>& BarrierUnits() const { return barrierUnits; }
    const std::shared_ptr<Common::EnemySkillData>& SkillData() const { return skillData; }

    void SetUp(int32_t enemyIndex, std::shared_ptr<Common::EnemySkillData> skill);
    void OnBattleResume(const Util::BarrierResumeData& saved);
    void OnExecTurn();
    Engine::Routine OnEnemyFirst(int32_t messageIndex);
    void OnTurnEnd();
    Engine::Routine OnEnemyKilled();
    void Clear(std::function<void()> callback = {});
    void ClearUnits(std::function<void()> callback);
    virtual void Remove(EnemyBarrierUnit& unit);

    virtual void OnStartComboRoutine(int32_t comboCount) {}
    virtual void OnComboRoutineOne(const WordCheckResult& result) {}
    virtual void OnStartComboBeam() {}

    // Whether the attacker's blows reach the enemy. The second spends what a blow costs the barrier.
    virtual bool DamageAvailable(const Enemy& target, const AttackParam* attacker) const = 0;
    virtual bool CalcDamageAvailable(const Enemy& target, const AttackParam* attacker) {
        return DamageAvailable(target, attacker);
    }
    // Several strike together: one blow, which the barrier lets through if it lets one of them through.
    bool OnCommonBlow(const Enemy& target, const Attackers& attackers);

    void OnStartPlayerAttackPre(const AttackerPtr& attacker, bool acts);
    void OnPlayerAttackHit(const Enemy& enemy);
    Engine::Routine OnPlayerAttackHitFinished(Enemy& enemy);
    void OnStartPlayerAttackFinished(const AttackerPtr& attacker, const AttackerPtr& nextAttacker);

protected:
    virtual ConditionType EnemyUIConditionType() const = 0;
    virtual std::string EffectName() const { return "eff_guimmick_barriere_combo"; }
    // The barrier stands; each unit shows what gets through.
    virtual void OnStart() {}
    virtual void ShowCondition(EnemyBarrierUnit& unit) = 0;

    const Common::EnemySkillAffect& SkillAffect() const { return *FindAffect(*skillData); }
    EnemyUICondition& ConditionOf(const EnemyBarrierUnit& unit) const;
    bool Owns(const Enemy& enemy) const;
    Enemy* GetOwner() const;

    std::vector<Engine::Ref<EnemyBarrierUnit>> barrierUnits;
    int32_t availableTurn = 0;

private:
    enum class BarrierState : int32_t { NoBarrier, AtkValid, AtkInvalid };

    BarrierState GetBarrierStatus(const Enemy& enemy, const AttackParam* attacker) const;
    void CreateBarrier();
    void CreateUnit(Enemy& covered);
    Engine::Routine StartBarrier();

    std::vector<Engine::Ref<EnemyBarrierUnit>> hitBarriers;   // that stop the present attacker
    std::vector<Engine::Ref<EnemyBarrierUnit>> hideBarriers;  // that let him through
    int32_t enemyIndex = -1;
    std::shared_ptr<Common::EnemySkillData> skillData;
};

// Lets blows through in a turn with enough combos.
class BarrierComboController : public EnemyBarrierController {
public:
    void OnStartComboRoutine(int32_t comboCount) override { comboNum = comboCount; }
    bool DamageAvailable(const Enemy& target, const AttackParam* attacker) const override;

protected:
    ConditionType EnemyUIConditionType() const override { return ConditionType::BarrierCombo; }
    void ShowCondition(EnemyBarrierUnit& unit) override;

private:
    int32_t comboNum = 0;
};

// Takes a number of hits, then breaks.
class BarrierCountController : public EnemyBarrierController {
public:
    void Remove(EnemyBarrierUnit& unit) override;
    bool DamageAvailable(const Enemy& target, const AttackParam* attacker) const override;
    bool CalcDamageAvailable(const Enemy& target, const AttackParam* attacker) override;

protected:
    ConditionType EnemyUIConditionType() const override { return ConditionType::BarrierCombo; }
    void ShowCondition(EnemyBarrierUnit& unit) override;

private:
    void OnHitBarrier(EnemyBarrierUnit& unit);
};

// Lets those through who helped to spell a word of a certain kind in this turn.
class BarrierTriggerController : public EnemyBarrierController {
public:
    BarrierTriggerController();
    ~BarrierTriggerController() override;

    void OnStartComboRoutine(int32_t comboCount) override { availableCharas.clear(); }
    void OnComboRoutineOne(const WordCheckResult& result) override;
    void OnStartComboBeam() override;
    bool DamageAvailable(const Enemy& target, const AttackParam* attacker) const override;

protected:
    ConditionType EnemyUIConditionType() const override { return ConditionType::BarrierCondition; }
    std::string EffectName() const override { return "eff_guimmick_barriere_wordcondition"; }
    void OnStart() override;
    void ShowCondition(EnemyBarrierUnit& unit) override;

private:
    struct ConditionInfo {
        int32_t letterNum = 0;  // of the longest such word; 0 when the length doesn't matter
        bool isTheme = false;   // the word itself or its theme was asked for
    };

    std::unique_ptr<Common::SkillTriggerData> skillTriggerData;
    std::map<int32_t, ConditionInfo> availableCharas;  // by slot
};

}  // namespace Ivra::Scenes::Battle
