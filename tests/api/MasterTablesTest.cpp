#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "api/master/Tables.h"
#include "tools/content_check/Faults.h"

namespace {

namespace fs = std::filesystem;

// The rows of some tables, while all others are empty, and what must be said about them.
struct Fault {
    std::map<std::string, std::string> tables;
    std::string words;
};

void PrintTo(const Fault& fault, std::ostream* out) { *out << fault.words; }

class MasterTableFaults : public testing::TestWithParam<Fault> {};

TEST_P(MasterTableFaults, AreFound) {
    const fs::path folder = fs::path(testing::TempDir()) / ("tables" + std::to_string(getpid()));
    fs::create_directories(folder);
    for (const Ivra::Http::MasterTable& table : Ivra::Http::MasterTables()) {
        const auto rows = GetParam().tables.find(table.key);
        std::ofstream(folder / (std::string(table.key) + ".json"))
            << (rows == GetParam().tables.end() ? "[]" : rows->second);
    }
    const std::vector<std::string> faults = ContentCheck::FindFaults(folder);
    fs::remove_all(folder);
    EXPECT_THAT(faults, testing::Contains(testing::HasSubstr(GetParam().words)));
}

const std::string quest = R"([{"quest_id": 100000101, "map_id": 1000, "stage_id": 1000001, "quest_name": "q",
                               "difficulty": 1, "play_condition": {"solo": true}}])";

INSTANTIATE_TEST_SUITE_P(
    Each, MasterTableFaults,
    testing::Values(
        Fault{{{"themes", R"([{"theme_id": 1, "theme": "a"} {"theme_id": 2, "theme": "b"}])"}},
              "parse error at line 1"},
        Fault{{{"themes", R"([{"theme_id": 1, "theme": "a", "theme": "b"}])"}}, R"("theme" stands twice)"},
        Fault{{{"themes", R"([{"theme_id": 1, "theme": "a"}, {"theme_id": 1, "theme": "b"}])"}},
              "themes 1: this row is there twice"},
        Fault{{{"bg_sets", R"([{"bg_set_id": 1, "normal_battle_bgm": "a"}])"}},
              R"(bg_sets 1: BgSetBase has no field "normal_battle_bgm")"},
        Fault{{{"bg_sets", R"([{"bg_set_id": 1, "stage_name": "a"}])"}}, R"(bg_sets 1: "nomal_battle_bgm" is missing)"},
        Fault{{{"waves", R"([{"uniq_id": 7, "wave_enemies": [{"enemy_id": "5"}]}])"}},
              "waves 7, wave_enemies, enemy_id"},
        Fault{{{"quests", R"([{"quest_id": 7, "play_condition": {"solo": 1}}])"}}, "quests 7, play_condition, solo"},
        Fault{{{"enemies", R"([{"base_id": 7, "hp": 2147483648}])"}}, "2147483648 is no 32-bit integer"},
        Fault{{{"cards", R"([{"base_id": 7, "base_word": 65536}])"}}, "65536 is no 16-bit integer"},
        Fault{{{"waves", R"([{"uniq_id": 7, "quest_id": 1, "wave_no": 1, "wave_enemies": [{"enemy_id": 5}]}])"}},
              "waves 7: wave_enemies.enemy_id names enemies 5, which there is not"},
        Fault{
            {{"rewards", R"([{"pack_id": 7, "seq_no": 1, "item_type": 6, "item_id": 5, "num": 1}])"},
             {"items", R"([{"item_id": 5, "item_name": "i", "item_img": "i", "display_max": 9, "inventory_max": 9}])"}},
            "rewards 7 1: item_id names amulets 5"},
        Fault{{{"dungeon_words_patterns",
                R"([{"uniq_id": 7, "dungeon_words_id": 1, "words": ["**う*い**"], "turn": 1}])"}},
              "dungeon_words_patterns 7: \"**う*い**\" must have exactly four *"},
        Fault{{{"enemy_skills", R"([{"uniq_id": 7, "name": "s",
                                     "skill_detail": [{"type": 201100, "gimmick_specific_word": "*い**mう*,*い"}]}])"}},
              "enemy_skills 7: *い must have exactly four *"},
        Fault{{{"stages", R"([{"stage_id": 1000002, "map_id": 1000, "area_id": 1, "stage_name": "s",
                               "quest_list": [100000101]}])"},
               {"quests", quest}},
              "quest 100000101 has the number of another stage"},
        Fault{{{"missions", R"([{"mission_id": 1, "mission": "m", "quest_id": 100000101, "mission_type": 20,
                                 "theme_no": -1}])"},
               {"quests", quest}},
              "quests 100000101: must have three missions or none"},
        Fault{{{"waves", R"([{"uniq_id": 7, "quest_id": 1, "wave_no": 1, "wave_enemies": [{"enemy_id": 5}],
                              "boss_enemy_id": 6}])"}},
              "waves 7: the boss 6 is not among its enemies"},
        Fault{{{"enemy_action_pattern_conditions", R"([{"condition_id": 7, "condition_min_count": 1, "theme": 2}])"}},
              R"("word_count" must be written out)"}));

}  // namespace
