#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "api/master/Skill.h"
#include "data/cards/AbilityType.h"
#include "data/cards/BadStateType.h"
#include "data/cards/CardElement.h"
#include "data/cards/SkillCategory.h"
#include "engine/reflect/Record.h"

namespace Ivra::Scenes::Battle {
struct AttackerBase;
}

namespace Ivra::Scenes::Common {

// One effect of a card's skill. `category` says what it does, and with it which of the numbers count.
struct SkillAffect {
    SkillAffect() = default;
    explicit SkillAffect(const Http::Battle::SkillDetail& row);

    SkillCategory category = SkillCategory::None;
    AffectTarget target{};
    std::vector<int32_t> target_element = std::vector<int32_t>(static_cast<size_t>(CardElement::Num));
    std::vector<int32_t> target_race = std::vector<int32_t>(static_cast<size_t>(CardRace::Num));
    std::string target_line;
    std::string target_text;  // letters, one of which the card must carry
    int32_t target_card{};
    int32_t target_rare{};
    int32_t target_skill{};
    std::vector<int32_t> target_group;
    int32_t element{};
    int32_t ex_type{};
    int32_t ex_rate{};
    int32_t word2_val{};
    int32_t word3_val{};  // see WordRate
    int32_t word4_val{};
    int32_t word5_val{};
    int32_t word6_val{};
    int32_t word7_val{};
    int32_t recovery_val{};
    int32_t inc_rec_target{};
    int32_t inc_rec_rate{};
    std::vector<int32_t> is_erace_badstatus = std::vector<int32_t>(static_cast<size_t>(Battle::BadStateType::TypeNum));
    int32_t activate_hp_ratio{};
    int32_t activate_theme_no{};
    int32_t activate_combo_cnt{};
    int32_t activate_word_cnt{};
    int32_t activate_ability_id{};
    int32_t buff_turn_num{};
    int32_t buff_atk_add_rate{};
    int32_t buff_decre_damage_rate{};
    int32_t buff_hp_recovery_rate{};
    int32_t buff_critical_rate{};  // this and the next have no column in the master data
    int32_t buff_critical_damage_rate{};
    int32_t buff_attract_rate{};
    int32_t add_bad_stat_type{};
    int32_t add_bad_stat_rate{};
    int32_t add_bad_stat_turn{};
    int32_t add_bad_stat_target{};
    int32_t add_bad_stat_effect_value{};
    std::vector<int32_t> add_bad_stat_ids;
    int32_t boost_hp_rate{};
    int32_t boost_hp_target{};
    int32_t boost_act_num_rate{};
    int32_t boost_act_num_rate_max{};
    int32_t boost_same_species_rate{};
    int32_t boost_luck_id{};  // the id of a SkillLuckBoostData
    int32_t inst_death_active_hp{};
    int32_t inst_death_active_rate{};
    int32_t hp_drain_rate{};
    int32_t count{};
    int32_t count_max{};  // how often the card may use `target_skill`; below 1: any number of times
    int32_t is_reselect{};
    int32_t skill_effect_id{};
    int32_t extra_effect_id{};
    int32_t gimmick_min{};
    std::string gimmick_specific_word;

    bool IsAllDamageSkill() const { return target == AffectTarget::EnemyAll && is_reselect == 0; }
    bool IsRushDamageSkill() const { return target == AffectTarget::EnemyAll && is_reselect != 0; }
    // The effect's strength for a word of so many letters.
    int32_t WordRate(int32_t wordLength) const;
    int32_t WordRate(const Battle::AttackerBase* ap) const;
    bool HasEraceBadstatus(Battle::BadStateType state) const;
    bool IsNullOrZeroEraceBadstatus() const { return is_erace_badstatus.empty(); }

