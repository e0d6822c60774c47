#pragma once

#include "battle/gimmick/BreakBlockGimmickUnit.h"
#include "battle/gimmick/SlotGimmickController.h"

namespace Ivra::Scenes::Battle {

// Blocks on given letters that stand until words have worn them down: each word that runs through one takes 1 off, and
// what its cards' breaker abilities are worth.
class BreakBlockGimmickController : public BlockGimmickController {
public:
    Engine::Routine OnBattleResume() override;
    Engine::Routine OnPreShowComboOneLetter(Result resultWord, Engine::Ref<Word> word) override;
    void OnTurnEnd() override;

protected:
    int32_t Lifetime() const override { return INFINITY_COUNT; }
    void OnUnitCreated(WordGimmickUnit& unit) override;
    // Shows the loss, and what comes of it when nothing is left.
    virtual Engine::Routine OnStrengthDown(Engine::Ref<BreakBlockGimmickUnit> unit, int32_t damage, bool isBreak,
                                           bool hasAbilities) = 0;
    // For the quest's tasks.
    static void CountBrokenBlock();
};

// Words may begin or end on a wall, but not run through it.
class WallBlockGimmickController : public BreakBlockGimmickController {
public:
    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::BlockWall; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::BlockWallBreaker; }
    void OnCheckWord(const WordResults& results) override;
    Engine::Routine OnPlayerPreAttack() override;

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_wall"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::WALL; }
    Engine::Transform* PlaceOf(const Word& word) const override;
    bool Suits(int32_t slot, bool isFillingUp) const override;
    Engine::Routine OnStrengthDown(Engine::Ref<BreakBlockGimmickUnit> unit, int32_t damage, bool isBreak,
                                   bool hasAbilities) override;
};

// A block of ice that still stands when the party attacks freezes the cards beside it for the turn.
class FreezeBlockGimmickController : public BreakBlockGimmickController {
public:
    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::BlockFreeze; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::BlockFreezeBreaker; }
    bool IsFreezedWord(int32_t wordIndex) const;
    Engine::Routine OnPlayerPreAttack() override;
    void OnTurnEnd() override;
    void RemoveAllUnits() override;

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_freeze"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::BRAKE_FREEZE; }
    Engine::Routine OnStrengthDown(Engine::Ref<BreakBlockGimmickUnit> unit, int32_t damage, bool isBreak,
                                   bool hasAbilities) override;

private:
    void Freeze(Word& word);
    void Melt();

    std::vector<int32_t> freezedWordIndexList;
    std::vector<Engine::Ref<Engine::SceneObject>> ice_;
};

// Every living enemy has one buff for each block that stands.
class BuffBlockGimmickController : public BreakBlockGimmickController {
public:
    void OnPlayerAttackHit(Enemy& enemy) override;
    void OnEnemyRevived(Enemy& enemy) override;
    void InitControllerData() override;
    void RemoveFrom(const Word& word) override;

protected:
    virtual Common::BuffCategory GetBuffCategory() const = 0;
    void OnUnitCreated(WordGimmickUnit& unit) override;
    Engine::Routine OnStrengthDown(Engine::Ref<BreakBlockGimmickUnit> unit, int32_t damage, bool isBreak,
                                   bool hasAbilities) override;

private:
    void AddBuff(Enemy& enemy) const;
    void PlayBuffRelease() const;
    void PlayBuffCrash() const;
};

class ShieldBlockGimmickController : public BuffBlockGimmickController {
public:
    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::BlockShield; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::BlockShieldBreaker; }

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_break_defense"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::BRAKE_SHIELD; }
    Common::BuffCategory GetBuffCategory() const override { return Common::BuffCategory::ShieldBlock; }
};

class HealBlockGimmickController : public BuffBlockGimmickController {
public:
    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::BlockHeal; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::BlockHealBreaker; }

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_break_heal"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::BRAKE_HEAL; }
    Common::BuffCategory GetBuffCategory() const override { return Common::BuffCategory::HealBlock; }
};

}  // namespace Ivra::Scenes::Battle
