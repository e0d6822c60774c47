#include "tests/battle/damage/AnyBattle.h"

#include <memory>
#include <random>
#include <string>
#include <vector>

#include "api/card/Card.h"
#include "api/master/Ability.h"
#include "api/master/Card.h"
#include "api/master/Enemy.h"
#include "api/master/EnemySkill.h"
#include "api/master/Item.h"
#include "api/master/Quest.h"
#include "api/master/Skill.h"
#include "api/master/Wave.h"
#include "data/cards/AbilityType.h"
#include "data/cards/SkillCategory.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Files.h"
#include "framework/net/json/Records.h"

namespace Ivra::Scenes::Battle {

namespace {

template <class Row>
std::vector<Row> ReadTable(const std::string& key) {
    return ZLKIT::Common::Json::ReadRows<Row>(*Engine::Files::ReadWhole(SOURCE_DIR "/content/master/" + key + ".json"));
}

// The game's own rows, out of which battles are dealt.
struct Box {
    std::vector<Http::Battle::SkillBase> skills = ReadTable<Http::Battle::SkillBase>("skills");
    std::vector<Http::Battle::SkillTriggerBase> triggers = ReadTable<Http::Battle::SkillTriggerBase>("skill_triggers");
    std::vector<Http::Battle::AbilityBase> abilities = ReadTable<Http::Battle::AbilityBase>("abilities");
    std::vector<Http::Battle::EnemySkillBase> enemySkills = ReadTable<Http::Battle::EnemySkillBase>("enemy_skills");
    std::vector<Http::Battle::EnemyAbilityBase> enemyAbilities =
        ReadTable<Http::Battle::EnemyAbilityBase>("enemy_abilities");
    std::vector<Http::Battle::EnemyActionPatternConditionBase> conditions =
        ReadTable<Http::Battle::EnemyActionPatternConditionBase>("enemy_action_pattern_conditions");
    std::vector<Http::Battle::DungeonWordsBase> letters =
        ReadTable<Http::Battle::DungeonWordsBase>("dungeon_words_patterns");
    std::vector<Http::EquipItem::EquipItemBase> equipment = ReadTable<Http::EquipItem::EquipItemBase>("equip_items");
    std::vector<Http::Card::CardBase> cards = ReadTable<Http::Card::CardBase>("cards");

    // What else skills and abilities can do.
    Box() {
        using Common::AbilityType;
        using Common::SkillCategory;
        constexpr int32_t kFree = 9900, kFire = 3005, kWater = 3012, kAny = 3001, kHealer = 223;
        skills.push_back(
            {.uniq_id = kFree,
             .skill_detail = {
                 {.type = static_cast<int32_t>(SkillCategory::MultiElementSkill), .targetSkill = kAny},
                 {.type = static_cast<int32_t>(SkillCategory::None), .targetAttrs = {0, 1}, .targetSkill = kFire},
                 {.type = static_cast<int32_t>(SkillCategory::None),
                  .targetAttrs = {0, 0, 1},
                  .targetSkill = kWater}}});
        skills.push_back({.uniq_id = kFree + 1,
                          .skill_detail = {{.type = static_cast<int32_t>(SkillCategory::AddAbility),
                                            .target = 6,
                                            .word3_val = kHealer,
                                            .word4_val = kHealer}}});
        int32_t id = kFree;
        for (const auto type : {AbilityType::MaterialNegateDefenses, AbilityType::BeastCriticalRush,
                                AbilityType::DeckBadstatusRegistanceDeckChara, AbilityType::MosaicCanceler}) {
            abilities.push_back({.uniq_id = id++,
                                 .ability_detail = {{.type = static_cast<int32_t>(type),
                                                     .target = 4,
                                                     .attrs = {0, 1, 1, 1},
                                                     .races = {0, 1, 1, 1, 1, 1, 1, 1},
                                                     .resist = {0, 50, 0, 0, 50},
                                                     .criticalRate = 20,
                                                     .criticalUp = 50}}});
        }
    }
};

const Box& TheBox() {
    static const Box box;
    return box;
}

class Dealer {
public:
    explicit Dealer(uint32_t seed) : dice_(seed) {}

