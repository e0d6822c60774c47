#include "data/store/MasterTables.h"

#include <algorithm>
#include <vector>

#include "api/master/Ability.h"
#include "api/master/Banner.h"
#include "api/master/Card.h"
#include "api/master/Enemy.h"
#include "api/master/EnemySkill.h"
#include "api/master/Event.h"
#include "api/master/Item.h"
#include "api/master/Quest.h"
#include "api/master/Season.h"
#include "api/master/Shop.h"
#include "api/master/Skill.h"
#include "api/master/Wave.h"
#include "api/master/Word.h"
#include "data/store/IDataRepository.h"
#include "framework/net/json/Records.h"

namespace Ivra::Util {
namespace {

// The rows in a text, of whichever type the load takes.
struct Rows {
    std::string_view json;

    template <class Row>
    operator std::vector<Row>() const {
        return ZLKIT::Common::Json::ReadRows<Row>(json);
    }
};

struct MasterLoad {
    std::string_view key;
    int32_t (*load)(IDataRepository& store, const Rows& rows);
};

using Store = IDataRepository&;

constexpr MasterLoad loads[] = {
    {"cards", [](Store store, const Rows& rows) { return store.CreateCardBase(rows); }},
    {"card_groups", [](Store store, const Rows& rows) { return store.CreateCardGroupBase(rows); }},
    {"stages", [](Store store, const Rows& rows) { return store.UpdateStageBase(rows); }},
    {"quests", [](Store store, const Rows& rows) { return store.UpdateQuestBase(rows); }},
    {"enemies", [](Store store, const Rows& rows) { return store.UpdateEnemyBase(rows); }},
    {"skills", [](Store store, const Rows& rows) { return store.UpdateSkillBase(rows); }},
    {"skill_effects", [](Store store, const Rows& rows) { return store.UpdateSkillEffectBase(rows); }},
    {"skill_effect_sets", [](Store store, const Rows& rows) { return store.UpdateSkillEffectSetBase(rows); }},
    {"skill_triggers", [](Store store, const Rows& rows) { return store.UpdateSkillTriggerBase(rows); }},
    {"enemy_skills", [](Store store, const Rows& rows) { return store.UpdateEnemySkillBase(rows); }},
    {"enemy_action_patterns", [](Store store, const Rows& rows) { return store.UpdateEnemyActionPatternBase(rows); }},
    {"enemy_action_pattern_conditions",
     [](Store store, const Rows& rows) { return store.UpdateEnemyActionPatternConditionBase(rows); }},
    {"dungeon_words_patterns", [](Store store, const Rows& rows) { return store.UpdateDungeonWordsBase(rows); }},
    {"waves", [](Store store, const Rows& rows) { return store.UpdateWaveBase(rows); }},
    {"words", [](Store store, const Rows& rows) { return store.UpdateWordBase(rows); }},
    {"evolves", [](Store store, const Rows& rows) { return store.UpdateEvolveBase(rows); }},
    {"ability_luck_boosts", [](Store store, const Rows& rows) { return store.UpdateAbilityLuckBoostBase(rows); }},
    {"abilities", [](Store store, const Rows& rows) { return store.UpdateAbilityBase(rows); }},
    {"enemy_abilities", [](Store store, const Rows& rows) { return store.UpdateEnemyAbilityBase(rows); }},
    {"missions", [](Store store, const Rows& rows) { return store.UpdateMissionBase(rows); }},
    {"items", [](Store store, const Rows& rows) { return store.UpdateItemBase(rows); }},
    {"equip_items", [](Store store, const Rows& rows) { return store.UpdateEquipItemBase(rows); }},
    {"rewards", [](Store store, const Rows& rows) { return store.UpdateQuestRewardBase(rows); }},
    {"themes", [](Store store, const Rows& rows) { return store.UpdateThemeBase(rows); }},
    {"card_lvup_exps", [](Store store, const Rows& rows) { return store.UpdateLvUpBase(rows); }},
    {"catalogs", [](Store store, const Rows& rows) { return store.CatalogRepository().UpdateCatalogBase(rows); }},
    {"webview_urls", [](Store store, const Rows& rows) { return store.UpdateWebViewURLBase(rows); }},
    {"banners", [](Store store, const Rows& rows) { return store.UpdateBannerBase(rows); }},
    {"stamp", [](Store store, const Rows& rows) { return store.StampRepository().UpdateStampBase(rows); }},
    {"events", [](Store store, const Rows& rows) { return store.UpdateEventBase(rows); }},
    {"skill_luck_boosts", [](Store store, const Rows& rows) { return store.UpdateSkillOptionBase(rows); }},
    {"ability_combo_boost", [](Store store, const Rows& rows) { return store.UpdateAbilityComboBoostBase(rows); }},
    {"collect_words", [](Store store, const Rows& rows) { return store.UpdateCollectWordData(rows); }},
    {"collect_word_missions", [](Store store, const Rows& rows) { return store.UpdateCollectWordMissionData(rows); }},
    {"adventures", [](Store store, const Rows& rows) { return store.UpdateAdventureBaseData(rows); }},
    {"adventure_boss_appears",
     [](Store store, const Rows& rows) {
         return store.AdventureBossRepository().UpdateAdventureBossRateBaseData(rows);
     }},
    {"bg_sets", [](Store store, const Rows& rows) { return store.UpdateBgSetBase(rows); }},
    {"maps", [](Store store, const Rows& rows) { return store.UpdateMapLocateData(rows); }},
    {"btl_tutorials", [](Store store, const Rows& rows) { return store.UpdateBtlTutorialBase(rows); }},
    {"amulets", [](Store store, const Rows& rows) { return store.UpdateAmuletBase(rows); }},
    {"homework_filters", [](Store store, const Rows& rows) { return store.UpdateHomeworkFilterBase(rows); }},
    {"LimitBonus", [](Store store, const Rows& rows) { return store.UpdateLimitBonusBase(rows); }},
    {"LimitBonusItemGroup", [](Store store, const Rows& rows) { return store.UpdateLimitBonusItemGroupBase(rows); }},
    {"recommend_deck", [](Store store, const Rows& rows) { return store.UpdateRecommendDeckBase(rows); }},
    {"battle_pass",
     [](Store store, const Rows& rows) { return store.BattlePassRepository().UpdateBattlePassBase(rows); }},
    {"competition",
     [](Store store, const Rows& rows) { return store.CompetitionRepository().UpdateCompetitionBase(rows); }},
    {"user_level_tier",
     [](Store store, const Rows& rows) { return store.UserLevelTierRepository().UpdateUserLevelTierBase(rows); }},
    {"quest_field", [](Store store, const Rows& rows) { return store.FieldDataRepository().UpdateFieldBase(rows); }},
};

}  // namespace

int32_t LoadMasterTable(IDataRepository& store, std::string_view key, std::string_view json) {
    const auto master = std::ranges::find(loads, key, &MasterLoad::key);
    return master == std::end(loads) ? 0 : master->load(store, {json});
}

}  // namespace Ivra::Util
