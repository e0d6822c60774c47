#pragma once

#include <optional>

#include "battle/damage/AttackParam.h"

namespace Ivra::Scenes::Battle {

class HitPoint;

// Makes a turn's attack list from the cards that were placed: decides which skill each super skill really is this time,
// and puts the cards in the order in which they act.
class AttackerListCreater {
public:
    // Changes the given records; they are the ones in the result.
    static Attackers GetList(Attackers attackers, const HitPoint& partyHp, int32_t comboCount);
    // Whether the card fulfils all that an effect asks before it works.
    static bool CheckSkillTargetCondition(const Common::SkillAffect& affect, const AttackParam& attacker,
                                          const HitPoint& partyHp, int32_t comboCount);
    // Whether a gimmick holds the slot; never outside a battle.
    static bool IsFreezeWord(int32_t wordIndex);
};

}  // namespace Ivra::Scenes::Battle
