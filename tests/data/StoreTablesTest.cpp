#include <fstream>
#include <set>
#include <sstream>

#include <nlohmann/json.hpp>

#include "api/actroom/ActRoom.h"
#include "api/master/Banner.h"
#include "api/master/Tables.h"
#include "api/master/Wave.h"
#include "data/cards/AbilityData.h"
#include "data/cards/EnemyData.h"
#include "data/util/Encrypter.h"
#include "tests/data/StoreFixture.h"

using Engine::Decimal;
using Ivra::Util::Context;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class StoreTablesTest : public StoreTest {};

// The game's own tables: every one has its load, and nothing of it is lost.
TEST_F(StoreTablesTest, TheWholeWorldIsLoaded) {
    // Tables that gather several rows in one entry, and by what.
    const std::map<std::string, const char*> groups{{"LimitBonus", "limit_bonus_id"},
                                                    {"rewards", "pack_id"},
                                                    {"card_lvup_exps", "rarity"},
                                                    {"banners", "display_id"},
                                                    {"ability_combo_boost", "boost_id"}};
    for (const auto& table : Ivra::Http::MasterTables()) {
        std::ifstream file(std::string(SOURCE_DIR "/content/master/") + table.key + ".json");
        const std::string json(std::istreambuf_iterator<char>(file), {});
        std::set<std::string> entries;
        size_t count = 0;
        const auto group = groups.find(table.key);
        for (const auto& row : nlohmann::json::parse(json)) {
            entries.insert(group == groups.end() ? std::to_string(count) : row.at(group->second).dump());
            ++count;
        }
        ASSERT_GT(count, 0u) << table.key;
        EXPECT_EQ(Load(table.key, json), entries.size()) << table.key;
    }
    EXPECT_EQ(Load("unknown", "[]"), 0);
    EXPECT_THAT(lines, IsEmpty()) << "rows that name others which aren't there";
}

TEST_F(StoreTablesTest, ABrokenTableKeepsTheOldOne) {
    EXPECT_EQ(Load("enemies", R"([{"base_id": 4}, {"base_id": 5}])"), 2);
    EXPECT_THROW(Load("enemies", R"([{"base_id": 6}, {"base_)"), ZLKIT::Common::Json::Error);
    EXPECT_TRUE(store.GetEnemyData(4));
    EXPECT_EQ(Load("enemies", "[]"), 0);
    EXPECT_FALSE(store.GetEnemyData(4));
}

TEST_F(StoreTablesTest, ComboBoosts) {
    Load("ability_combo_boost", R"([{"boost_id": 9, "lv": 2, "rare1": 125}, {"boost_id": 7, "lv": 21, "rare1": 300},
        {"boost_id": 9, "lv": 1, "rare1": 150}, {"boost_id": 7, "lv": 1, "rare1": 90}])");
    EXPECT_EQ(store.GetAbilityComboBoostData(9, 1), Decimal::Scaled(15, 1));
    EXPECT_EQ(store.GetAbilityComboBoostData(9, 2), Decimal::Scaled(125, 2));
    EXPECT_EQ(store.GetAbilityComboBoostData(9, 3), 1);
    EXPECT_EQ(store.GetAbilityComboBoostData(7, 30), 3) << "more than 21 count as 21";
    EXPECT_EQ(store.GetAbilityComboBoostData(8, 1), 1);
}

TEST_F(StoreTablesTest, SharedModelsAndCopies) {
    Load("enemy_skills", R"([{"uniq_id": 3}])");
    store.GetEnemySkillData(3)->isSkill = false;
    EXPECT_TRUE(store.GetEnemySkillData(3)->isSkill);
    Load("abilities", R"([{"uniq_id": 3, "ability_detail": [{"type": 101000}]}])");
    EXPECT_NE(store.GetAbilityData(3), store.GetAbilityData(3));
    EXPECT_EQ(store.GetAbilityData(4)->AllAffect.size(), 1u);

    Load("skill_effects", R"([{"effect_id": 1, "effect_name": "fx_unq"}, {"effect_id": 2, "effect_name": "fx_drm"},
                              {"effect_id": 3, "effect_name": "fx_dcl_1"}])");
    EXPECT_TRUE(store.IsUniqueEffect(1));
    EXPECT_FALSE(store.IsDrmEffect(2));
    EXPECT_TRUE(store.IsDclEffect(3));
    EXPECT_FALSE(store.IsDclEffect(4));
}

TEST_F(StoreTablesTest, WordsLieUnderTheLengthOfTheirReading) {
    Load("words", R"([{"uniq_id": 30, "word": "かみ", "length": 5}, {"uniq_id": 20, "word": "つる", "length": 2},
                      {"uniq_id": 10, "word": "おりがみ", "length": 2}])");
    EXPECT_THAT(store.getWordDataIDs(2), ElementsAre(20, 30));
    EXPECT_THAT(store.getWordDataIDs(4), ElementsAre(10));
    EXPECT_THAT(store.getWordDataIDs(5), IsEmpty());
    Load("dungeon_words_patterns", R"([{"uniq_id": 12, "dungeon_words_id": 1}, {"uniq_id": 5, "dungeon_words_id": 1},
                                       {"uniq_id": 7, "dungeon_words_id": 2}])");
    const auto steps = store.GetDungeonWords(1);
    ASSERT_EQ(steps.size(), 2u);
    EXPECT_EQ(steps[0]->master->uniq_id, 5);
}

