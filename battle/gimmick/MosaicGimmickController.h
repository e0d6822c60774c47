#pragma once

#include "battle/gimmick/SlotGimmickController.h"

namespace Ivra::Scenes::Battle {

// Changes the letters of the row and hides some of them until the words are checked, so that the player has to guess.
class MosaicGimmickController : public BlockGimmickController {
public:
    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::BlockMosaic; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::MosaicCanceler; }
    Engine::Routine OnEnemyFirst() override;
    Engine::Routine OnBattleResume() override;

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_mosaic"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::MOSAIC; }

private:
    Engine::Routine LayPattern(int32_t patternIndex);
    std::vector<std::u16string> Patterns() const;
};

}  // namespace Ivra::Scenes::Battle
