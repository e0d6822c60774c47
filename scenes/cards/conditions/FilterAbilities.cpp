#include "scenes/cards/conditions/FilterAbilities.h"

#include "data/cards/CardData.h"

namespace Ivra::Scenes::Common::CardFilter {

using Battle::BadStateType;
using enum FilterType;

namespace {

int32_t Number(BadStateType state) { return static_cast<int32_t>(state); }
int32_t Number(AbilityType type) { return static_cast<int32_t>(type); }

bool IsOneOf(AbilityType type, const std::vector<AbilityType>& types) {
    return std::ranges::find(types, type) != types.end();
}

}  // namespace

FilterBadStatus::FilterBadStatus(Util::IDataRepository& dataRepository)
    : Filter(dataRepository),
      badStatusParam({{POISON, Number(BadStateType::Poison)},
                      {SLEEP, Number(BadStateType::Sleep)},
                      {CURSE, Number(BadStateType::Curse)},
                      {CONFUSION, Number(BadStateType::Confusion)},
                      {POLLUSION, Number(BadStateType::Pollution)},
                      {BURNING, Number(BadStateType::Burning)},
                      {TUNEUP, Number(BadStateType::TuneUp)},
                      {DEBILITATION, Number(BadStateType::Debilitation)},
                      {MUTAION, Number(BadStateType::Mutation)},
                      {OBLIVION, Number(BadStateType::Oblivion)}}) {}

bool FilterBadStatus::CheckFilter(const CardData& card) const {
    using enum AbilityType;
    static const std::vector<AbilityType> resistBadStatusAbilityTypes = {DeckBadStatusRegistance,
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
    if (!badStatusParam.HasParameter()) return true;
    return std::ranges::any_of(GetAbilityAffects(card), [this](const auto& affect) {
        return IsOneOf(affect->type, resistBadStatusAbilityTypes) && badStatusParam.Accepts([&affect](int32_t state) {
            return affect->GetResistBadStatusRate(static_cast<BadStateType>(state)) > 0;
        });
    });
}

FilterGimmick::FilterGimmick(Util::IDataRepository& dataRepository)
    : Filter(dataRepository),
      gimmickParam({{SHIELD, Number(AbilityType::BlockShieldBreaker)},
                    {SPIKE, Number(AbilityType::BlockSpikeGuard)},
                    {CHANGE, Number(AbilityType::CellChangeGuard)},
                    {ATK_DOWN, Number(AbilityType::CellAtkDownGuard)},
                    {WALL, Number(AbilityType::BlockWallBreaker)},
                    {ELECTRIC, Number(AbilityType::BlockElectricGuard)},
                    {HEAL, Number(AbilityType::BlockHealBreaker)},
                    {COPY, Number(AbilityType::CellCopyGuard)},
                    {FREEZE, Number(AbilityType::BlockFreezeBreaker)},
                    {LANDMINE, Number(AbilityType::CellLandmineGuard)}}) {}

bool FilterGimmick::CheckFilter(const CardData& card) const {
    if (!gimmickParam.HasParameter()) return true;
    const AbilityAffects affects = GetAbilityAffects(card);
    const auto resists = [&affects](int32_t type) {
        return std::ranges::any_of(affects, [type](const auto& affect) { return Number(affect->type) == type; });
    };
    return optionFlags.IsOptionGimmickFullMatching ? gimmickParam.AcceptsAll(resists) : gimmickParam.Accepts(resists);
}

namespace {

// Elements are counted from 1, and so are peoples, which follow them.
bool IsMatchType(const AbilityAffect& affect, int32_t place) {
    constexpr auto kFirstSpecies = static_cast<int32_t>(SubWindow::ButtonType::ELEMENT_AND_SPECIES::GOD);
    const std::vector<int32_t>& flags = place < kFirstSpecies ? affect.attrs : affect.races;
    const auto number = static_cast<size_t>(place < kFirstSpecies ? place + 1 : place - kFirstSpecies + 1);
    return number < flags.size() && flags[number] > 0;
}

struct Kind {
    FilterType button;
    std::vector<AbilityType> types;
};

const std::vector<Kind>& Kinds() {
    using enum AbilityType;
    static const std::vector<Kind> kinds = {
        {ABILITY_KILLER, {DeckKiller}},
        {ABILITY_GUARD, {DeckDamageDecrease}},
        {ABILITY_WORD_CHANGE, {DeckAddWords, DeckAddWordsDeleteSuperSkill}},
        {ABILITY_BARRIER_PENETRATION, {BarrierPenetration}},
        {ABILITY_CORE_GIMMICK, {CoreDamage, CoreHeal}},  // in the order of the chooser's values
        {ABILITY_COMBO_PLUS, {DeckAddComboCount}},
        {DRAW_ATK_UP, {HandAtkUp, HandAtkUpOneself}},
        {DRAW_DEF_UP, {HandEffectGuard}},
        {DRAW_HEAL, {HandHpRecovery, HandHpRecoveryFix}},
        {DRAW_ABNORMAL_RECOVERY, {HandBadStatusRecovery}},
        {TABLE_ATK_UP, {TableFinalAtkUp, TableFinalAtkUp2}},
        {TABLE_DEF_UP, {TableDamDec}},
    };
    return kinds;
}

}  // namespace

FilterAbility::FilterAbility(Util::IDataRepository& dataRepository) : Filter(dataRepository) {
    for (const Kind& kind : Kinds()) params.emplace_back(kind.button);
}

void FilterAbility::InitializeFilterParam() {
    for (ButtonParam& param : params) param.InitializeFilterParam();
}

bool FilterAbility::CheckFilter(const CardData& card) const {
    if (std::ranges::none_of(params, &ButtonParam::IsAsked)) return true;
    const AbilityAffects affects = GetAbilityAffects(card);
    for (size_t i = 0; i < params.size(); ++i) {
        const ButtonParam& param = params[i];
        const std::vector<AbilityType>& types = Kinds()[i].types;
        const auto fits = [&](const auto& affect) {
            if (!IsOneOf(affect->type, types)) return false;
            return KindOf(param.type) == ButtonKind::Switch || param.Accepts([&](int32_t value) {
                if (param.type == ABILITY_CORE_GIMMICK) return affect->type == types[static_cast<size_t>(value)];
                if (param.type == DRAW_ABNORMAL_RECOVERY) return affect->HasEraceBadstatus(BadStateOf(value));
                return IsMatchType(*affect, value);
            });
        };
        if (param.IsAsked() && std::ranges::none_of(affects, fits)) return false;
    }
    return true;
}

}  // namespace Ivra::Scenes::Common::CardFilter
