#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "battle/damage/AttackParam.h"
#include "data/cards/AbilityData.h"
#include "data/cards/BuffList.h"

namespace Ivra {
class WordCheckResult;
}
namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Battle {

class Enemy;
class HitPoint;

// The factors of blows and heals. All are exact decimals, so that every device of a shared battle gets the same
// numbers; where a whole number comes out, it says how it was rounded. What is missing changes nothing: factors are 1
// then, bonuses 0.
class Calculation {
public:
    using Rate = Engine::Decimal;
    using WordResults = std::vector<std::shared_ptr<WordCheckResult>>;

    explicit Calculation(Util::IDataRepository& dataRepository) : dataRepository(dataRepository) {}

    // Without a word a skill counts as set off by three letters.
    static int32_t GetWordLength(const AttackParam* ap) { return ap ? ap->wordLength : 3; }
    static int64_t GetDamageFix(const Common::SkillAffect& sa) { return sa.word3_val; }
    // A share of the enemy's hit points, rounded up.
    static int64_t GetDamageRatio(const AttackParam* ap, const Common::SkillAffect& sa, const Enemy& enemy,
                                  bool isRemainHp);
    static Rate GetElementRate(int32_t compare);
    static Rate GetComboRatio(int32_t comboCount);
    // The card's attack under the turn's combo, rounded up.
    static int32_t GetBaseValue(const AttackParam* ap);
    static Rate GetBaseAtkBoostRate(const AttackParam& attacker, int32_t wordLength,
                                    const std::shared_ptr<Common::AbilityData>& leaderAbilityData,
                                    const Common::AbilityDatas& abilityDatas);

    // Plain numbers that abilities add to the attack because of the turn's words.
    int32_t GetAtackUpBonus(const AttackParam& attacker, const Common::AbilityAffects& affects,
                            const WordResults& result, int32_t comboCount, const Attackers& attackers) const;

    // A skill's strength for its word's length; one that gathers grows against one or two enemies.
    static Rate GetSkillRate(const Common::SkillAffect* sa, const AttackParam* ap, const Common::CharaData* leader,
                             int32_t aliveEnemyNum);
    static Rate GetConvergentRate(const Common::SkillAffect& sa, const AttackParam* ap,
                                  const Common::CharaData* leader);
    static Rate GetFixConvergentRate(const Rate& baseRate, int32_t enemyNum);
    static Rate GetSkillRateRecovery(const Common::SkillAffect* sa, const AttackParam* ap);
    // Against one race or element.
    static Rate GetExSkillRate(const Common::SkillAffect* sa, const Enemy& enemy);
    static bool IsValidExType(int32_t exType, const Enemy& enemy);
    static bool IsValidExType(int32_t exType, int32_t elem, int32_t race);
    // By the party's hit points, earlier uses, or kin on the board.
    static Rate GetSkillBoostRate(const Common::SkillAffect* sa, const AttackParam* ap, const HitPoint& playerHp,
                                  const Attackers& setCharaList);
    Rate GetLuckBoostRate(const Common::SkillAffect* sa, const AttackParam* ap) const;
    static Rate GetDamageBuffRate(const AttackParam* ap);

    static Rate GetAbilityBoostRate(const Common::AbilityAffects& abilityAffects, const Enemy& enemy,
                                    const AttackParam& ap, const HitPoint& hitPoint);
    static Rate GetFinalAtkUpBoostValue(const Common::AbilityAffect& aa, const HitPoint& hitPoint);
    static Rate GetKillerBoostValue(const Enemy& enemy, const Common::AbilityAffect& aa, const AttackParam& ap);
    static bool HasElementKiller(const Common::AbilityAffects& abilityAffects, int32_t element);
    static bool HasSpeiciesKiller(const Common::AbilityAffects& abilityAffects, int32_t species);
    // The flag of an element or a race; 0 where there is none.
    static int32_t Marked(const std::vector<int32_t>& flags, int32_t index);
    static bool IsValidElement(const Common::AbilityAffect& affect, int32_t targetElement);
    static bool IsValidSpecies(const Common::AbilityAffect& affect, int32_t targetSpecies);

    // What a guard leaves of a blow. One with a range helps only against damage up to that size.
    static Rate GetDefenseRate(const Common::BuffList& buffs, Common::BuffCategory category, const Rate& damage);

    // An offset for another factor.
    static Rate GetFieldBoostRate(const AttackParam* attacker, const Common::AbilityData* fieldAbilityData);
    static Rate GetCriticalDamageRate(bool isCritical, const AttackParam* ap, const Common::SkillAffect* sa,
                                      const Common::CharaData* leader);
    static Rate GetExHealRate(const AttackParam* ap);

private:
    int32_t GetDeckAtkUpWordBonus(const AttackParam& attacker, const Common::AbilityAffect& af,
                                  const WordResults& result) const;
    int32_t GetDeckAtkUpComboBonus(const AttackParam& attacker, const Common::AbilityAffect& af,
                                   int32_t comboCount) const;
    int32_t GetDeckAtkUpElementBonus(const AttackParam& attacker, const Common::AbilityAffect& af,
                                     const WordResults& result, const Attackers& attackers) const;
    static int32_t GetFuryBoostBonus(const AttackParam& attacker, const Common::AbilityAffect& af);

    Util::IDataRepository& dataRepository;
};

}  // namespace Ivra::Scenes::Battle