    void Deal() {
        store_.UpdateSkillBase(box_.skills);
        store_.UpdateAbilityBase(box_.abilities);
        DealEnemyAbilities();
        DealDeck();
        DealEnemies();
    }

private:
    int32_t Draw(int32_t min, int32_t max) {
        return min + static_cast<int32_t>(dice_() % static_cast<uint32_t>(max - min + 1));
    }
    bool OneIn(int32_t count) { return Draw(1, count) == 1; }
    template <class Rows>
    const auto& Pick(const Rows& rows) {
        return rows[static_cast<size_t>(Draw(0, static_cast<int32_t>(rows.size()) - 1))];
    }

    // Of a kind that sets off often, as far as it is up to the row.
    int32_t PickTrigger() { return OneIn(2) ? 2 : Pick(box_.triggers).uniq_id; }
    int32_t PickAbility() { return Pick(box_.abilities).uniq_id; }

    void DealDeck() {
        constexpr char16_t letters[] = u"いうしかたとんきくさこはつみなまけせちり";
        constexpr int32_t firstId = 7000001;
        std::vector<Http::Card::CardBase> rows = box_.cards;
        std::vector<std::shared_ptr<Http::Card::CardInfo>> cards;
        for (int32_t i = 0; i < 12; ++i) {
            Http::Card::CardBase row = Pick(box_.cards);
            row.base_id = row.evolve_base_id = firstId + i;
            row.card_type = 1;
            row.element = Draw(1, 7);
            row.species = Draw(1, 7);
            row.base_word = letters[Draw(0, static_cast<int32_t>(std::size(letters)) - 2)];
            row.skill_trigger_id = PickTrigger();
            row.skill_id = OneIn(12) ? 0 : Pick(box_.skills).uniq_id;
            row.super_skill_id = OneIn(2) ? Pick(box_.skills).uniq_id : 0;
            row.super_skill_trigger_ids = {PickTrigger(), PickTrigger()};
            row.leader_ability = PickAbility();
            row.abilities = {PickAbility(), PickAbility(), PickAbility()};
            row.limit_bonus_ids = {1};
            auto card = std::make_shared<Http::Card::CardInfo>();
            card->base_id = card->current_base_id = row.base_id;
            card->card_id = row.base_id;
            card->lv = 1;
            card->luk = Draw(1, 99);
            card->hp = 2000;
            card->atk = Draw(50, 500);
            for (int32_t bonus = 0; bonus < 4; ++bonus) {
                card->limit_bonus.push_back(
                    std::make_shared<Http::Battle::LimitBonus>(Http::Battle::LimitBonus{1, PickAbility(), true, 1, 1}));
            }
            cards.push_back(std::move(card));
            rows.push_back(std::move(row));
        }
        store_.CreateCardBase(rows);
        store_.UpdateUserCardDataList(cards);
        auto deck = std::make_shared<Http::Card::Deck>();
        deck->deck_no = 1;
        deck->cards = cards;
        deck->equip_item_id = Pick(box_.equipment).equip_item_id;
        store_.UpdateDeckData(deck);
        store_.SetSelectedDeckNo(1);
    }

    // The game's own, and what else enemies can have.
    void DealEnemyAbilities() {
        using enum Common::AbilityType;
        abilities_ = box_.enemyAbilities;
        for (const auto type : {DeckSurviveHp1, DeckDamageDecrease, DeckKiller}) {
            Http::Battle::EnemyAbilityDetail detail;
            detail.type = static_cast<int32_t>(type);
            for (int32_t i = 0; i < 8; ++i) {
                detail.attrs.push_back(Draw(0, 1));
                detail.races.push_back(Draw(0, 1));
            }
            detail.killerValue = Draw(100, 200);
            detail.dGuardValue = Draw(0, 60);
            detail.barriRate = Draw(0, 100);
            detail.barriCount = Draw(1, 3);
            abilities_.push_back({.uniq_id = 900 + static_cast<int32_t>(type) % 100000, .ability_detail = {detail}});
        }
        store_.UpdateEnemyAbilityBase(abilities_);
    }

