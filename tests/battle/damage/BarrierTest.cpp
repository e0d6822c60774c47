// What stands between a blow and its target: barriers, guts, and barriers against bad states.

#include <gtest/gtest.h>

#include "api/master/EnemySkill.h"
#include "battle/enemy/EnemyBarrierController.h"
#include "battle/enemy/EnemyBarrierUnit.h"
#include "battle/enemy/EnemyThought.h"
#include "data/cards/BadStatusData.h"
#include "data/util/Random.h"
#include "tests/battle/damage/Duel.h"

namespace Ivra::Scenes::Battle {
namespace {

using Common::AbilityType;
using Common::BuffCategory;
using Common::SkillCategory;

class BarrierTest : public testing::Test {
protected:
    // The first enemy raises it.
    void Raise(SkillCategory category, Common::AffectTarget target, int32_t value) {
        Http::Battle::EnemySkillBase row{.uniq_id = 1};
        row.skill_detail = {{.type = static_cast<int32_t>(category),
                             .target = static_cast<int32_t>(target),
                             .gimmick_combo_value = value,
                             .turn = 3}};
        duel.enemy().SetEnemyBarrierController(std::make_shared<Common::EnemySkillData>(row));
        duel.enemy().BarrierController()->OnExecTurn();
    }
    int64_t Strike(int32_t enemy) {
        return duel.player()
            .CalcFixedDamage(duel.ap.get(), duel.ap.get(), *Enemies().AllEnemies()[enemy], nullptr, false, {})
            .damage;
    }
    static void Run(Engine::Routine routine) {
        while (routine.Step()) BattleTable::Step();
    }

    Duel duel;
};

TEST_F(BarrierTest, OneEnemyProtectsAll) {
    Raise(SkillCategory::BarrierCombo, Common::AffectTarget::EnemyAll, 3);
    Enemies().OnStartComboRoutine(2);
    for (const int32_t enemy : {0, 1, 2}) EXPECT_EQ(Strike(enemy), 0) << enemy;
    // Each pierces by its own share: 0.4 and, of 1.8, no more than 1.
    duel.GiveCard({.type = AbilityType::BarrierPenetration, .gimmickResistValue = 40});
    EXPECT_EQ(Strike(1), 80);
    duel.GiveCard({.type = AbilityType::BarrierPenetration, .gimmickResistValue = 180});
    EXPECT_EQ(Strike(1), 280);
    // It stands as long as there is somebody to protect, and goes on counting.
    duel.enemy().Hp() = HitPoint(0, 1000);
    Run(Enemies().BossLastKilled());
    ASSERT_FALSE(duel.enemy().IsAlive());
    EXPECT_EQ(Strike(1), 280);
    Enemies().OnStartComboRoutine(3);
    EXPECT_EQ(Strike(1), 200);
}

TEST_F(BarrierTest, ABarrierOfHitsBreaks) {
    Raise(SkillCategory::BarrierCount, Common::AffectTarget::Enemy, 2);
    EXPECT_EQ(Strike(0), 0);
    EXPECT_EQ(Strike(1), 200);
    EXPECT_EQ(Strike(0), 0);
    EXPECT_EQ(Strike(0), 200);
}

// However many cards stand behind a blow, it is one, and the barrier shows what it has left.
TEST_F(BarrierTest, ACommonBlowIsOneHit) {
    Raise(SkillCategory::BarrierCount, Common::AffectTarget::Enemy, 2);
    const auto strike = [&] {
        Run(duel.player().ExecUnattributedDamage(100, {duel.ap, duel.MakeAttacker(1), duel.MakeAttacker(2)}, ""));
    };
    strike();
    ASSERT_TRUE(duel.enemy().BarrierUnit);
    EXPECT_EQ(duel.enemy().BarrierUnit->intValue, 1);
    EXPECT_EQ(duel.enemy().BarrierUnit->calcValue, 1);
    strike();
    EXPECT_FALSE(duel.enemy().BarrierUnit);
    EXPECT_EQ(duel.enemy().Hp().Hp(), 1000);
    EXPECT_EQ(Enemies().AllEnemies()[1]->Hp().Hp(), 800);
    strike();
    EXPECT_EQ(duel.enemy().Hp().Hp(), 900);
}

// Conditions give an enemy its guts, and may look again at any time; turns that were used stay used.
TEST_F(BarrierTest, GutsHoldForTheirTurns) {
    Enemy& enemy = duel.enemy();
    enemy.isUsedGutsTurn = false;
    duel.GiveEnemy(1, {.type = AbilityType::DeckSurviveHp1, .barriRate = 100, .barriCount = 2});
    enemy.InitEnemyGuts();
    for (const int64_t left : {1, 1, 0}) {
        enemy.Hp() = HitPoint(500, 1000);
        for (int32_t hit = 0; hit < 2; ++hit) Run(Enemies().PlayDamage(nullptr, false, 0, {.damage = 800}, {}));
        EXPECT_EQ(enemy.Hp().Hp(), left);
        enemy.PassGutsTurn();
        enemy.InitEnemyGuts();
    }
}

// It stops the one state that it is made for, once, and is then gone wherever the battle is fought.
TEST_F(BarrierTest, ACardsBarrierStopsABadStateOnce) {
    const auto card = duel.player().Deck().GetHandCards(0);
    for (int32_t i = 0; i < 2; ++i) {
        card->buffList.AddBuff(BuffCategory::BarrierBadStatus, 100, 3, 0, 0, 0,
                               static_cast<int32_t>(BadStateType::Poison));
    }
    BadStatusSkillAffect poison;
    poison.type = BadStateType::Poison;
    poison.addRate = 100;
    poison.turn = 3;
    for (const bool isPoisoned : {false, false, true}) {
        const int32_t draws = Util::Random::random_cnt();
        Run(duel.player().AddBadState({0}, poison));
        EXPECT_EQ(card->BadStatus.IsAffectValidated(BadStateType::Poison), isPoisoned);
        EXPECT_EQ(Util::Random::random_cnt(), draws);
    }
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
