/*
 * Builds the battle's view of enemies and their skills from master rows. An enemy looks up its
 * kind in the store and reserves places for its abilities, which start empty. A skill copies its
 * texts and turns each detail row into an effect, whose parameters are parsed only when asked for.
 */
#include "data/cards/EnemyData.h"

#include <algorithm>

#include "data/cards/RowCopy.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Parse.h"

namespace Ivra::Scenes::Common {

// `param` is declared before `ability`, so it is set when the places are counted: one condition
// gives 3 places, five give 5, and an unknown enemy has 3.
EnemyCharaData::EnemyCharaData(const Http::Battle::WaveEnemy& waveEnemy, Util::IDataRepository* repository)
    : param(Expect(StoreOr(repository).GetEnemyData(waveEnemy.enemy_id), "enemies", waveEnemy.enemy_id)),
      ability(param ? std::max(AbilityNum, param->master->ability_condition.size()) : AbilityNum),
      exp(waveEnemy.drop_exp),
      rewardId(waveEnemy.drop_reward_id),
      isEscape(waveEnemy.escape_enemy_flg != 0) {}

std::shared_ptr<AbilityData> EnemyCharaData::SeekAvailableAbility(AbilityType affectType) const {
    const auto found = std::ranges::find_if(
        ability, [&](const auto& candidate) { return candidate && candidate->HasType(affectType); });
    return found == ability.end() ? nullptr : *found;
}

EnemySkillAffect::EnemySkillAffect(const Http::Battle::EnemySkillDetail& row) {
    // Built once and used for every row. The pairs join row fields to members of another name by
    // text, so renaming such a member means changing it here too.
    static const RowCopy copy(Http::Battle::EnemySkillDetail::Fields(), Fields(),
                              {{"type", "category"},
                               {"targetAttrs", "target_element"},
                               {"targetRaces", "target_race"},
                               {"targetLine", "target_line"},
                               {"targetTxt", "target_text"},
                               {"targetCard", "target_card"},
                               {"targetRare", "target_rare"}});
    copy(&row, this);
}

void EnemySkillData::UpdateSkillData(const Http::Battle::EnemySkillBase& master) {
    id = master.uniq_id;
    name = master.name;
    text = master.text;
    speak = master.speak;
    conditionalSentence = master.condition;
    skillAffect.clear();
    for (const auto& row : master.skill_detail) skillAffect.emplace_back(row);
    // mainAffect takes the front without asking, so a skill without details gets one default
    // effect.
    if (skillAffect.empty()) skillAffect.emplace_back();
}

std::vector<int32_t> EnemySkillData::getParams(size_t index) const {
    std::vector<int32_t> params;
    if (index > 2 || index >= skillAffect.size()) return params;
    // What is no number keeps its place: "3,x,5" gives 3, 0 and 5.
    for (const std::string_view text : Engine::Split(skillAffect[index].enemy_params, ','))
        params.push_back(Engine::ParseNumber<int32_t>(text).value_or(0));
    return params;
}

}  // namespace Ivra::Scenes::Common
