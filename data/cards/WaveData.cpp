/*
 * Builds the enemies of a battle wave from its row, picks the boss among them and lists the asset
 * files that the wave uses. The constructor fills enemys and then lets CheckBoss search it.
 * GetUseAssetPathList walks the same enemies and follows their action patterns through the skills
 * to the effects.
 */
#include "data/cards/WaveData.h"

#include <algorithm>

#include "data/cards/EnemyData.h"
#include "data/cards/SkillData.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"

namespace Ivra::Scenes::Common {
namespace {

void AddMusic(std::vector<std::string>& paths, const std::string& name) {
    if (name.empty()) return;
    // The name "boss_01" gives "boss_01.acb" and "boss_01.awb".
    paths.push_back(name + ".acb");
    paths.push_back(name + ".awb");
}

// The visual effects of all that an enemy can do in a pattern.
void AddEffects(std::vector<std::string>& paths, int32_t patternId) {
    Util::IDataRepository& store = StoreOr(nullptr);
    const auto pattern = Expect(store.GetEnemyActionPattern(patternId), "enemy_action_patterns", patternId);
    if (!pattern) return;
    for (const auto& action : pattern->master->pattern_detail) {
        const auto skill = Expect(store.GetEnemySkillData(action.skill_id), "enemy_skills", action.skill_id);
        if (!skill) continue;
        for (const EnemySkillAffect& affect : skill->skillAffect) {
            if (affect.skill_effect_id <= 0) continue;
            const auto effect =
                Expect(store.GetSkillEffectData(affect.skill_effect_id), "skill_effects", affect.skill_effect_id);
            if (!effect) continue;
            std::string path = effect->effect_name + TemplateExtension;
            // Several skills can share an effect, so a path that is already in the list isn't
            // added again, and the order of first use is kept.
            if (std::ranges::find(paths, path) == paths.end()) paths.push_back(std::move(path));
        }
    }
}

}  // namespace

WaveData::WaveData(std::shared_ptr<const Http::Battle::WaveBase> row, Util::IDataRepository* repository)
    : master(std::move(row)) {
    for (const auto& enemy : master->wave_enemies) {
        enemys.push_back(std::make_shared<EnemyCharaData>(enemy, repository));
    }
    CheckBoss();
}

void WaveData::CheckBoss() {
    if (master->boss_enemy_id < 1) return;
    // The first enemy with the wanted base_id wins: with boss_enemy_id 7 and base ids 5, 7, 7 the
    // second one becomes the boss. Enemies without param are passed over, and boss stays nullptr
    // when none fits.
    const auto found = std::ranges::find_if(enemys, [&](const auto& enemy) {
        return enemy->param && enemy->param->master->base_id == master->boss_enemy_id;
    });
    if (found == enemys.end()) return;
    boss = *found;
    boss->isBoss = true;
}

std::vector<std::string> WaveData::GetUseAssetPathList() const {
    std::vector<std::string> paths;
    for (const auto& enemy : enemys) {
        if (!enemy->param) continue;
        const Http::Battle::EnemyBase& row = *enemy->param->master;
        paths.push_back(Util::ItemUtil::GetRig2DModelPath(row.card_id));
        for (const auto& condition : row.action_condition) AddEffects(paths, condition.pattern_id);
        for (const auto& music : row.condition_bgm) AddMusic(paths, music.file_name);
    }
    AddMusic(paths, master->bgm_file_name);
    return paths;
}

}  // namespace Ivra::Scenes::Common
