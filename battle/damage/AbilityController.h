#pragma once

#include <array>
#include <cstdint>

#include "battle/damage/AttackParam.h"
#include "data/cards/AbilityTargets.h"
#include "data/cards/BuffList.h"
#include "engine/object/Routine.h"

namespace Ivra::Scenes::Battle {

class Player;

// Applies the abilities of the party's cards at their moments: when a card is drawn or placed, when a wave or a turn
// begins or ends. Chances are drawn one card after the other, except for certain ones.
class AbilityController : public AbilityTargets {
public:
    enum class DrawEffectStatus : int32_t { None, Normal, Unique };

    // Hits of this battle, by the striking card's element and race; the snapshot keeps them.
    std::array<int32_t, 8> AttackElementCounter{};
    std::array<int32_t, 8> AttackRaceCounter{};

    using AbilityTargets::CheckAbilityTarget;
    static bool CheckAbilityTarget(const Common::AbilityAffect& affect, const Common::CharaData& chara) {
        return CheckAbilityTarget(affect, chara, nullptr, false);
    }

    void AttackCount(const Common::CardData* card);

    // A card comes into the hand: first all its abilities at once, then one ability after the other.
    static void TriggerAbilityCheck(const Common::AbilityDatas& abilities, Common::CharaData& chara);
    DrawEffectStatus Draw(const Common::AbilityAffects& affects, Player& player, int32_t handIndex);
    int64_t CalcHpRecovery(const Common::AbilityAffects& affects, int32_t handIndex, Player& player,
                           bool isHealDebilitation) const;
    void DrawHpRecovery(int64_t heal) const;

    // A card was placed on a slot.
    void Activate(const Common::AbilityAffects& affects, int32_t wordIndex, Player& player);
    void BlockSpikeAttackUpOneSelf(const Common::AbilityAffect& affect, int32_t wordIndex);
    void EquipAbility(const Common::AbilityAffect& affect, Player& player);

    // What the healer's deck makes of a recovery skill.
    static Engine::Decimal GetDeckHealAbilityBonus(const AttackParam* healer);

    void WaveStartPlayerAbility(int32_t waveIndex);
    Engine::Routine TurnStartPlayerAbility();
    Engine::Routine TurnEndPlayerAbility();

    bool DrawAttackUp(const Common::AbilityAffect& affect, Player& player, const Engine::Decimal& rate);
    // Of the cards that the affect is meant for; false when there are none.
    static bool RaiseHandsAttack(const Common::AbilityAffect& affect, Player& player, const Engine::Decimal& rate);
    bool DrawAttackUpOneself(const Common::AbilityAffect& affect, int32_t handIndex, Player& player);
    static bool TurnAttackUp(const Common::AbilityAffect& affect, Common::CharaData& chara, int32_t totalElapsedTurn);
    bool DrawGuard(const Common::AbilityAffect& affect, Player& player);
    bool DrawGuardAbnormal(const Common::AbilityAffect& affect, int32_t handIndex, Player& player);
    bool AddDrawGuardAbnormalAbility(const Common::AbilityAffect& affect, Common::CharaData* chara);
    bool DrawInpureAttackDown(const Common::AbilityAffect& affect, int32_t handIndex, Player& player);
    bool DrawBadStatusRecovery(const Common::AbilityAffect& affect, Player& player);
    bool AddBuff(Player& player, const Common::AbilityAffect& affect, Common::BuffCategory category,
                 int32_t targetIndex, const Engine::Decimal& coefficient);

private:
    static bool IsLive();
    Engine::Routine TurnStartAtkBuff(std::shared_ptr<Common::AbilityAffect> affect, Player& player,
                                     Engine::Decimal rate);
    void TurnEndBadStatusRecovery(Player& player, const Common::AbilityAffects& affects);
    static bool HandCardsBadStatusRecovery(const Common::AbilityAffect& affect, const Player& player, float animDelay);
    bool DispWordsBadStatusRecovery(const Common::AbilityAffect& affect, float animDelay);
};

}  // namespace Ivra::Scenes::Battle
