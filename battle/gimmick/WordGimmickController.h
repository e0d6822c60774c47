#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/damage/AttackParam.h"
#include "battle/damage/DamageParam.h"
#include "battle/gimmick/GimmickType.h"
#include "data/cards/EnemyData.h"
#include "engine/object/Object.h"
#include "engine/object/Routine.h"

namespace Ivra {
class WordCheckResult;
}

namespace Ivra::Scenes::Battle {

class Enemy;
class Word;
class WordGimmickUnit;

// A gimmick that an enemy has laid on the letter row; one for each enemy and kind. It belongs to the enemy, hears of
// what happens in the battle through the enemy manager, and shows itself by one unit for each slot that it lies on.
//
// Routines are waited for, one gimmick after another. OnSetCard must call back exactly once, when all is done with the
// card that was placed: the next card waits for that.
class WordGimmickController : public std::enable_shared_from_this<WordGimmickController> {
public:
    using WordResults = std::vector<std::shared_ptr<WordCheckResult>>;
    using Result = std::shared_ptr<WordCheckResult>;
    using Chara = std::shared_ptr<Common::CharaData>;
    using Callback = std::function<void()>;

    static constexpr int32_t INFINITY_COUNT = 10000000;  // turns, of what lasts until it is broken

    WordGimmickController();
    virtual ~WordGimmickController();

    bool IsExecute = false;                  // lies on the field; most events reach only those
    int32_t EnableTurn = 0;                  // turns left
    Common::EnemySkillAffect GimmickAffect;  // that laid it; a copy, since some gimmicks write into it
    int32_t GimmickSkillId = 0;

    int32_t EnemyIndex() const { return enemyIndex; }
    Enemy* GetOwner() const;
    // The enemy uses a skill of this kind, for the first time or anew.
    void SetSkill(int32_t ownerIndex, const Common::EnemySkillAffect& affect, int32_t skillId);
    // Nothing of it is left when it ends, and the enemy drops it.
    void RemoveGimmick();

    virtual Battle::GimmickType GimmickType() const = 0;

    // What cards can do against it.
    virtual Common::AbilityType ResistAbilityType() const { return Common::AbilityType::None; }
    bool IsMatchResistAbility(Common::AbilityType type) const;
    bool IsReleasedResistAbility(const Common::CharaData* chara) const;
    int32_t GetResistValue(const Common::CharaData* chara) const;  // of the best ability

    virtual Engine::Routine OnBattleResume() { co_return; }
    virtual Engine::Routine OnEnemyFirst() { co_return; }
    virtual void OnSetCard(int32_t cardIdx, int32_t wordIdx, Chara card, Word* word, Callback callback) { callback(); }
    virtual void OnCheckWord(const WordResults& results) {}
    virtual Engine::Routine OnPreShowCombo(Result resultWord, Engine::Ref<Word> word) { co_return; }
    virtual Engine::Routine OnPreShowComboOneLetter(Result resultWord, Engine::Ref<Word> word) { co_return; }
    virtual Engine::Routine OnShowComboOne(Result resultWord, Engine::Ref<Word> word) { co_return; }
    virtual Engine::Routine OnPlayerPreAttack() { co_return; }
    virtual void OnPlayerAttackHit(Enemy& enemy) {}
    virtual Engine::Routine OnGimmickInvoke(Attackers attackers) { co_return; }
    virtual Engine::Routine OnEnemyKilled() { co_return; }
    virtual void OnEnemyRevived(Enemy& enemy) {}
    virtual void OnTurnEnd() {}
    void OnWaveEnd() { InitControllerData(); }
    void OnPlayerDead() { InitControllerData(); }
    virtual void InitControllerData();
    virtual void RemoveAllUnits() {}

protected:
    // The number that the skill's parameters begin with; 1, and a fault in the log, when there is none.
    int32_t ReadNumber(const std::string& meaning) const;
    // The abilities of a card that resist this gimmick now.
    Common::AbilityAffects ResistAffects(const Common::CharaData& chara) const;
    // From the owner to each of the slots; ends when all have arrived.
    Engine::Routine ShootBulletsToUnitPlaces(std::vector<int32_t> places) const;
    // The owner hurts the card in a slot through the gimmick.
    DamageParam DamageTo(const AttackerPtr& attacker) const;

private:
    int32_t enemyIndex = -1;
};

}  // namespace Ivra::Scenes::Battle
