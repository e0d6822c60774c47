/*
 * Turns the player's choices into numbers and works out which effects of a card count under his
 * options. GetAbilityAffects leads: it takes the abilities from GetAbilityDataList, which may add
 * the leader ability of the evolved card, and then may append the effects of the card that this
 * one changes into. The option flags steer these steps, so Initialize has to run before cards are
 * checked, and again after the player changes something.
 */
#include "scenes/cards/conditions/Filter.h"

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/CharaLuck.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Common::CardFilter {

void RowParam::InitializeFilterParam() {
    Parameter.clear();
    // A type may stand in dic more than once and then adds each of its numbers: in the rarity
    // table, N_HN brings both 1 and 2.
    for (const auto& [type, number] : dic) {
        if (!FilterChoice::Selected(type).empty()) Parameter.push_back(number);
    }
}

void Filter::InitializeFilterParam() {
    for (FilterParam* param : params) param->InitializeFilterParam();
}

Battle::BadStateType Filter::BadStateOf(int32_t place) {
    using enum Battle::BadStateType;
    // The order is that of ButtonType::ABNORMAL, so place 2 is Confusion and place 3 is Curse. The
    // place isn't checked and must be from 0 to 9.
    static constexpr Battle::BadStateType badStatusTypeDic[] = {Poison,  Sleep,  Confusion,    Curse,    Pollution,
                                                                Burning, TuneUp, Debilitation, Mutation, Oblivion};
    return badStatusTypeDic[place];
}

// Leaders who can still evolve count with what they will be, unless only the present matters.
AbilityDatas Filter::GetAbilityDataList(const CardData& card) const {
    const bool isReleasedOnly = optionFlags.IsOptionReleasedAbilityKanaOnly;
    const auto flags = optionFlags.IsOptionLimitBonus ? GetAbilityFlags::Leader | GetAbilityFlags::LimitBonus
                                                      : GetAbilityFlags::Leader;
    AbilityDatas abilities =
        card.GetAbilities(flags, isReleasedOnly ? ReleaseAbilityFlags::FullRelease : ReleaseAbilityFlags::None);
    if (!isReleasedOnly) abilities.push_back(GetEvolvedLeaderAbility(card));
    // GetEvolvedLeaderAbility gives nullptr for a card without a further evolution, and
    // GetAbilityAffects dereferences each entry.
    std::erase(abilities, nullptr);
    return abilities;
}

std::shared_ptr<AbilityData> Filter::GetEvolvedLeaderAbility(const CardData& card) const {
    const Http::Card::CardBase& row = *card.master();
    if (row.is_only_evolved || row.evolve_base_id != row.base_id) return nullptr;
    const auto evolution = dataRepository.GetEvolveDataByBaseId(row.base_id);
    const auto evolved = evolution ? dataRepository.GetCardBase(evolution->master->after_id) : nullptr;
    return evolved ? dataRepository.GetAbilityData(evolved->leader_ability) : nullptr;
}

std::shared_ptr<CardData> Filter::GetMetamorphoseCardData(const CardData& card, const AbilityAffect& affect) const {
    auto row = dataRepository.GetCardBase(affect.targetCard);
    return row ? std::make_shared<CardData>(card.individual, std::move(row), &dataRepository) : nullptr;
}

bool Filter::CheckLuckBoost(const AbilityAffect& affect, const CardData& card) const {
    // Luck matters only when the player asks for what is released now. A boosted effect then needs
    // a rate of at least 1.
    if (!optionFlags.IsOptionReleasedAbilityKanaOnly || !affect.HasLuckBoost()) return true;
    return CharaLuck::GetLuckBoostRate(affect.luckBoost.get(), card.Luck(), card.Rarity()) >= 1;
}

AbilityAffects Filter::GetAbilityAffects(const CardData& card) const {
    AbilityAffects affects;
    std::shared_ptr<AbilityAffect> metamorphose;
    for (const auto& ability : GetAbilityDataList(card)) {
        for (const auto& affect : ability->AllAffect) {
            if (affect->disable && !optionFlags.IsOptionValidateInBattle) continue;
            // The first such effect wins. It is noted before the luck check, so the change is
            // followed even when that check drops the effect itself.
            if (!metamorphose && affect->type == AbilityType::Metamorphose) metamorphose = affect;
            if (CheckLuckBoost(*affect, card)) affects.push_back(affect);
        }
    }
    if (!metamorphose || !optionFlags.IsOptionValidateInBattle) return affects;
    const auto changed = GetMetamorphoseCardData(card, *metamorphose);
    if (!changed) return affects;
    for (const auto& ability : GetAbilityDataList(*changed)) {
        // Effects that are disabled outside battle need no test here, as this point is reached
        // only with IsOptionValidateInBattle. A further change of the changed card isn't followed,
        // so this can't go round in circles.
        for (const auto& affect : ability->abilityAffect()) {
            if (CheckLuckBoost(*affect, *changed)) affects.push_back(affect);
        }
    }
    return affects;
}

}  // namespace Ivra::Scenes::Common::CardFilter
