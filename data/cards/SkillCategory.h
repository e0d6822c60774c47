/*
 * Sorts skill effects into families by the number range in which their category lies, and numbers
 * the pictures that stand for them. The tests in SkillCategoryExtension rest mostly on the values
 * of SkillCategory, so a new category falls into a family by its number. SkillData.cpp picks a
 * SkillIcon with these tests and does arithmetic on the values, which ties the order of the buff
 * categories to that of the buff icons.
 */
#pragma once

#include <cstdint>

#include "engine/reflect/Enum.h"

namespace Ivra::Scenes::Common {

// What an effect of a card's or an enemy's skill does; the values are those of the master rows. A name that shares its
// value with the one before it names the group that begins there.
NAMED_ENUM(SkillCategory, None = 100000,

           DamageNormal = 101000, DamageCategory = 101000, DamageFix = 101001, DamageRatioHp = 101002,
           DamageRatioRemainHp = 101003, DamageConvergence = 101010, DamageAllOutAttack = 101100,
           DamageAllOutSkillAttack = 101101, DamageFiveElements = 101200, DamageCombinationAddAttack = 101300,

           Heal = 102000, HealCategory = 102000, HealFix = 102001, HealRatioHp = 102002, Purification = 102100,

           BuffAtk = 103000, BuffCategory = 103000, BuffDef = 103001, BuffHeal = 103002, BuffCrtRate = 103003,
           BuffCrtDmg = 103004, BuffAttract = 103005,

           StateAbnormal = 103200, OtherCategory = 103200, BarrierAbnormal = 103300, AddAbility = 103400,
           ExpandField = 103500,

           BoostHpMin = 104000, ExDamageCategory = 104000, BoostHpMax = 104001, BoostHpKeepMax = 104002,
           BoostExeCuteNum = 104003, BoostSameTribe = 104004, BoostLuck = 104005,

           Impersonation = 109000, UniqueCategory = 109000, MultiSkill = 110000, MultiElementSkill = 110001,
           ShiftSkill = 110010, RandomSkill = 110011, CombinationAttack = 120000, CreateTokenSkill = 121000,
           FuryBurst = 130000,

           BlockSpike = 201000, EnemyGimmickCategory = 201000, BlockWall = 201001, BlockElectric = 201002,
           BlockAttack = 201010, BlockShield = 201020, BlockHeal = 201030, BlockFreeze = 201040, BlockMosaic = 201100,
           CellAtkDown = 202000, CellChange = 202010, CellCopy = 202020, CellLandmine = 202030, TimeBomb = 203000,
           ElementBomb = 203100, ElementBombNormalSkill = 203101,

           Resurrection = 204000, EnemyOtherCategory = 204000, BarrierTrigger = 205000, BarrierCombo = 206000,
           EoMaxHpCut = 207000, EoTransform = 208000, EoDirectDamage = 209000, EoDirectDamageFix = 209001,
           EoSelfBomb = 210000, BarrierCount = 211000, EoElementChange = 212000, BuffReset = 221000,
           StageEffect = 291000,

           ReferenceParam = 999999)

class SkillCategoryExtension {
public:
    // The boosts from 104000 on count as damage, too: BoostLuck, 104005, passes here but fails
    // both of the narrower damage tests below.
    static bool IsDamageCategory(SkillCategory c) { return IsIn(c, 101000, 102000) || IsIn(c, 104000, 109000); }
    static bool IsBaseDamageCategory(SkillCategory c) { return IsIn(c, 101000, 101100); }
    // Begins where the base range ends, so the two split 101000 to 101999 without overlap:
    // DamageConvergence, 101010, is base, DamageAllOutAttack, 101100, is not.
    static bool IsUniqueeDamageCategory(SkillCategory c) { return IsIn(c, 101100, 102000); }
    static bool IsHealCategory(SkillCategory c) { return IsIn(c, 102000, 103000); }
    // Ends right after BuffAttract, 103005. BuffIcon uses the distance from 103000 as an index
    // into six values and relies on this bound.
    static bool IsBuffCategory(SkillCategory c) { return IsIn(c, 103000, 103006); }
    static bool IsGimmickCategory(SkillCategory c) { return IsIn(c, 201000, 204000); }
    static bool IsUniqueSkillCategory(SkillCategory c) { return IsIn(c, 109000, 201000); }
    // What a piece of equipment can do.
    static bool IsEnableEquipSkillCategory(SkillCategory c) {
        // Healing is listed one by one because the plain Heal, 102000, stays out, which
        // IsHealCategory would let in.
        return IsBaseDamageCategory(c) || IsBuffCategory(c) || c == SkillCategory::HealFix ||
               c == SkillCategory::HealRatioHp || c == SkillCategory::Purification ||
               c == SkillCategory::StateAbnormal || c == SkillCategory::BarrierAbnormal ||
               c == SkillCategory::AddAbility;
    }

private:
    static bool IsIn(SkillCategory c, int32_t first, int32_t end) {
        // `end` is excluded, so neighbouring ranges can share a bound: 102000 is healing, not
        // damage.
        return static_cast<int32_t>(c) >= first && static_cast<int32_t>(c) < end;
    }
};

// The pictures of skills; the number is part of the file's name.
enum class SkillIcon : int32_t {
    NONE = 0,
    ATK_NORMAL = 1010,
    ATK_ALL,
    ATK_MULTI,
    ATK_MULTI_ALL,
    HEAL = 1020,
    // In the same order as the buff categories and as the debuffs from 1040 on: BuffCrtRate lies 3
    // past the first, which gives 1033 or 1043.
    BUFF_ATK = 1030,
    BUFF_DEF,
    BUFF_HEAL,
    BUFF_CRTRATE,
    BUFF_CRTDMG,
    BUFF_ATRACT,
    DEBUFF_ATK = 1040,
    DEBUFF_DEF,
    DEBUFF_HEAL,
    DEBUFF_CRTRATE,
    DEBUFF_CRTDMG,
    DEBUFF_ATRACT,
    IMPERSONATION = 1090,
    MULTI_SKILL = 1100,
    RANDOM_SKILL = 1101,
    FIELD = 1200,
    CREATE_TOKEN = 1300,
    BARRIER = 2200,
};

}  // namespace Ivra::Scenes::Common
