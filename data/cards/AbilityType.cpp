#include "data/cards/AbilityType.h"

namespace Ivra::Scenes::Common {
namespace {

using enum AbilityType;

bool IsIn(AbilityType type, int32_t first, int32_t last) {
    return static_cast<int32_t>(type) >= first && static_cast<int32_t>(type) <= last;
}

// Raises both attack and hit points.
bool IsBothUp(AbilityType type) {
    return IsIn(type, 110000, 110002) || IsIn(type, 110101, 110104) || type == DeckParamWaveUp1;
}

}  // namespace

bool AbilityTypeExtension::IsAtkUpType(AbilityType type) { return IsBaseAtkUpType(type) || IsBattleAtkUpType(type); }

bool AbilityTypeExtension::IsBaseAtkUpType(AbilityType type) {
    return IsIn(type, 101000, 101002) || IsIn(type, 101101, 101103) || IsBothUp(type);
}

bool AbilityTypeExtension::IsBattleAtkUpType(AbilityType type) { return IsIn(type, 101003, 101005); }

bool AbilityTypeExtension::IsBaseHpUpType(AbilityType type) {
    return IsIn(type, 102000, 102002) || IsIn(type, 102101, 102103) || IsBothUp(type);
}

bool AbilityTypeExtension::IsParamUpType(AbilityType type) {
    return IsAtkUpType(type) || IsBaseHpUpType(type) || IsCriticalUpType(type);
}

bool AbilityTypeExtension::IsCriticalUpType(AbilityType type) {
    return IsCriticalRateUpType(type) || IsCriticalDmgUpType(type);
}

bool AbilityTypeExtension::IsCriticalRateUpType(AbilityType type) { return IsIn(type, 107000, 107001); }

bool AbilityTypeExtension::IsCriticalDmgUpType(AbilityType type) { return IsIn(type, 107100, 107101); }

bool AbilityTypeExtension::IsBadStatusRegist(AbilityType type) { return IsBothUp(type) || IsBadStatusRegistOnly(type); }

bool AbilityTypeExtension::IsBadStatusRegistOnly(AbilityType type) { return IsIn(type, 151000, 151002); }

bool AbilityTypeExtension::IsDeckGuardType(AbilityType type) {
    return (IsBothUp(type) && type != DeckParamWaveUp1) || type == DeckGuard;
}

bool AbilityTypeExtension::IsSpecifiedTargetType(AbilityType type) {
    switch (type) {
        case DeckFinalAtkUp:
        case DeckKiller:
        case HandAtkUp:
        case HandAtkUpOneself:
        case TableFinalAtkUp:
        case TableFinalAtkUp2:
        case DeckDamageDecrease:
        case DeckGuard:
        case TableDamDec:
        case HandEffectGuard:
            return true;
        default:
            return IsParamUpType(type);
    }
}

bool AbilityTypeExtension::IsAddWords(AbilityType type) {
    return type == DeckAddWords || type == DeckAddWordsDeleteSuperSkill || type == CellChangeGuard ||
           type == CellCopyGuard || type == CellLandmineGuard;
}

bool AbilityTypeExtension::IsAddWordType(AbilityType type) { return IsIn(type, 174000, 174999); }

bool AbilityTypeExtension::IsTriggerType(AbilityType type) {
    return type == DrawTriggerEnhanceSkill || type == DeckConditionTrigger;
}

bool AbilityTypeExtension::IsNoIcon(AbilityType type) {
    switch (type) {
        case None:
        case DeckAddGroup:
        case Metamorphose:
        case AstralOverHealAttack:
        case AstralAttachCorruption:
        case MaterialDamageInvalid:
        case MaterialNegateDefenses:
        case BeastAttackCountCharge:
        case BeastCriticalRush:
        case DevilComboCharge:
        case DevilDamageDrain:
        case DragonOverDrive:
        case DragonDamageConvergence:
        case DeckConditionTrigger:
            return true;
        default:
            return false;
    }
}

bool AbilityTypeExtension::IsCountDispIcon(AbilityType type) {
    return type == TableComboFever || type == FuryBoost || type == Inpure || type == DrawTriggerEnhanceSkill;
}

bool AbilityTypeExtension::IsAutoActiveAbility(AbilityType type) {
    return IsBaseAtkUpType(type) || IsBaseHpUpType(type) || IsCriticalUpType(type) || IsBadStatusRegistOnly(type);
}

bool AbilityTypeExtension::IsEquipCondtionAbility(AbilityType type) {
    return type == EquipConditionTrigger1 || type == EquipConditionTrigger2;
}

bool AbilityTypeExtension::IsAntiGimmickType(AbilityType type) { return IsIn(type, 190100, 190999); }

bool AbilityTypeExtension::IsAntiGimmickBreaker(AbilityType type) { return IsIn(type, 190401, 190499); }

bool AbilityTypeExtension::IsFieldAbility(AbilityType type) { return type == FieldParamUPCharacterCondition; }

}  // namespace Ivra::Scenes::Common
