#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "api/master/Enemy.h"
#include "api/master/EnemySkill.h"
#include "data/cards/AbilityData.h"
#include "data/cards/BuffList.h"
#include "data/cards/CardElement.h"
#include "data/cards/SkillCategory.h"
#include "engine/reflect/Record.h"

namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Common {

// One kind of enemy.
struct EnemyData {
    explicit EnemyData(std::shared_ptr<const Http::Battle::EnemyBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Battle::EnemyBase> master;
};

// One enemy of a wave, with what the battle changes about it. Every battle has its own (see BattleData).
class EnemyCharaData {
public:
    static constexpr size_t AbilityNum = 3;

    // Without a store, the application's is asked.
    explicit EnemyCharaData(const Http::Battle::WaveEnemy& waveEnemy, Util::IDataRepository* repository = nullptr);

    std::shared_ptr<EnemyData> param;  // nullptr when the master doesn't know the enemy
    // For each ability condition of the enemy the ability that is in force, or nullptr; at least AbilityNum places.
    AbilityDatas ability;
    int32_t exp = 0;
    int64_t rewardId = -1;
    bool isEscape = false;
    bool isBoss = false;
    BuffList buffList;

    // The first ability in force that has an effect of this type, or nullptr.
    std::shared_ptr<AbilityData> SeekAvailableAbility(AbilityType affectType) const;
};

// One effect of an enemy's skill. What ends in `_pl` is for the player, who fulfilled a word mission.
struct EnemySkillAffect {
    EnemySkillAffect() = default;
    explicit EnemySkillAffect(const Http::Battle::EnemySkillDetail& row);

    SkillCategory category = SkillCategory::None;
    AffectTarget target{};
    std::vector<int32_t> target_element = std::vector<int32_t>(static_cast<size_t>(CardElement::Num));
    std::vector<int32_t> target_race = std::vector<int32_t>(static_cast<size_t>(CardRace::Num));
    std::string target_line;
    std::string target_text;
    int32_t target_card{};
    int32_t target_rare{};
    int32_t element{};
    int32_t ex_type{};
    int32_t ex_rate{};
    int32_t val{};
    int32_t recovery_val{};
    int32_t inc_rec_target{};
    int32_t inc_rec_rate{};
    std::vector<int32_t> is_erase;
    int32_t activate_hp_ratio{};
    int32_t buff_turn_num{};
    int32_t buff_atk_add_rate{};
    int32_t buff_decre_damage_rate{};
    int32_t buff_hp_recovery_rate{};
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
    int32_t hp_drain_rate{};
    int32_t count{};
    int32_t count_max{};
    int32_t is_reselect{};
    std::string enemy_params;  // numbers separated by commas
    int32_t gimmick_min{};
    std::string gimmick_initial_value;
    int32_t gimmick_theme_id{};
    std::string gimmick_specific_word;
    int32_t gimmick_combo_value{};
    int32_t skill_effect_id{};
    int32_t extra_effect_id{};
    int32_t turn{};
    int32_t gimmick_element{};
    int32_t recoery_val_pl{};
    int32_t damage_val_pl{};
    int32_t buff_turn_num_pl{};
    int32_t buff_atk_add_rate_pl{};
    int32_t buff_decre_damage_rate_pl{};
    int32_t buff_hp_recovery_rate_pl{};

    RECORD(EnemySkillAffect, category, target, target_element, target_race, target_line, target_text, target_card,
           target_rare, element, ex_type, ex_rate, val, recovery_val, inc_rec_target, inc_rec_rate, is_erase,
           activate_hp_ratio, buff_turn_num, buff_atk_add_rate, buff_decre_damage_rate, buff_hp_recovery_rate,
           add_bad_stat_type, add_bad_stat_rate, add_bad_stat_turn, add_bad_stat_target, add_bad_stat_effect_value,
           add_bad_stat_ids, boost_hp_rate, boost_hp_target, boost_act_num_rate, boost_act_num_rate_max,
           boost_same_species_rate, hp_drain_rate, count, count_max, is_reselect, enemy_params, gimmick_min,
           gimmick_initial_value, gimmick_theme_id, gimmick_specific_word, gimmick_combo_value, skill_effect_id,
           extra_effect_id, turn, gimmick_element, recoery_val_pl, damage_val_pl, buff_turn_num_pl,
           buff_atk_add_rate_pl, buff_decre_damage_rate_pl, buff_hp_recovery_rate_pl)
};

// What an enemy does in its turn: one or more effects, of which the first is the main one.
class EnemySkillData {
public:
    explicit EnemySkillData(const Http::Battle::EnemySkillBase& master) { UpdateSkillData(master); }
    void UpdateSkillData(const Http::Battle::EnemySkillBase& master);

    int32_t id{};
    std::string name;
    std::string text;  // one line an effect
    std::string speak;
    std::string conditionalSentence;
    std::vector<EnemySkillAffect> skillAffect;  // never empty
    // A skill with a name. The enemy clears it on the record that it uses as its plain attack; the store sets it again
    // whenever it hands the skill out.
    bool isSkill = true;

    const EnemySkillAffect& mainAffect() const { return skillAffect.front(); }
    // The numbers in `enemy_params` of one of the first three effects. What is no number reads as 0.
    std::vector<int32_t> getParams(size_t index) const;
};

// What an enemy may do while a condition holds.
struct EnemyActionPatternData {
    explicit EnemyActionPatternData(std::shared_ptr<const Http::Battle::EnemyActionPatternBase> row)
        : master(std::move(row)) {}

    const std::shared_ptr<const Http::Battle::EnemyActionPatternBase> master;
};

// When an enemy changes its ways.
struct EnemyActionPatternConditionData {
    explicit EnemyActionPatternConditionData(std::shared_ptr<const Http::Battle::EnemyActionPatternConditionBase> row)
        : master(std::move(row)) {}

    const std::shared_ptr<const Http::Battle::EnemyActionPatternConditionBase> master;
};

// One step of a series of letter rows.
struct DungeonWordsData {
    explicit DungeonWordsData(std::shared_ptr<const Http::Battle::DungeonWordsBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Battle::DungeonWordsBase> master;
};

}  // namespace Ivra::Scenes::Common
