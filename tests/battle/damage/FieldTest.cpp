#include <gtest/gtest.h>

#include "api/master/Wave.h"
#include "battle/damage/BattleField.h"
#include "battle/damage/EquipEnergy.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Battle {
namespace {

// What a skill spreads lies over the stage's own field for its turns.
TEST(BattleFieldTest, TheStagesFieldComesBack) {
    Util::IDataRepository& store = Util::Context::data();
    store.FieldDataRepository().UpdateFieldBase({{.quest_field_id = 1, .bg_file_name = "stage"},
                                                 {.quest_field_id = 2, .turn_num = 2, .bg_file_name = "skill"}});
    BattleField field(store);
    field.UpdateField(9, 0);
    EXPECT_FALSE(field.CurrentField());
    field.SetStageField(1);
    field.UpdateField(2, 0);
    field.TurnEnd();
    field.UpdateField(2, 0);  // begins anew
    for (const char* name : {"skill", "skill", "stage", "stage"}) {
        EXPECT_EQ(field.FieldBgName(), name);
        field.TurnEnd();
    }
    EXPECT_EQ(field.CurrentField()->RemainTurn(), BattleField::INFINITY_COUNT);
}

TEST(EquipEnergyTest, FillsToTheBrimAndWorksOnceATurn) {
    const std::pair<int32_t, int32_t> bonuses[] = {{0, 0},  {5, 1},  {6, 2},  {9, 2}, {10, 3},
                                                   {12, 3}, {13, 5}, {14, 5}, {15, 7}};
    for (const auto& [combo, bonus] : bonuses) EXPECT_EQ(EquipEnergy::GetComboBonusPoint(combo), bonus) << combo;
    EquipEnergy energy;
    energy.SetEnergy(95, false);
    energy.ChargeEnergyTurnEnd();
    EXPECT_EQ(energy.NowEnergy(), 100);
    EXPECT_TRUE(energy.TryConsumeEnergy(40));
    EXPECT_FALSE(energy.TryConsumeEnergy(40));
    energy.InitializeTurnStart();
    EXPECT_EQ(energy.LastTurnChargedEnergy(), 5);
    EXPECT_TRUE(energy.TryConsumeEnergy(40));
    EXPECT_FALSE(energy.TryConsumeEnergy(10));
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
