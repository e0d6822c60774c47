/*
 * Turns ability rows of the master data into effects, and answers which of them work, which
 * letters they give and which icon stands for them. Each row is copied into an AbilityAffect, and
 * AbilityData keeps these in the order of the rows, with a blank effect when there are none. For
 * abilities built from AbilityBase, ResetDisable then switches off what lies behind the first
 * trigger. The queries of AbilityData pass over effects that are switched off, while the icon
 * methods look at the whole list, so an icon can show an effect that still waits for its trigger.
 */
#include "data/cards/AbilityData.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <set>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/Enemy.h"
#include "data/cards/CharaLuck.h"
#include "data/cards/RowCopy.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Utf.h"
#include "words/kana/Kana.h"

namespace Ivra::Scenes::Common {
namespace {

using Battle::BadStateType;

// A negative number cast to size_t becomes huge and so reads as 0 too, which lets callers pass an
// element or state unchecked.
int32_t At(const std::vector<int32_t>& list, size_t index) { return index < list.size() ? list[index] : 0; }

bool IsPositive(int32_t value) { return value > 0; }

bool IsParamUp(AbilityType type) {
    return AbilityTypeExtension::IsAtkUpType(type) || AbilityTypeExtension::IsBaseHpUpType(type);
}

// Icons of the same family of effects lie together.
int32_t FirstIconOf(AbilityType type) { return std::max(static_cast<int32_t>(type) / 100 * 10000, 0); }

// The family's first icon, or the one after it when any entry of attrs is positive: type 1234
// gives 120000 or 120001.
int32_t GetAddWordId(const AbilityAffect& affect) {
    return FirstIconOf(affect.type) + std::ranges::any_of(affect.attrs, IsPositive);
}

int32_t GetTriggerId(const AbilityAffect& affect, bool enableTrigger) {
    return FirstIconOf(affect.type) + enableTrigger;
}

// The offset is the index of the first resisted state, or 100 when all are resisted. In a family
// that starts at 120000, rates of {0, 0, 50, 0} give 120002 and {0, 50, 50, 50} give 120100.
int32_t GetBadStatusRegistanceId(const AbilityAffect& affect) {
    const int32_t first = FirstIconOf(affect.type);
    if (affect.IsNullOrZeroBadstatus()) return first;
    if (affect.IsAllResist()) return first + 100;
    const auto& rates = affect.resistBadStatusRate;
    const auto resisted = std::ranges::find_if(rates, IsPositive);
    return resisted == rates.end() ? first : first + static_cast<int32_t>(resisted - rates.begin());
}

// For whom an icon says that the ability works: by element and race.
struct Favoured {
    std::set<size_t> elements;
    std::set<size_t> races;

    void CheckElementAndRaces(const AbilityAffect& affect) {
        // Entry 0 of both arrays is passed over, so an effect with nothing but that entry favours
        // nobody.
        for (size_t i = 1; i < static_cast<size_t>(CardElement::Num); ++i) {
            if (At(affect.attrs, i) > 0) elements.insert(i);
            if (At(affect.races, i) > 0) races.insert(i);
        }
    }

