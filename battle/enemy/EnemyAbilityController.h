#pragma once

#include <memory>
#include <set>
#include <string>

#include "data/cards/AbilityType.h"
#include "engine/base/Decimal.h"
#include "engine/object/Component.h"

namespace Ivra {
class WordCheckResult;
}
namespace Ivra::Scenes::Common {
class AbilityData;
class SkillTriggerData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

struct AttackParam;
class Enemy;

// An enemy's weak point: a kind of word. Cards that help to spell one strike that enemy harder for the rest of the
// turn.
class EnemyAbilityController : public Engine::Component {
public:
    EnemyAbilityController();
    ~EnemyAbilityController() override;

    void SetEnemyIndex(int32_t index) { enemyIndex = index; }

    void OnTurnStart() { damageEffectiveWordIndex.clear(); }
    void OnComboRoutineOne(const WordCheckResult& result);
    void OnEnemyKilled();

    // What the weak point makes of a blow by this attacker.
    Engine::Decimal CalcAttackRate(const Enemy& enemy, const AttackParam* attacker) const;

    void SetEnemyDetail();
    // Looks the weak point up anew and shows it.
    void SetEnemyWeak();

private:
    std::shared_ptr<Common::AbilityData> GetExtraKotobaBoostAbility(Common::AbilityType& type) const;
    Enemy* getOwner() const;

    int32_t enemyIndex = -1;
    std::unique_ptr<Common::SkillTriggerData> skillTriggerData;
    std::set<int32_t> damageEffectiveWordIndex;  // slots whose cards hit the weak point in this turn
    Common::AbilityType kotobaBootsAbilityType = Common::AbilityType::None;  // what is shown
    std::string weakMsg;
};

}  // namespace Ivra::Scenes::Battle
