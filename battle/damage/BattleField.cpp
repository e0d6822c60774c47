/*
 * Keeps two fields, the stage's own and a temporary one laid over it, and answers questions about
 * the one in force. Both are built by MakeField from the master row, and the getters go through
 * CurrentField. Only the temporary field ages, by one at each TurnEnd.
 */
#include "battle/damage/BattleField.h"

#include "data/cards/AbilityData.h"
#include "data/cards/WaveData.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Battle {

const BattleField::Field* BattleField::CurrentField() const {
    // A temporary field that has run out is passed over, and the stage field shows again.
    if (temporaryField && temporaryField->IsValidField()) return &*temporaryField;
    return stageField && stageField->IsValidField() ? &*stageField : nullptr;
}

const Common::AbilityData* BattleField::GetFieldAbilityData() const {
    const Field* field = CurrentField();
    return field ? field->FieldAbilityData.get() : nullptr;
}

std::string BattleField::FieldBgName() const {
    const Field* field = CurrentField();
    return field ? field->FieldBgName : "";
}

std::optional<BattleField::Field> BattleField::MakeField(int32_t fieldId) const {
    const auto row = dataRepository.FieldDataRepository().GetFieldData(fieldId);
    if (!row) return std::nullopt;
    return Field{fieldId, row->master->turn_num, dataRepository.GetAbilityData(row->master->ability_id),
                 row->master->bg_file_name, 0};
}

void BattleField::SetStageField(int32_t fieldId) {
    auto field = MakeField(fieldId);
    if (!field) return;
    // Replaces the row's own turn number; since TurnEnd leaves this field alone, it stays valid.
    field->turnNum = INFINITY_COUNT;
    stageField = std::move(field);
}

void BattleField::UpdateField(int32_t fieldId, int32_t elapsedTurn) {
    auto field = MakeField(fieldId);
    if (!field) return;
    field->ElapsedTurn = elapsedTurn;
    temporaryField = std::move(field);
}

void BattleField::TurnEnd() {
    if (!temporaryField) return;
    // With 3 turns and 2 elapsed, this makes 3, nothing remains and the field is dropped.
    ++temporaryField->ElapsedTurn;
    if (!temporaryField->IsValidField()) temporaryField.reset();
}

}  // namespace Ivra::Scenes::Battle