    int32_t IconOffset() const {
        // Races count as one here however many there are, so this means two elements, or an
        // element together with a race. Element 3 alone gives 3, race 2 alone 31, element 3 with
        // race 2 gives 100, and two races without an element 200.
        if (elements.size() + std::min<size_t>(races.size(), 1) >= 2) return 100;
        if (races.size() >= 2) return 200;
        if (!elements.empty()) return static_cast<int32_t>(*elements.begin());
        return races.empty() ? 0 : 29 + static_cast<int32_t>(*races.begin());
    }
};

}  // namespace

AbilityAffect::AbilityAffect(const Http::Battle::AbilityDetail& row, int32_t abilityId) {
    // The pairs name a field in the row and then here, where the two differ. Being static, the
    // table is built once and serves every row.
    static const RowCopy copy(Http::Battle::AbilityDetail::Fields(), Fields(),
                              {{"card_groups", "groups"},
                               {"gummickResistValue", "gimmickResistValue"},
                               {"core_value", "coreValue"},
                               {"core_limit", "coreLimit"},
                               {"erase", "eraseBadsStatus"},
                               {"resist", "resistBadStatusRate"}});
    copy(&row, this);
    // Set after the copy, so that the ability's id stands whatever the copy has put there.
    id = abilityId;
}

AbilityAffect::AbilityAffect(const Http::Battle::EnemyAbilityDetail& row, int32_t abilityId) {
    static const RowCopy copy(Http::Battle::EnemyAbilityDetail::Fields(), Fields(),
                              {{"gummickResistValue", "gimmickResistValue"},
                               {"erase", "eraseBadsStatus"},
                               {"resist", "resistBadStatusRate"},
                               {"buffTurnNum", ""},
                               {"recValue2", ""},
                               {"invocationRate", ""}});
    copy(&row, this);
    id = abilityId;
}

// One constant table is shared by all effects without a luck boost, so luckBoost need not be null
// for them.
const std::shared_ptr<const AbilityLuckBoostData>& AbilityAffect::NoLuckBoost() {
    static const auto none = std::make_shared<const AbilityLuckBoostData>();
    return none;
}

int32_t AbilityAffect::GetEraseBadsStatus(BadStateType badStatusType) const {
    return At(eraseBadsStatus, static_cast<size_t>(badStatusType));
}

bool AbilityAffect::HasResistBadstatusRate() const { return std::ranges::any_of(resistBadStatusRate, IsPositive); }

int32_t AbilityAffect::GetResistBadStatusRate(BadStateType badStatusType) const {
    return At(resistBadStatusRate, static_cast<size_t>(badStatusType));
}

bool AbilityAffect::IsAllResist() const {
    // The first entry stands for no state.
    return !resistBadStatusRate.empty() &&
           std::all_of(resistBadStatusRate.begin() + 1, resistBadStatusRate.end(), IsPositive);
}

int32_t AbilityAffect::GetElementAttrValue(int32_t element) const { return At(attrs, static_cast<size_t>(element)); }

bool AbilityAffect::IsAntiGimmickAddWord() const {
    return (type == AbilityType::CellChangeGuard || type == AbilityType::CellLandmineGuard ||
            type == AbilityType::CellCopyGuard) &&
           !targetTxt.empty();
}

// What makes the stronger form depends on the type. A breaker needs a resist value of at least 3,
// two of the guards a positive dBoostValue, the cell guards letters of their own, and
// BlockElectricGuard a positive recValue2.
bool AbilityAffect::IsSuperAntiGimmick() const {
    if (!AbilityTypeExtension::IsAntiGimmickType(type)) return false;
    if (AbilityTypeExtension::IsAntiGimmickBreaker(type)) return gimmickResistValue > 2;
    if (type == AbilityType::BlockSpikeGuard || type == AbilityType::CellAtkDownGuard) return dBoostValue > 0;
    return IsAntiGimmickAddWord() || (type == AbilityType::BlockElectricGuard && recValue2 > 0);
}

bool AbilityAffect::IsNoneOrEnableLuckBoost(int32_t luck, int32_t rarity) const {
    // The table is read only after HasLuckBoost has ruled out a null pointer.
    return !HasLuckBoost() || CharaLuck::GetLuckBoostRate(luckBoost.get(), luck, rarity).ToInt32() > 0;
}

std::vector<Kana> AbilityAffect::GetAddWord(const Http::Card::CardInfo* userCard, const Http::Card::CardBase& baseData,
                                            bool isReleasedOnly) const {
    std::vector<Kana> kanas;
    if (!AbilityTypeExtension::IsAddWords(type) || disable) return kanas;
    // In UTF-16 each of these letters is one unit, so index i means the same letter in the text
    // and in attrs.
    const std::u16string letters = Engine::ToUtf16(targetTxt);
    size_t count = letters.size();
    if (isReleasedOnly && HasLuckBoost()) {
        // Without a player's card the luck counts as 0.
        const int32_t luck = userCard ? userCard->luk : 0;
        const int32_t released = CharaLuck::GetLuckBoostRate(luckBoost.get(), luck, baseData.rarity).ToInt32();
        // Letters are released from the front: with five letters and a rate of 2, the first two
        // remain. A rate beyond the length changes nothing.
        count = std::min(count, static_cast<size_t>(released));
    }
    for (size_t i = 0; i < count; ++i) {
        // Here attrs is read by letter and not by element. It must cover the whole text, not just
        // the released part; if it is shorter, every letter takes the card's element.
        const Kana kana(letters[i], attrs.size() >= letters.size() ? attrs[i] : baseData.element);
        if (!kana.Empty()) kanas.push_back(kana);
    }
    return kanas;
}

AbilityData::AbilityData() : AllAffect{std::make_shared<AbilityAffect>()} {}

AbilityData::AbilityData(const Http::Battle::AbilityBase& master, Util::IDataRepository* dataRepository)
    : id(master.uniq_id), name(master.name), text(master.text), luckText(master.luck_text) {
    for (const auto& row : master.ability_detail) {
        auto affect = std::make_shared<AbilityAffect>(row, id);
        if (const int32_t boostId = row.abiBoostbyLuck; boostId > 0) {
            // A missing table may leave a null pointer here, which HasLuckBoost treats as no
            // boost.
            affect->luckBoost =
                Expect(StoreOr(dataRepository).GetAbilityLuckBoostData(boostId), "ability_luck_boosts", boostId);
        }
        AllAffect.push_back(std::move(affect));
    }
    // Callers may rely on a first effect, so an ability without rows gets one of type None.
    if (AllAffect.empty()) AllAffect.push_back(std::make_shared<AbilityAffect>());
    // Needs the finished list, since whether an effect is switched off depends on those before it.
    ResetDisable();
}

AbilityData::AbilityData(const Http::Battle::EnemyAbilityBase& master)
    : id(master.uniq_id), name(master.name), text(master.text) {
    for (const auto& row : master.ability_detail) AllAffect.push_back(std::make_shared<AbilityAffect>(row, id));
    if (AllAffect.empty()) AllAffect.push_back(std::make_shared<AbilityAffect>());
}

AbilityAffects AbilityData::abilityAffect() const {
    AbilityAffects enabled;
    std::ranges::copy_if(AllAffect, std::back_inserter(enabled), [](const auto& affect) { return !affect->disable; });
    if (enabled.empty()) enabled.push_back(std::make_shared<AbilityAffect>());
    return enabled;
}

// Searches for the first effect whose disable is false. Unlike GetAffect it never returns null.
std::shared_ptr<AbilityAffect> AbilityData::mainAffect() const {
    const auto first = std::ranges::find(AllAffect, false, &AbilityAffect::disable);
    return first == AllAffect.end() ? std::make_shared<AbilityAffect>() : *first;
}

std::shared_ptr<AbilityAffect> AbilityData::GetAffect(AbilityType type) const {
    const auto affect = std::ranges::find_if(
        AllAffect, [&](const auto& candidate) { return !candidate->disable && candidate->type == type; });
    return affect == AllAffect.end() ? nullptr : *affect;
}

// For a type that isn't there the list is empty. Asking for None can return the blank effect that
// abilityAffect adds when everything is switched off.
AbilityAffects AbilityData::GetAffects(AbilityType type) const {
    AbilityAffects affects = abilityAffect();
    std::erase_if(affects, [&](const auto& affect) { return affect->type != type; });
    return affects;
}

bool AbilityData::HasLuckBoostAffect() const {
    return std::ranges::any_of(AllAffect,
                               [](const auto& affect) { return !affect->disable && affect->HasLuckBoost(); });
}

// With no effect switched on, the blank one is looked at, so the answer is true for
// AbilityActType::None.
bool AbilityData::HasActType(AbilityActType actType) const {
    return std::ranges::any_of(abilityAffect(),
                               [&](const auto& affect) { return GetAbilityActType(affect->type) == actType; });
}

bool AbilityData::HasTriggerEnableAffect(AbilityType triggerType) const {
    return std::ranges::any_of(abilityAffect(), [&](const auto& affect) {
        return affect->type != AbilityType::None && affect->type != triggerType;
    });
}

void AbilityData::ResetDisable() {
    bool isBehindTrigger = false;
    for (const auto& affect : AllAffect) {
        // The flag is written before the effect's own type is looked at, so the trigger itself
        // stays on. For an effect, a trigger and another effect this gives false, false, true.
        // Earlier values are overwritten.
        affect->disable = isBehindTrigger;
        isBehindTrigger = isBehindTrigger || AbilityTypeExtension::IsTriggerType(affect->type);
    }
}

std::string AbilityData::IconName(size_t aaIndex, bool includeOtherAffect, bool enableTrigger) const {
    if (aaIndex >= AllAffect.size()) return "";
    const AbilityAffect& affect = *AllAffect[aaIndex];
    const AbilityType type = affect.type;
    // The family's first icon stands for types that no branch below handles. The first matching
    // branch wins, so the order of the tests decides for a type that fits several.
    int32_t icon = FirstIconOf(type);
    if (AbilityTypeExtension::IsNoIcon(type)) {
        icon = 0;
    } else if (AbilityTypeExtension::IsAntiGimmickType(type)) {
        icon = GetAntiGimmickId(affect, includeOtherAffect);
    } else if (AbilityTypeExtension::IsAddWordType(type)) {
        icon = GetAddWordId(affect);
    } else if (type == AbilityType::DrawTriggerEnhanceSkill) {
        icon = GetTriggerId(affect, enableTrigger);
    } else if (AbilityTypeExtension::IsBadStatusRegistOnly(type)) {
        icon = GetBadStatusRegistanceId(affect);
    } else if (AbilityTypeExtension::IsSpecifiedTargetType(type)) {
        icon = GetSpecifiedTargetId(affect, includeOtherAffect);
    }
    char number[16];
    // Pads to eight digits, so 120001 becomes 00120001. Sixteen characters hold any 32-bit number
    // with its sign and the closing zero.
    std::snprintf(number, sizeof number, "%08d", icon);
    return number;
}

int32_t AbilityData::GetAntiGimmickId(const AbilityAffect& affect, bool includeOtherAffect) const {
    if (includeOtherAffect) {
        // Two gimmicks at once have an icon of their own.
        const auto isAntiGimmick = [](const auto& other) {
            return AbilityTypeExtension::IsAntiGimmickType(other->type);
        };
        const auto first = std::ranges::find_if(AllAffect, isAntiGimmick);
        // When there is no first one, this range is empty and the lambda, which reads *first,
        // doesn't run. Two effects of the same type don't count as two gimmicks.
        const auto second = std::find_if(first, AllAffect.end(), [&](const auto& other) {
            return isAntiGimmick(other) && other->type != (*first)->type;
        });
        if (second != AllAffect.end()) {
            const bool isSuper = (*first)->IsSuperAntiGimmick() && (*second)->IsSuperAntiGimmick();
            // Joins the last three digits of both types in list order: types 2011 and 2012 give
            // 80011012, or 90011012 when both are in the stronger form.
            return (isSuper ? 90000000 : 80000000) + static_cast<int32_t>((*first)->type) % 1000 * 1000 +
                   static_cast<int32_t>((*second)->type) % 1000;
        }
    }
    // A single gimmick has an icon per type and not per family: type 2011 gives 201100, and 201101
    // in its stronger form.
    return static_cast<int32_t>(affect.type) * 100 + affect.IsSuperAntiGimmick();
}

int32_t AbilityData::GetSpecifiedTargetId(const AbilityAffect& affect, bool includeOtherAffect) const {
    // Asks all effects of the ability, including those that are switched off and whatever
    // includeOtherAffect says.
    const auto some = [&](bool (AbilityAffect::*has)() const) {
        return std::ranges::any_of(AllAffect, [&](const auto& other) { return (*other.*has)(); });
    };
    AbilityType key = affect.type;
    if (IsParamUp(affect.type)) {
        const bool isAtkUp = some(&AbilityAffect::IsAtkUp);
        const bool isHpUp = some(&AbilityAffect::IsHpUp);
        if (isAtkUp || isHpUp) {
            // Attack and HP together take the DeckParamUp family, even when they come from two
            // effects. If neither value is positive, the effect's own type keeps deciding.
            key = !isHpUp ? AbilityType::DeckAtkUp : isAtkUp ? AbilityType::DeckParamUp : AbilityType::DeckHpUp;
        }
    } else if (AbilityTypeExtension::IsCriticalUpType(affect.type)) {
        // The critical rate goes before the damage, so an ability that raises both shows the
        // rate's icon.
        if (some(&AbilityAffect::IsCrtRateUp)) {
            key = AbilityType::DeckCriticalRateUp;
        } else if (some(&AbilityAffect::IsCrtDmgUp)) {
            key = AbilityType::DeckCriticalDamageUp;
        }
    }

    Favoured favoured;
    if (!includeOtherAffect) favoured.CheckElementAndRaces(affect);
    for (const auto& other : AllAffect) {
        // Attack and HP effects count as one kind, as they share an icon; other effects must have
        // exactly the same type.
        const bool belongs = IsParamUp(affect.type) ? IsParamUp(other->type) : other->type == affect.type;
        if (includeOtherAffect && belongs) favoured.CheckElementAndRaces(*other);
    }
    // The key picks the family and the favoured group the place in it: a family at 120000 and
    // element 3 alone give 120003.
    return FirstIconOf(key) + favoured.IconOffset();
}

AbilityActType GetAbilityActType(AbilityType type) {
    switch (type) {
        case AbilityType::None:
            return AbilityActType::None;
        case AbilityType::HandAtkUp:
        case AbilityType::HandAtkUpOneself:
        case AbilityType::DeckTurnAtkUpBuff:
        case AbilityType::DeckGuardAbnormal:
        case AbilityType::HandEffectGuard:
        case AbilityType::HandHpRecovery:
        case AbilityType::HandHpRecoveryFix:
        case AbilityType::HandBadStatusRecovery:
        case AbilityType::Inpure:
            return AbilityActType::Draw;
        case AbilityType::TableFinalAtkUp:
        case AbilityType::TableFinalAtkUp2:
        case AbilityType::TableDamDec:
            return AbilityActType::Activate;
        // Every type not named above counts as passive, so a new type that works on drawing or
        // activation has to be added to the lists.
        default:
            return AbilityActType::Passive;
    }
}

AbilityComboBoostData::AbilityComboBoostData(const std::vector<Row>& rows) {
    // An entry that exists is left alone by emplace, which is why the first row of a level counts;
    // assigning by index would let the last one win. The rows must not be null.
    for (const Row& row : rows) datas_.emplace(row->lv, row);
}

}  // namespace Ivra::Scenes::Common
