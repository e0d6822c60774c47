#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace Ivra::Scenes::Common {
class AbilityData;
}
namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Battle {

// What kind of ground the battle is fought on: an ability that favours some characters, and a backdrop. The quest may
// have a field of its own; a skill may spread another one over it for some turns.
class BattleField {
public:
    static constexpr int32_t INFINITY_COUNT = 9999;

    struct Field {
        int32_t FieldId;
        int32_t turnNum;
        std::shared_ptr<Common::AbilityData> FieldAbilityData;
        std::string FieldBgName;
        int32_t ElapsedTurn;

        int32_t RemainTurn() const { return turnNum - ElapsedTurn; }
        bool IsValidField() const { return RemainTurn() > 0; }
    };

    explicit BattleField(Util::IDataRepository& dataRepository) : dataRepository(dataRepository) {}

    const Field* CurrentField() const;  // nullptr on plain ground
    const Common::AbilityData* GetFieldAbilityData() const;
    std::string FieldBgName() const;

    // An unknown field changes nothing.
    void SetStageField(int32_t fieldId);
    void UpdateField(int32_t fieldId, int32_t elapsedTurn);
    void TurnEnd();

private:
    std::optional<Field> MakeField(int32_t fieldId) const;

    std::optional<Field> stageField;
    std::optional<Field> temporaryField;
    Util::IDataRepository& dataRepository;
};

}  // namespace Ivra::Scenes::Battle
