#pragma once

#include <cstdint>
#include <vector>

#include "engine/reflect/Enum.h"

namespace Ivra::Scenes::Common::CardFilter {

// The buttons of the card filter. A choice is stored under its button's name; the hundreds are the row of buttons.
NAMED_ENUM(FilterType, FIRE = 100, WATER, WOOD, LIGHT, DARK, MEI, HEAVEN, N_HN = 200, R, SR, SSR, UR, GOD = 300, DEVIL,
           HERO, DRAGON, BEAST, ASTRAL, MATERIAL, OTHER_WORD = 400, OTHER_GROUP, OTHER_NOT_POSSESSION, POISON = 1000,
           SLEEP, CURSE, CONFUSION, POLLUSION, BURNING, TUNEUP, DEBILITATION, MUTAION, OBLIVION, SHIELD = 2000, SPIKE,
           CHANGE, ATK_DOWN, WALL, ELECTRIC, HEAL, COPY, FREEZE, LANDMINE, SKILL_ATTACK = 3000, SKILL_HEAL, SKILL_BUFF,
           SKILL_ABNORMAL_BARRIER, SKILL_COMBINATION, SKILL_CONDITION_WORD_NUM = 4000, SKILL_CONDITION_INITIAL,
           SKILL_CONDITION_END, SKILL_CONDITION_THEME, SKILL_CONDITION_COMBO, ABILITY_WORD_CHANGE = 5000,
           ABILITY_KILLER, ABILITY_GUARD, ABILITY_BARRIER_PENETRATION, ABILITY_CORE_GIMMICK, ABILITY_COMBO_PLUS,
           DRAW_ATK_UP = 6000, DRAW_DEF_UP, DRAW_HEAL, DRAW_ABNORMAL_RECOVERY, TABLE_ATK_UP = 7000, TABLE_DEF_UP)

// What a button offers: itself, values to choose from, or letters.
enum class ButtonKind : int32_t { Switch, Chooser, Letters };
ButtonKind KindOf(FilterType type);
bool OffersElements(FilterType type);  // and peoples

// The values that the choosers offer, in their order.
namespace SubWindow::ButtonType {
enum class ATTACK : int32_t { SIMPLE, ALL, CONTINUE, ALL_CONTINUE, CONVERGENCE, NUM };
enum class HEAL : int32_t { HEAL, ATK_HEAL, NUM };
enum class BUFF : int32_t { ATK_UP, DAMAGE_DOWN, ADD_DAMAGE_UP, TARGET, NUM };
enum class ABNORMAL : int32_t {
    POISON,
    SLEEP,
    CONFUSION,
    CURSE,
    POLLUSION,
    BURNING,
    TUNEUP,
    DEBILITATION,
    MUTATION,
    OBLIVION,
    NUM,
};
enum class WORD_NUM : int32_t { LEESS_THREE, FOUR, FIVE, OVER_SIX, NUM };
enum class ELEMENT_AND_SPECIES : int32_t {
    FIRE,
    WATER,
    WOOD,
    LIGHT,
    DARK,
    MEI,
    HEAVEN,
    GOD,
    DEVIL,
    HERO,
    DRAGON,
    BEAST,
    ASTRAL,
    MATERIAL,
    NUM,
};
enum class CORE_GIMMICK_TYPE : int32_t { DAMAGE, HEAL, NUM };
}  // namespace SubWindow::ButtonType
// The peoples follow the elements.
constexpr auto kFirstSpecies = static_cast<int32_t>(SubWindow::ButtonType::ELEMENT_AND_SPECIES::GOD);

// What the player has chosen with a button, in one number: 0 or 1 for a switch, otherwise a bit for each value. What
// the game doesn't show yet may be chosen, from a time or a device that showed it, but it doesn't count.
class FilterChoice {
public:
    static int64_t Load(FilterType type);
    static void Store(FilterType type, int64_t choice);

    // The values that count, in ascending order. A switch has one, its number.
    static std::vector<int32_t> GetTypeList(FilterType type, int64_t choice);
    static std::vector<int32_t> Selected(FilterType type) { return GetTypeList(type, Load(type)); }
    static int64_t BitsOf(const std::vector<int32_t>& values);

    // How many values a chooser has.
    static int32_t GetFilterButtonTypeCount(FilterType type);
    static bool CheckDisplayFilterType(FilterType type);
    static bool CheckDisplayFilterType(FilterType type, int32_t value);
};

// How closely cards are looked at. The player chooses that apart from what he looks for.
struct OptionFlags {
    bool IsOptionGimmickFullMatching = false;      // all chosen gimmicks, in place of one of them
    bool IsOptionReleasedAbilityKanaOnly = false;  // only what the card can do now
    bool IsOptionLimitBonus = false;               // the abilities of its limit bonuses, too
    bool IsOptionSubElement = false;               // the elements of added letters, too
    bool IsOptionValidateInBattle = false;         // what only a battle brings about, too

    static OptionFlags Load();
};

}  // namespace Ivra::Scenes::Common::CardFilter
