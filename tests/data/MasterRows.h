#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "api/battle/BattleEntry.h"
#include "api/card/Card.h"
#include "api/collectword/CollectWord.h"
#include "api/master/Card.h"
#include "api/master/Enemy.h"
#include "api/master/EnemySkill.h"
#include "api/master/Quest.h"
#include "api/master/Skill.h"
#include "api/quest/Quest.h"
#include "api/user/User.h"
#include "data/cards/AbilityData.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/SkillData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/net/time/Manager.h"
#include "tests/data/Sandbox.h"

// Small master data for one test: rows with what most tests want, and a store of its own to load them into.
namespace MasterRows {

namespace Http = Ivra::Http;
using Ivra::Scenes::Common::AbilityType;
using Ivra::Scenes::Common::SkillCategory;

// A fire card of rarity 5 with the letter か; the first form of its family unless another is named.
inline Http::Card::CardBase CardRow(int32_t baseId, int32_t evolveBaseId = 0) {
    Http::Card::CardBase row;
    row.base_id = baseId;
    row.card_no = baseId % 10000;
    row.evolve_base_id = evolveBaseId ? evolveBaseId : baseId;
    row.rarity = 5;
    row.max_lv = 70;
    row.max_luk = 99;
    row.element = row.species = 1;
    row.base_word = u'か';
    return row;
}

inline Http::Card::EvolveBase EvolutionRow(int32_t from, int32_t to, std::vector<int32_t> materials = {},
                                           std::vector<int32_t> luck = {}) {
    return {from, from, from, to, std::move(materials), std::move(luck)};
}

inline Http::Battle::AbilityBase AbilityRow(int32_t id, const std::vector<AbilityType>& types) {
    Http::Battle::AbilityBase row;
    row.uniq_id = id;
    for (const AbilityType type : types) row.ability_detail.emplace_back().type = static_cast<int32_t>(type);
    return row;
}
inline Http::Battle::AbilityBase AbilityRow(int32_t id, AbilityType type) { return AbilityRow(id, std::vector{type}); }

// The steps of rarity 5: from a luck level on, so many percent.
inline Http::Battle::AbilityOptionBase LuckBoostRow(int32_t id, std::vector<Http::Battle::AbilityOptionElement> steps) {
    Http::Battle::AbilityOptionBase row;
    row.boost_id = id;
    row.rarity5 = std::move(steps);
    return row;
}

inline Http::Battle::SkillBase SkillRow(int32_t id, SkillCategory category = SkillCategory::DamageNormal) {
    Http::Battle::SkillBase row;
    row.uniq_id = id;
    row.skill_detail.emplace_back().type = static_cast<int32_t>(category);
    return row;
}

inline std::shared_ptr<Http::Battle::LimitBonus> LimitBonus(int32_t id, int32_t abilityId, bool isGet) {
    return std::make_shared<Http::Battle::LimitBonus>(Http::Battle::LimitBonus{id, abilityId, isGet, 1, 1});
}

inline Http::Quest::QuestBase QuestRow(int32_t id) {
    Http::Quest::QuestBase row;
    row.quest_id = id;
    row.map_id = id / 100000;
    return row;
}

inline Http::Quest::StageBase StageRow(int32_t id) {
    Http::Quest::StageBase row;
    row.stage_id = id;
    row.map_id = id / 1000;
    return row;
}

inline Http::Quest::MissionBase MissionRow(int64_t id, int32_t questId, Ivra::MissionType type, int32_t param) {
    Http::Quest::MissionBase row;
    row.mission_id = id;
    row.quest_id = questId;
    row.mission_type = static_cast<int32_t>(type);
    row.param = param;
    return row;
}

inline Http::Battle::EnemyBase EnemyRow(int32_t id) {
    Http::Battle::EnemyBase row;
    row.base_id = id;
    return row;
}

inline Http::Battle::WaveBase WaveRow(int64_t id, int32_t questId, const std::vector<int32_t>& enemyIds) {
    Http::Battle::WaveBase row;
    row.uniq_id = id;
    row.quest_id = questId;
    for (const int32_t enemyId : enemyIds) row.wave_enemies.emplace_back().enemy_id = enemyId;
    return row;
}

class World : public Sandbox {
protected:
    ~World() override { Ivra::Util::Context::DeleteRepository(); }

    static Ivra::Util::IDataRepository& store() { return Ivra::Util::Context::data(); }

    std::vector<Http::Card::CardBase> cards;
    std::vector<Http::Card::EvolveBase> evolves;
    std::vector<Http::Battle::AbilityBase> abilities;
    std::vector<Http::Battle::AbilityOptionBase> luckBoosts;
    std::vector<Http::Battle::LimitBonusBase> limitBonuses;
    std::vector<Http::Battle::SkillBase> skills;
    std::vector<Http::Quest::QuestBase> quests;
    std::vector<Http::Quest::StageBase> stages;
    std::vector<Http::Quest::MissionBase> missions;
    std::vector<Http::Battle::EnemyBase> enemies;
    std::vector<Http::Battle::WaveBase> waves;

    void Load() {
        store().CreateCardBase(cards);
        store().UpdateEvolveBase(evolves);
        store().UpdateAbilityLuckBoostBase(luckBoosts);
        store().UpdateAbilityBase(abilities);
        store().UpdateLimitBonusBase(limitBonuses);
        store().UpdateSkillBase(skills);
        store().UpdateQuestBase(quests);
        store().UpdateStageBase(stages);
        store().UpdateMissionBase(missions);
        store().UpdateEnemyBase(enemies);
        store().UpdateWaveBase(waves);
        store().InitUserCardData();
    }

    // A card like a player's, and one that the player has.
    static std::shared_ptr<Http::Card::CardInfo> Owned(int32_t baseId) {
        auto card = std::make_shared<Http::Card::CardInfo>();
        card->base_id = baseId;
        card->card_id = 1000 + baseId;
        return card;
    }
    static std::shared_ptr<Http::Card::CardInfo> Own(std::shared_ptr<Http::Card::CardInfo> card) {
        store().UpdateUserCardData(card, true);
        return card;
    }
    static std::shared_ptr<Http::Card::CardInfo> Own(int32_t baseId) { return Own(Owned(baseId)); }
    static void OwnItem(int32_t itemId, int32_t num) {
        auto item = std::make_shared<Http::User::Item>();
        item->item_id = itemId;
        item->num = num;
        store().user = std::make_shared<Http::User::UserInfo>();
        store().user->items = {item};
    }

    // Another number each time: the log names each fault of the master data only once.
    static int32_t NewId() {
        static int32_t id = 900000;
        return ++id;
    }
    // Lines of the log that complain about the master data.
    int64_t Faults() const {
        return std::ranges::count_if(lines, [](const std::string& line) {
            return line.find("master data") != std::string::npos || line.find("missions") != std::string::npos;
        });
    }
};

}  // namespace MasterRows