TEST_F(StoreTablesTest, BannersAndWebPages) {
    Load("banners", R"([{"banner_id": 5, "display_id": 7, "url": "b"}, {"banner_id": 5, "display_id": 2, "url": "a"},
                        {"banner_id": 6, "display_id": 13}, {"banner_id": 4, "display_id": 7}])");
    EXPECT_EQ(store.GetBannerBaseData(5)->url, "b");
    EXPECT_FALSE(store.GetBannerBaseData(6));
    EXPECT_EQ(store.GetBannerBase(7).size(), 2u);
    EXPECT_THAT(store.GetBannerBase(3), IsEmpty());
    Context::SetUserId("42");
    Load("webview_urls", R"([{"id_str": "help", "url": "h/{id}?u={id}"}])");
    EXPECT_EQ(store.GetWebViewURLBase("help"), "h/42?u=42");
    EXPECT_EQ(store.GetWebViewURLBase("none"), "");
}

TEST_F(StoreTablesTest, ARoomIsNewOnlyInTheFirstListThatShowsIt) {
    using Ivra::Http::ActRoom::ActRoom;
    const auto show = [&](std::vector<int64_t> ids) {
        std::vector<std::shared_ptr<ActRoom>> rooms;
        for (const int64_t id : ids) rooms.push_back(std::make_shared<ActRoom>(ActRoom{.room_id = id}));
        store.recordRoomID(rooms);
    };
    EXPECT_TRUE(store.isNewRoom(1));
    show({1, 2});
    EXPECT_TRUE(store.isNewRoom(2));
    show({2, 3});
    EXPECT_FALSE(store.isNewRoom(2));
    EXPECT_TRUE(store.isNewRoom(3));
    show({1, 2});
    EXPECT_TRUE(store.isNewRoom(1)) << "it came back";

    std::vector<int64_t> many(150);
    for (size_t i = 0; i < many.size(); ++i) many[i] = static_cast<int64_t>(i) + 10;
    show(many);
    show(many);  // finds the record full and empties it
    show(many);
    EXPECT_TRUE(store.isNewRoom(10));
    show({10});
    EXPECT_TRUE(store.isNewRoom(10));
    show({10});
    EXPECT_FALSE(store.isNewRoom(10));
}

TEST_F(StoreTablesTest, AnInterruptedBattleComesBack) {
    using Ivra::Util::BattleResumeData;
    using Ivra::Util::ResumeData;
    Context::encrypter = std::make_shared<Ivra::Util::Encrypter>("key");
    BattleResumeData::describeBattle = [](ResumeData& snapshot) {
        snapshot.wave = 2;
        snapshot.hp = 5'000'000'000;
        snapshot.cards.resize(1);
        snapshot.cards[0].kana = u'ぬ';
        snapshot.cards[0].isBadStatus[3] = true;
        snapshot.cards[0].buffStatus.emplace_back(Ivra::Scenes::Common::BuffCategory::Heal, -5, 3, 0, 0, 0);
        snapshot.enemies[1] = std::make_shared<Ivra::Util::EnemyResumeData>();
        snapshot.enemies[1]->wordInitialDicKey = {"か"};
    };
    store.resumeData().SaveData(8, {{7, 1}, {9, 2}});
    store.resumeData().CheckWordSkip();
    store.BattleLogRepository().AddCombo(1, 4);

    BattleResumeData later;
    later.RestorePrefs();
    EXPECT_TRUE(later.isResumeProcess);
    EXPECT_EQ(later.data.state, 8);
    EXPECT_EQ(later.data.hp, 5'000'000'000);
    EXPECT_TRUE(later.data.isCheckWordSkip);
    EXPECT_THAT(later.data.usedWordsCount, ElementsAre(1, 2));
    EXPECT_EQ(later.data.cards.at(0).kana, u'ぬ');
    EXPECT_TRUE(later.data.cards[0].isBadStatus[3]);
    EXPECT_EQ(later.data.cards[0].buffStatus.at(0).value, -5);
    ASSERT_EQ(later.data.enemies.size(), 4u);
    EXPECT_FALSE(later.data.enemies[0]);
    EXPECT_THAT(later.data.enemies[1]->wordInitialDicKey, ElementsAre("か"));
    EXPECT_THAT(store.BattleLogRepository().GetComboArray(), ElementsAre(4));

    // While the battle is being rebuilt, nothing is stored over it.
    later.SaveData(1, {});
    BattleResumeData again;
    again.RestorePrefs();
    EXPECT_EQ(again.data.wave, 2);
    BattleResumeData::describeBattle = {};
    Context::encrypter = nullptr;
}

}  // namespace