    // The conditions under which the effect fires. All that are asked must hold.
    bool IsActivateWord(const Battle::AttackerBase& ap) const;
    // The party's hit points against `activate_hp_ratio` percent of its current maximum: at least so many, or at most
    // where the number is negative.
    bool IsActivateHpRatio(int64_t hp, int64_t currentMaxHp) const;
    bool IsActivateThemeNo(const Battle::AttackerBase& ap) const;
    bool IsActivateComboCnt(int32_t comboCount) const;
    bool IsActivateWordCnt(const Battle::AttackerBase& ap) const;
    bool IsActivateEnableAbility(const Battle::AttackerBase& ap) const;
    bool IsActivateUseCount(const Battle::AttackerBase& ap) const;

    RECORD(SkillAffect, category, target, target_element, target_race, target_line, target_text, target_card,
           target_rare, target_skill, target_group, element, ex_type, ex_rate, word2_val, word3_val, word4_val,
           word5_val, word6_val, word7_val, recovery_val, inc_rec_target, inc_rec_rate, is_erace_badstatus,
           activate_hp_ratio, activate_theme_no, activate_combo_cnt, activate_word_cnt, activate_ability_id,
           buff_turn_num, buff_atk_add_rate, buff_decre_damage_rate, buff_hp_recovery_rate, buff_critical_rate,
           buff_critical_damage_rate, buff_attract_rate, add_bad_stat_type, add_bad_stat_rate, add_bad_stat_turn,
           add_bad_stat_target, add_bad_stat_effect_value, add_bad_stat_ids, boost_hp_rate, boost_hp_target,
           boost_act_num_rate, boost_act_num_rate_max, boost_same_species_rate, boost_luck_id, inst_death_active_hp,
           inst_death_active_rate, hp_drain_rate, count, count_max, is_reselect, skill_effect_id, extra_effect_id,
           gimmick_min, gimmick_specific_word)
};

// What a card does when a word sets it off: one or more effects, of which the first is the main one. The data store's
// skills are shared; who wants to change one works on a copy, which copies the effects, too.
class SkillData {
public:
    SkillData() = default;  // a placeholder without effects
    explicit SkillData(const Http::Battle::SkillBase& master) { UpdateSkillData(master); }
    void UpdateSkillData(const Http::Battle::SkillBase& master);

    int32_t id{};
    std::string name;
    std::string nameEx;
    std::string text;
    std::vector<SkillAffect> skillAffect;  // never empty once it was built from a row

    const SkillAffect* mainAffect() const { return skillAffect.empty() ? nullptr : &skillAffect.front(); }
    void AddSkillAffects(std::span<const SkillAffect> addAffects);
    bool HasType(SkillCategory category) const { return GetAffect(category) != nullptr; }
    const SkillAffect* GetAffect(SkillCategory category) const;  // the first, or nullptr
    std::vector<const SkillAffect*> GetAffects(SkillCategory category) const;

    bool HasMainCategory(SkillCategory category) const { return mainAffect() && mainAffect()->category == category; }

    // The number of the skill's icon, in four digits.
    std::string IconName() const;

    // The elements in which a skill of five elements strikes; its own comes last.
    static std::array<int32_t, 5> GetSkillFiveElementAttackOrder(int32_t skillElement);
    // Under pollution or mutation a skill strikes with the element that its card has now. For copies only.
    static void ChangeSkillElementBadStatus(SkillData* sd, const Battle::AttackerBase& ap);

    RECORD(SkillData, id, name, nameEx, text, skillAffect)
};

// A visual effect by its file's name, and a visual effect with up to eight sounds.
struct SkillEffectData : Http::Battle::SkillEffectBase {
    explicit SkillEffectData(const Http::Battle::SkillEffectBase& master) : SkillEffectBase(master) {}
};
struct SkillEffectSetData : Http::Battle::SkillEffectSetBase {
    explicit SkillEffectSetData(const Http::Battle::SkillEffectSetBase& master) : SkillEffectSetBase(master) {}
};

}  // namespace Ivra::Scenes::Common
