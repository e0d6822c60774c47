/*
 * Decides whether a card's abilities meet the player's choices of bad states, gimmicks and other
 * abilities. Each CheckFilter first returns true if its group has no choice, then collects the
 * card's effects once with GetAbilityAffects and tests the chosen numbers against them.
 * GetSpecifyAbilityAffects narrows the effects to certain ability types, and the other helpers
 * build on it. What a chosen number means depends on its param: a BadStateType or AbilityType from
 * the tables here, or a place in one of the ButtonType lists.
 */
#include "scenes/cards/conditions/FilterAbilities.h"

#include "data/cards/CardData.h"

namespace Ivra::Scenes::Common::CardFilter {

using Battle::BadStateType;
using enum FilterType;
using enum AbilityType;

namespace {

using Types = std::initializer_list<AbilityType>;

// Parameter holds plain int32_t, so the tables store the enumerators as numbers and the
// CheckFilter methods cast them back.
constexpr int32_t Number(BadStateType state) { return static_cast<int32_t>(state); }
constexpr int32_t Number(AbilityType type) { return static_cast<int32_t>(type); }

// RowParam keeps only a reference to its table, which therefore has to live as long as the params
// do; at namespace scope it does. The numbers are BadStateType itself, unlike the places that
// BadStateOf translates.
const RowParam::TypeDic badStateDic = {
    {POISON, Number(BadStateType::Poison)},       {SLEEP, Number(BadStateType::Sleep)},
    {CURSE, Number(BadStateType::Curse)},         {CONFUSION, Number(BadStateType::Confusion)},
    {POLLUSION, Number(BadStateType::Pollution)}, {BURNING, Number(BadStateType::Burning)},
    {TUNEUP, Number(BadStateType::TuneUp)},       {DEBILITATION, Number(BadStateType::Debilitation)},
    {MUTAION, Number(BadStateType::Mutation)},    {OBLIVION, Number(BadStateType::Oblivion)}};

// Each gimmick is paired with the one ability type that deals with it, so FilterGimmick only has
// to look for that type.
const RowParam::TypeDic gimmickAbilityTypeDic = {
    {SHIELD, Number(BlockShieldBreaker)}, {SPIKE, Number(BlockSpikeGuard)}, {CHANGE, Number(CellChangeGuard)},
    {ATK_DOWN, Number(CellAtkDownGuard)}, {WALL, Number(BlockWallBreaker)}, {ELECTRIC, Number(BlockElectricGuard)},
    {HEAL, Number(BlockHealBreaker)},     {COPY, Number(CellCopyGuard)},    {FREEZE, Number(BlockFreezeBreaker)},
    {LANDMINE, Number(CellLandmineGuard)}};

// Being listed makes an effect only a candidate. Which states it resists, if any, is asked of
// GetResistBadStatusRate, so a DeckParamUp without such a rate doesn't count.
constexpr Types resistBadStatusAbilityTypes = {DeckGuardAbnormal,
                                               DeckBadStatusRegistance,
                                               DeckBadstatusRegistanceDeckChara,
                                               DeckBadstatusRegistanceDeckChara2,
                                               DeckParamUp,
                                               DeckParamUp2,
                                               DeckParamUp3,
                                               DeckParamUp4,
                                               DeckParamUp5,
                                               DeckParamUp6,
                                               DeckParamUp7,
                                               DeckParamWaveUp1};

// Keeps the order of the effects. The types are only a view of the caller's braced list, which
// ends with the call, so they mustn't be stored.
AbilityAffects GetSpecifyAbilityAffects(const AbilityAffects& affects, Types types) {
    AbilityAffects specified;
    std::ranges::copy_if(affects, std::back_inserter(specified),
                         [types](const auto& affect) { return std::ranges::find(types, affect->type) != types.end(); });
    return specified;
}

bool HasAbility(const AbilityAffects& affects, Types types) {
    return !GetSpecifyAbilityAffects(affects, types).empty();
}

bool IsSpecies(int32_t place) { return place >= kFirstSpecies; }

// Both are counted from 1. An effect that names none of them is about everybody.
bool IsMatchType(const AbilityAffect& affect, int32_t place) {
    const auto isNamed = [](int32_t flag) { return flag > 0; };
    // Zeros count as naming nobody, so lists that are empty or hold only zeros both match every
    // place.
    if (std::ranges::none_of(affect.attrs, isNamed) && std::ranges::none_of(affect.races, isNamed)) return true;
    const std::vector<int32_t>& flags = IsSpecies(place) ? affect.races : affect.attrs;
    // Places 0 to 6 are elements and 7 to 13 peoples. FIRE, place 0, looks at attrs[1]; GOD, place
    // 7, gives 7 % 7 + 1 and looks at races[1]; MATERIAL, place 13, at races[7]. A list too short
    // for the number doesn't name it.
    const auto number = static_cast<size_t>(place % kFirstSpecies + 1);
    return number < flags.size() && flags[number] > 0;
}

// One of the effects is about one of the chosen elements and peoples.
bool CheckElementAndSpecies(const FilterParam& param, const AbilityAffects& affects, Types types) {
    // The effects are narrowed once, when the lambda is made, and not again for each place.
    // Without a choice Accepts holds even if no effect is left.
    return param.Accepts([specified = GetSpecifyAbilityAffects(affects, types)](int32_t place) {
        return std::ranges::any_of(specified, [place](const auto& affect) { return IsMatchType(*affect, place); });
    });
}

}  // namespace

BadStatusParam::BadStatusParam() : RowParam(badStateDic) {}

FilterBadStatus::FilterBadStatus(Util::IDataRepository& dataRepository) : Filter(dataRepository) {
    // The base class reaches the param through this pointer, both to load the choice and to answer
    // IsValid. A param missing from the list would stay empty and so let all cards pass.
    params = {&badStatusParam};
}

bool FilterBadStatus::CheckFilter(const CardData& card) const {
    // Accepts would hold without a choice anyway; returning here spares collecting the abilities.
    if (!IsValid()) return true;
    const AbilityAffects affects = GetSpecifyAbilityAffects(GetAbilityAffects(card), resistBadStatusAbilityTypes);
    const auto hasBadStatusAbility = [&affects](int32_t state) {
        return std::ranges::any_of(affects, [state](const auto& affect) {
            // One resisted state among the chosen ones is enough, and any rate above 0 will do.
            return affect->GetResistBadStatusRate(static_cast<BadStateType>(state)) > 0;
        });
    };
    return badStatusParam.Accepts(hasBadStatusAbility);
}

GimmickParam::GimmickParam() : RowParam(gimmickAbilityTypeDic) {}

FilterGimmick::FilterGimmick(Util::IDataRepository& dataRepository) : Filter(dataRepository) {
    params = {&gimmickParam};
}

bool FilterGimmick::CheckFilter(const CardData& card) const {
    if (!IsValid()) return true;
    const auto hasGimmickAbility = [affects = GetAbilityAffects(card)](int32_t type) {
        return HasAbility(affects, {static_cast<AbilityType>(type)});
    };
    // With SHIELD and SPIKE chosen, full matching wants both BlockShieldBreaker and
    // BlockSpikeGuard, though they may come from different effects. Otherwise either is enough.
    return optionFlags.IsOptionGimmickFullMatching ? gimmickParam.AcceptsAll(hasGimmickAbility)
                                                   : gimmickParam.Accepts(hasGimmickAbility);
}

FilterAbility::FilterAbility(Util::IDataRepository& dataRepository) : Filter(dataRepository) {
    // A new button needs its param here as well as a check in CheckFilter: without the first its
    // choice is never loaded, without the second it is ignored.
    params = {&killerTypeParam,     &guardTypeParam,
              &wordChangeParam,     &barrierPenetrationParam,
              &coreGimmickParam,    &comboPlusParam,
              &drawAtkUpTypeParam,  &drawDefUpTypeParam,
              &drawHealParam,       &drawAbnormalRecoveryTypeParam,
              &tableAtkUpTypeParam, &tableDefUpTypeParam};
}

bool FilterAbility::CheckFilter(const CardData& card) const {
    if (!IsValid()) return true;
    const AbilityAffects affects = GetAbilityAffects(card);
    // The buttons are joined by "and", the values within one button by "or". Different effects of
    // the card may satisfy different buttons.
    return IsSelectedKiller(affects) && IsSelectedGuard(affects) && IsSelectedWordChange(affects) &&
           IsSelectedBarrierPenetration(affects) && IsSelectedCoreGimmick(affects) && IsSelectedComboPlus(affects) &&
           IsSelectedDrawAtkUp(affects) && IsSelectedDrawDefUp(affects) && IsSelectedDrawHeal(affects) &&
           IsSelectedDrawAbnormalRecovery(affects) && IsSelectedTableAtkUp(affects) && IsSelectedTableDefUp(affects);
}

bool FilterAbility::IsSelectedKiller(const AbilityAffects& affects) const {
    return CheckElementAndSpecies(killerTypeParam, affects, {DeckKiller});
}

bool FilterAbility::IsSelectedGuard(const AbilityAffects& affects) const {
    return CheckElementAndSpecies(guardTypeParam, affects, {DeckDamageDecrease});
}

bool FilterAbility::IsSelectedWordChange(const AbilityAffects& affects) const {
    // Flag is false for a switch that is off, so the card then passes without a look at its
    // effects.
    return !wordChangeParam.Flag() || HasAbility(affects, {DeckAddWords, DeckAddWordsDeleteSuperSkill});
}

bool FilterAbility::IsSelectedBarrierPenetration(const AbilityAffects& affects) const {
    return !barrierPenetrationParam.Flag() || HasAbility(affects, {BarrierPenetration});
}

bool FilterAbility::IsSelectedCoreGimmick(const AbilityAffects& affects) const {
    // The order must be that of CORE_GIMMICK_TYPE, as the chosen place is the index: 0 is
    // CoreDamage, 1 is CoreHeal. GetTypeList yields only these two.
    static constexpr AbilityType coreGimmickTypeDic[] = {CoreDamage, CoreHeal};
    return coreGimmickParam.Accepts([&](int32_t place) { return HasAbility(affects, {coreGimmickTypeDic[place]}); });
}

bool FilterAbility::IsSelectedComboPlus(const AbilityAffects& affects) const {
    return !comboPlusParam.Flag() || HasAbility(affects, {DeckAddComboCount});
}

bool FilterAbility::IsSelectedDrawAtkUp(const AbilityAffects& affects) const {
    // Either type will do, but the same effect must also match a chosen element or people.
    return CheckElementAndSpecies(drawAtkUpTypeParam, affects, {HandAtkUp, HandAtkUpOneself});
}

bool FilterAbility::IsSelectedDrawDefUp(const AbilityAffects& affects) const {
    return CheckElementAndSpecies(drawDefUpTypeParam, affects, {HandEffectGuard});
}

bool FilterAbility::IsSelectedDrawHeal(const AbilityAffects& affects) const {
    return !drawHealParam.Flag() || HasAbility(affects, {HandHpRecovery, HandHpRecoveryFix});
}

bool FilterAbility::IsSelectedDrawAbnormalRecovery(const AbilityAffects& affects) const {
    const AbilityAffects recoveries = GetSpecifyAbilityAffects(affects, {HandBadStatusRecovery});
    return drawAbnormalRecoveryTypeParam.Accepts([&recoveries](int32_t place) {
        return std::ranges::any_of(
            recoveries, [state = BadStateOf(place)](const auto& affect) { return affect->HasEraceBadstatus(state); });
    });
}

bool FilterAbility::IsSelectedTableAtkUp(const AbilityAffects& affects) const {
    return CheckElementAndSpecies(tableAtkUpTypeParam, affects, {TableFinalAtkUp, TableFinalAtkUp2});
}

// A switch: against whatever.
bool FilterAbility::IsSelectedTableDefUp(const AbilityAffects& affects) const {
    // Unlike the attack button, this one offers no elements, so the effect's attrs and races
    // aren't looked at.
    return !tableDefUpTypeParam.Flag() || HasAbility(affects, {TableDamDec});
}

}  // namespace Ivra::Scenes::Common::CardFilter