    int32_t DealPattern() {
        Http::Battle::EnemyActionPatternBase pattern;
        pattern.pattern_id = static_cast<int32_t>(patterns_.size()) + 1;
        for (int32_t i = Draw(1, 6); i > 0; --i) {
            Http::Battle::EnemyActionPatternDetail detail;
            detail.skill_id = OneIn(10) ? 0 : Pick(box_.enemySkills).uniq_id;
            constexpr int32_t phases[] = {-1, 1, 2};
            detail.first_action_type = phases[Draw(0, 2)];
            constexpr int32_t targets[] = {0, 0, 1001, 1102, 2003, 2105, 3000, 3100, 3004, 4000, 4001};
            detail.target_type = Pick(std::vector(std::begin(targets), std::end(targets)));
            detail.cool_count = Draw(0, 4);
            detail.use_priority = Draw(1, 4);
            detail.weight = Draw(0, 100);
            pattern.pattern_detail.push_back(detail);
        }
        patterns_.push_back(pattern);
        return pattern.pattern_id;
    }

    void DealEnemies() {
        std::vector<Http::Battle::EnemyBase> enemies;
        std::vector<Http::Battle::WaveBase> waves;
        for (int32_t wave = 1; wave <= 3; ++wave) {
            Http::Battle::WaveBase row{.uniq_id = kAnyQuest * 100LL + wave, .quest_id = kAnyQuest, .wave_no = wave};
            row.dungeon_words_id = Pick(box_.letters).dungeon_words_id;
            for (int32_t place = Draw(1, 4); place > 0; --place) {
                Http::Battle::EnemyBase enemy;
                enemy.base_id = static_cast<int32_t>(enemies.size()) + 1;
                enemy.card_id = Pick(box_.cards).base_id;
                enemy.hp = Draw(500, 12000);
                enemy.atk = Draw(20, 300);
                enemy.fix_def = OneIn(4) ? Draw(1, 300) : 0;
                enemy.turn = Draw(1, 3);
                enemy.action_condition = {{Pick(box_.conditions).condition_id, DealPattern(), ""},
                                          {0, DealPattern(), ""}};
                for (int32_t i = Draw(0, 4); i > 0; --i) {
                    enemy.ability_condition.push_back(
                        {OneIn(2) ? 0 : Pick(box_.conditions).condition_id, Pick(abilities_).uniq_id});
                }
                if (OneIn(4))
                    enemy.words_condition = {{Pick(box_.letters).dungeon_words_id, Pick(box_.conditions).condition_id}};
                row.wave_enemies.push_back({.enemy_id = enemy.base_id});
                enemies.push_back(std::move(enemy));
            }
            if (OneIn(2)) row.boss_enemy_id = row.wave_enemies.back().enemy_id;
            waves.push_back(std::move(row));
        }
        store_.UpdateEnemyActionPatternBase(std::move(patterns_));
        store_.UpdateEnemyBase(std::move(enemies));
        store_.UpdateQuestBase({{.quest_id = kAnyQuest, .map_id = 100, .stage_id = 100001, .bg_set_id = 1}});
        store_.UpdateWaveBase(std::move(waves));
    }

    const Box& box_ = TheBox();
    Util::IDataRepository& store_ = Util::Context::data();
    std::mt19937 dice_;
    std::vector<Http::Battle::EnemyAbilityBase> abilities_;
    std::vector<Http::Battle::EnemyActionPatternBase> patterns_;
};

}  // namespace

void DealBattle(uint32_t seed) { Dealer(seed).Deal(); }

}  // namespace Ivra::Scenes::Battle
