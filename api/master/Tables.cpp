#include "api/master/Tables.h"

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

namespace Ivra::Http {

const std::vector<MasterTable>& MasterTables() {
    static const std::vector<MasterTable> tables{
        {"cards", Card::CardBase::Fields},
        {"card_groups", CardGroup::CardGroupBase::Fields},
        {"stages", Quest::StageBase::Fields},
        {"quests", Quest::QuestBase::Fields},
        {"enemies", Battle::EnemyBase::Fields},
        {"skills", Battle::SkillBase::Fields},
        {"skill_effects", Battle::SkillEffectBase::Fields},
        {"skill_effect_sets", Battle::SkillEffectSetBase::Fields},
        {"skill_triggers", Battle::SkillTriggerBase::Fields},
        {"enemy_skills", Battle::EnemySkillBase::Fields},
        {"enemy_action_patterns", Battle::EnemyActionPatternBase::Fields},
        {"enemy_action_pattern_conditions", Battle::EnemyActionPatternConditionBase::Fields},
        {"dungeon_words_patterns", Battle::DungeonWordsBase::Fields},
        {"waves", Battle::WaveBase::Fields},
        {"words", Word::WordBase::Fields},
        {"evolves", Card::EvolveBase::Fields},
        {"ability_luck_boosts", Battle::AbilityOptionBase::Fields},
        {"abilities", Battle::AbilityBase::Fields},
        {"enemy_abilities", Battle::EnemyAbilityBase::Fields},
        {"missions", Quest::MissionBase::Fields},
        {"items", Item::ItemBase::Fields},
        {"equip_items", EquipItem::EquipItemBase::Fields},
        {"rewards", Quest::QuestRewardBase::Fields},
        {"themes", ThemeBase::Fields},
        {"card_lvup_exps", Card::CardLvExpBase::Fields},
        {"catalogs", Shop::CatalogBase::Fields},
        {"webview_urls", WebViewURLBase::Fields},
        {"banners", BannerBase::Fields},
        {"stamp", StampBase::Fields},
        {"events", Event::EventBase::Fields},
        {"skill_luck_boosts", Battle::SkillOptionBase::Fields},
        {"ability_combo_boost", Battle::AbilityComboBoostBase::Fields},
        {"collect_words", CollectWord::CollectWordBase::Fields},
        {"collect_word_missions", CollectWord::CollectWordMissionBase::Fields},
        {"adventures", Adventure::AdventureBase::Fields},
        {"adventure_boss_appears", Adventure::AdventureBossRateBase::Fields},
        {"bg_sets", Battle::BgSetBase::Fields},
        {"maps", Quest::Map::Fields},
        {"btl_tutorials", Battle::BtlTutorialBase::Fields},
        {"amulets", Amulet::AmuletBase::Fields},
        {"homework_filters", Homework::HomeworkFilterBase::Fields},
        {"LimitBonus", Battle::LimitBonusBase::Fields},
        {"LimitBonusItemGroup", LimitBonusItemGroup::LimitBonusItemGroupBase::Fields},
        {"recommend_deck", RecommendDeckBase::Fields},
        {"battle_pass", BattlePassEventBase::Fields},
        {"competition", CompetitionBase::Fields},
        {"user_level_tier", UserLevelTierBase::Fields},
        {"quest_field", Battle::QuestFieldBase::Fields},
    };
    return tables;
}

}  // namespace Ivra::Http
