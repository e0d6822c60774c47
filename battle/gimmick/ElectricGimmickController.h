#pragma once

#include "battle/gimmick/SlotGimmickController.h"

namespace Ivra::Scenes::Battle {

// Electrifies given letters for some turns: every card of a word that runs through them is hurt, once for each of them.
class ElectricGimmickController : public BlockGimmickController {
public:
    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::BlockElectric; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::BlockElectricGuard; }
    Engine::Routine OnPreShowCombo(Result resultWord, Engine::Ref<Word> word) override;
    Engine::Routine OnPreShowComboOneLetter(Result resultWord, Engine::Ref<Word> word) override;

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_electric"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::ELECTRIC; }
    bool Suits(int32_t slot, bool isFillingUp) const override { return !isFillingUp || HasOpenNeighbour(slot); }

private:
    int32_t GetSuperResistValue(const Common::CharaData& chara) const;
    using Letters = std::vector<const WordGimmickController*>;
    void Strike(const Word& word, const Letters& letters) const;
};

}  // namespace Ivra::Scenes::Battle
