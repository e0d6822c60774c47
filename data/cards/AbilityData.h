#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "api/master/Ability.h"
#include "data/cards/AbilityType.h"
#include "data/cards/BadStateType.h"
#include "data/cards/CardElement.h"
#include "data/cards/LuckBoostData.h"
#include "engine/reflect/Record.h"

namespace Ivra {
class Kana;
}
namespace Ivra::Http::Battle {
struct EnemyAbilityBase;
struct EnemyAbilityDetail;
}  // namespace Ivra::Http::Battle
namespace Ivra::Http::Card {
struct CardBase;
struct CardInfo;
}  // namespace Ivra::Http::Card
namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Common {

// One standing effect of an ability. `type` says what it does, and with it which of the numbers count; percentages
// change nothing at 100. Arrays are indexed by element, race or bad state; what lies beyond their end reads as 0.
struct AbilityAffect {
    AbilityAffect() = default;
    AbilityAffect(const Http::Battle::AbilityDetail& row, int32_t abilityId);
    // An enemy's effect knows no luck, no conditions and no groups.
    AbilityAffect(const Http::Battle::EnemyAbilityDetail& row, int32_t abilityId);

    int32_t id{};  // the ability's
    AbilityType type = AbilityType::None;
    AffectTarget target{};
    std::vector<int32_t> attrs = std::vector<int32_t>(static_cast<size_t>(CardElement::Num));
    std::vector<int32_t> races = std::vector<int32_t>(static_cast<size_t>(CardRace::Num));
    std::string targetLine;
    std::string targetTxt;                                                  // the letters that the effect is about
    std::shared_ptr<const AbilityLuckBoostData> luckBoost = NoLuckBoost();  // nullptr when the master lacks the table
    int32_t targetCard{};                                                   // a card's base id
    int32_t targetRare{};
    int32_t conditionElement{};
    int32_t conditionRace{};
    int32_t conditionNum{};
    std::string conditionSpecificWord;
    int32_t conditionCombo{};
    int32_t buffTurnNum{};
    int32_t atkUp{};
    int32_t hpUp{};
    int32_t criticalRate{};
    int32_t criticalUp{};
    int32_t dBoostHpRange{};
    int32_t dBoostValue{};
    int32_t killerValue{};
    int32_t dGuardRate{};
    int32_t dGuardRange{};
    int32_t dGuardCount{};
    int32_t dGuardValue{};
    int32_t recValue{};
    int32_t recValue2{};
    int32_t recAddValue{};
    int32_t recUpValue{};
    int32_t recUpCount{};
    int32_t gutsRate{};
    int32_t gutsCount{};
    int32_t barriRate{};
    int32_t barriCount{};
    int32_t gimmickResistValue{};
    int32_t enhanceSkillId{};
    int32_t enhanceSkillValue{};
    int32_t enhanceAbilityId{};
    int32_t enhanceAbilityValue{};
    int32_t eraseBadsRate{};
    std::vector<int32_t> eraseBadsStatus = std::vector<int32_t>(static_cast<size_t>(Battle::BadStateType::TypeNum));
    std::vector<int32_t> resistBadStatusRate = std::vector<int32_t>(static_cast<size_t>(Battle::BadStateType::TypeNum));
    int32_t counterRate{};
    int32_t counterType{};
    int32_t reflectRate{};
    int32_t reflectValue{};
    int32_t extensionRate{};
    int32_t extensionValue{};
    int32_t wordMin{};
    std::string wordInitialValue;
    int32_t wordThemeId{};
    std::string wordSpecificWord;
    int32_t wordBoostValue{};
    int32_t wordRecValue{};
    int32_t rewardUpRate{};
    int32_t rewardUpType{};
    int32_t invocationRate{};
    int32_t coreValue{};
    int32_t coreLimit{};
    std::string effectName;
    std::vector<Http::Battle::CardGroup> groups;
    bool disable{};  // waits for the trigger effect before it

    bool HasEraceBadstatus(Battle::BadStateType state) const { return GetEraseBadsStatus(state) != 0; }
    bool IsNullOrZeroEraceBadstatus() const { return eraseBadsStatus.empty(); }
    int32_t GetEraseBadsStatus(Battle::BadStateType badStatusType) const;
    bool HasResistBadstatusRate() const;
    bool IsNullOrZeroBadstatus() const { return resistBadStatusRate.empty(); }
    int32_t GetResistBadStatusRate(Battle::BadStateType badStatusType) const;
    bool IsAllResist() const;
    int32_t GetElementAttrValue(int32_t element) const;

    bool IsAtkUp() const { return AbilityTypeExtension::IsAtkUpType(type) && atkUp > 0; }
    bool IsHpUp() const { return AbilityTypeExtension::IsBaseHpUpType(type) && hpUp > 0; }
    bool IsCrtRateUp() const { return AbilityTypeExtension::IsCriticalRateUpType(type) && criticalRate > 0; }
    bool IsCrtDmgUp() const { return AbilityTypeExtension::IsCriticalDmgUpType(type) && criticalUp > 0; }
    // Resists a gimmick in its stronger form.
    bool IsSuperAntiGimmick() const;
    // Resists a gimmick and gives letters against it.
    bool IsAntiGimmickAddWord() const;

    bool HasLuckBoost() const { return luckBoost && luckBoost->id > 0; }
    // An effect that grows with luck sleeps until its table reaches 100.
    bool IsNoneOrEnableLuckBoost(int32_t luck, int32_t rarity) const;
    // The letters that the effect gives the card. With a luck table, each hundred releases one of them.
    std::vector<Kana> GetAddWord(const Http::Card::CardInfo* userCard, const Http::Card::CardBase& baseData,
                                 bool isReleasedOnly) const;

    RECORD(AbilityAffect, id, type, target, attrs, races, targetLine, targetTxt, targetCard, targetRare,
           conditionElement, conditionRace, conditionNum, conditionSpecificWord, conditionCombo, buffTurnNum, atkUp,
           hpUp, criticalRate, criticalUp, dBoostHpRange, dBoostValue, killerValue, dGuardRate, dGuardRange,
           dGuardCount, dGuardValue, recValue, recValue2, recAddValue, recUpValue, recUpCount, gutsRate, gutsCount,
           barriRate, barriCount, gimmickResistValue, enhanceSkillId, enhanceSkillValue, enhanceAbilityId,
           enhanceAbilityValue, eraseBadsRate, eraseBadsStatus, resistBadStatusRate, counterRate, counterType,
           reflectRate, reflectValue, extensionRate, extensionValue, wordMin, wordInitialValue, wordThemeId,
           wordSpecificWord, wordBoostValue, wordRecValue, rewardUpRate, rewardUpType, invocationRate, coreValue,
           coreLimit, effectName, groups, disable)

private:
    static const std::shared_ptr<const AbilityLuckBoostData>& NoLuckBoost();
};

using AbilityAffects = std::vector<std::shared_ptr<AbilityAffect>>;

// A standing ability of a card, an amulet, a piece of equipment, a field or an enemy: one or more effects in order. The
// data store makes a new one for every request, so what is set on it belongs to whoever asked.
class AbilityData {
public:
    // No ability: no texts, and one effect that does nothing.
    AbilityData();
    explicit AbilityData(const Http::Battle::AbilityBase& master, Util::IDataRepository* dataRepository = nullptr);
    explicit AbilityData(const Http::Battle::EnemyAbilityBase& master);

    int32_t id{};
    std::string name;
    std::string text;
    std::string luckText;
    bool isRelease{};          // the card's form can use it
    bool isGet{};              // the player has bought it
    AbilityAffects AllAffect;  // never empty

    // The effects that are switched on; one that does nothing when none is.
    AbilityAffects abilityAffect() const;
    std::shared_ptr<AbilityAffect> mainAffect() const;
    bool IsNullOrNoneTypeMainAffect() const { return mainAffect()->type == AbilityType::None; }

    // These look at the effects that are switched on.
    bool HasType(AbilityType type) const { return GetAffect(type) != nullptr; }
    std::shared_ptr<AbilityAffect> GetAffect(AbilityType type) const;  // the first, or nullptr
    AbilityAffects GetAffects(AbilityType type) const;
    bool HasLuckBoostAffect() const;
    bool HasActType(AbilityActType actType) const;
    // There is more to it than the trigger.
    bool HasTriggerEnableAffect(AbilityType triggerType) const;

    // Switches off everything behind the first trigger effect.
    void ResetDisable();

    // The number of the icon that stands for an effect. `includeOtherAffect` looks for an icon that stands for the
    // whole ability; `enableTrigger` tells that its trigger has fired.
    std::string IconName(size_t aaIndex, bool includeOtherAffect = false, bool enableTrigger = false) const;

    RECORD(AbilityData, id, name, text, luckText, isRelease, isGet, AllAffect)

private:
    int32_t GetAntiGimmickId(const AbilityAffect& affect, bool includeOtherAffect) const;
    int32_t GetSpecifiedTargetId(const AbilityAffect& affect, bool includeOtherAffect) const;
};

using AbilityDatas = std::vector<std::shared_ptr<AbilityData>>;

// When an effect of this type works.
AbilityActType GetAbilityActType(AbilityType type);

// What a combo ability is worth at each combo count.
class AbilityComboBoostData {
public:
    using Row = std::shared_ptr<const Http::Battle::AbilityComboBoostBase>;

    // The rows of one boost id. Of rows with the same level the first counts.
    explicit AbilityComboBoostData(const std::vector<Row>& rows);

    const std::map<int32_t, Row>& datas() const { return datas_; }

private:
    std::map<int32_t, Row> datas_;
};

}  // namespace Ivra::Scenes::Common
