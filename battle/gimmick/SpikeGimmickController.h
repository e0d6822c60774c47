#pragma once

#include "battle/gimmick/SlotGimmickController.h"

namespace Ivra::Scenes::Battle {

// Spikes on given letters. When a word runs through one, it hurts the cards right beside it and breaks; the others then
// last only until the turn's end.
class SpikeGimmickController : public BlockGimmickController {
public:
    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::BlockSpike; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::BlockSpikeGuard; }
    Engine::Routine OnShowComboOne(Result resultWord, Engine::Ref<Word> word) override;

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_toge"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::SPIKE; }
    bool Suits(int32_t slot, bool) const override { return HasOpenNeighbour(slot); }

private:
    void Strike(const Word& word) const;
};

}  // namespace Ivra::Scenes::Battle
