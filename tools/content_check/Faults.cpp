#include "tools/content_check/Faults.h"

#include <algorithm>
#include <fstream>
#include <limits>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "api/master/Tables.h"
#include "engine/base/Format.h"
#include "engine/reflect/Record.h"
#include "tools/content_check/Links.h"

using Engine::Format;
using Engine::RecordInfo;
using Engine::TypeInfo;
using Engine::TypeKind;
using nlohmann::json;

namespace ContentCheck {
namespace {

// The library would quietly take the last of two equal keys.
class KeyWatcher {
public:
    bool operator()(int, json::parse_event_t event, json& value) {
        if (event == json::parse_event_t::object_start) open_.emplace_back();
        if (event == json::parse_event_t::object_end) open_.pop_back();
        if (event == json::parse_event_t::key && !open_.back().insert(value.get<std::string>()).second)
            throw std::runtime_error(Format("the key {0} stands twice in one row", {value.dump()}));
        return true;
    }

private:
    std::vector<std::set<std::string>> open_;
};

std::string TextOf(const json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); }

// The values at a path like "wave_enemies.enemy_id", each with the record that it stands in. Lists are walked through.
template <class Visit>
void Walk(const json& record, std::string_view path, const Visit& visit) {
    const size_t dot = path.find('.');
    const auto found = record.find(path.substr(0, dot));
    if (found == record.end()) return;
    const auto go = [&](const json& value) {
        if (dot == path.npos)
            visit(value, record);
        else
            Walk(value, path.substr(dot + 1), visit);
    };
    if (found->is_array())
        for (const json& value : *found) go(value);
    else
        go(*found);
}

int64_t Number(const json& record, const char* key) { return record.value(key, int64_t{0}); }

bool HasFourFreePlaces(std::string_view letters) { return std::ranges::count(letters, '*') == 4; }

size_t LetterCount(std::string_view text) {
    return std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
}

class Checker {
public:
    std::vector<std::string> Run(const std::filesystem::path& folder) {
        pictures_ = folder.parent_path() / "pictures" / "chara";
        for (const Ivra::Http::MasterTable& table : Ivra::Http::MasterTables()) {
            Read(folder, table.key);
            for (const json& row : tables_[table.key]) CheckRecord(row, table.row(), RowName(table.key, row));
        }
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            if (!tables_.contains(entry.path().stem().string()))
                Report(entry.path().filename().string(), "no table has this name");
        for (const KeyRule& rule : keyRules) CheckKeys(rule);
        if (!faults_.empty()) return faults_;

        for (const Link& link : links) CheckLink(link);
        CheckFallbacks();
        CheckLetterRows();
        CheckQuests();
        CheckWaves();
        CheckCards();
        CheckConditions();
        CheckWords();
        return faults_;
    }

private:
    using Column = std::set<std::string>;

    void Report(const std::string& where, const std::string& what) { faults_.push_back(where + ": " + what); }

    void Read(const std::filesystem::path& folder, const std::string& table) {
        json& rows = tables_[table] = json::array();
        std::ifstream file(folder / (table + ".json"));
        if (!file) return Report(table, "there is no " + table + ".json");
        try {
            json read = json::parse(file, KeyWatcher());
            if (read.is_array())
                rows = std::move(read);
            else
                Report(table, "must be a list of rows");
        } catch (const std::exception& error) {
            Report(table, error.what());
        }
    }

    static const KeyRule& KeyOf(std::string_view table) {
        const auto rule = std::ranges::find(keyRules, table, &KeyRule::table);
        if (rule == keyRules.end()) throw std::logic_error("Links.h has no key rule for " + std::string(table));
        return *rule;
    }

    static std::string RowName(std::string_view table, const json& row) {
        std::string name(table);
        for (std::string_view column : KeyOf(table).columns)
            name += " " + (row.contains(column) ? TextOf(row.at(std::string(column))) : "?");
        return name;
    }

    void CheckRecord(const json& record, const RecordInfo& info, const std::string& where) {
        if (!record.is_object()) return Report(where, "must be a record of " + info.Name());
        for (const auto& [key, value] : record.items()) {
            const auto field = std::ranges::find(info.Fields(), key, &RecordInfo::Field::name);
            if (field == info.Fields().end())
                Report(where, Format("{0} has no field \"{1}\"", {info.Name(), key}));
            else
                CheckValue(value, *field->type, where + ", " + key);
        }
    }

    void CheckValue(const json& value, const TypeInfo& type, const std::string& where) {
        switch (type.kind) {
            case TypeKind::Bool:
                if (!value.is_boolean()) Report(where, value.dump() + " must be true or false");
                break;
            case TypeKind::Integer:
                if (!Fits(value, type))
                    Report(where, Format("{0} is no {1}-bit integer", {value.dump(), type.size * 8}));
                break;
            case TypeKind::Text:
                if (!value.is_string()) Report(where, value.dump() + " must be a text");
                break;
            case TypeKind::Record:
                CheckRecord(value, type.record(), where);
                break;
            case TypeKind::List:
                if (!value.is_array()) return Report(where, value.dump() + " must be a list");
                for (const json& item : value) CheckValue(item, *type.element, where);
                break;
            default:
                Report(where, "this check does not know the field's type");
                break;
        }
    }

    static bool Fits(const json& value, const TypeInfo& type) {
        if (!value.is_number_integer()) return false;
        if (value.is_number_unsigned() && value.get<uint64_t>() > std::numeric_limits<int64_t>::max()) return false;
        if (type.size == 8) return true;
        const int64_t limit = int64_t{1} << (type.size * 8 - (type.isSigned ? 1 : 0));
        const auto number = value.get<int64_t>();
        return number < limit && number >= (type.isSigned ? -limit : 0);
    }

    void CheckKeys(const KeyRule& rule) {
        std::set<std::string> names;
        for (const json& row : tables_[std::string(rule.table)]) {
            const std::string name = RowName(rule.table, row);
            if (!names.insert(name).second) Report(name, "this row is there twice");
            for (const auto& columns : {rule.columns, rule.needed})
                for (std::string_view column : columns)
                    if (!row.contains(column)) Report(name, Format("\"{0}\" is missing", {column}));
        }
    }

    const Column& ColumnOf(std::string_view target) {
        const auto [at, isNew] = columns_.try_emplace(std::string(target));
        if (!isNew) return at->second;
        const size_t dot = target.find('.');
        const std::string table(target.substr(0, dot));
        const std::string_view column = dot == target.npos ? KeyOf(table).columns.front() : target.substr(dot + 1);
        for (const json& row : tables_[table])
            Walk(row, column, [&](const json& value, const json&) { at->second.insert(TextOf(value)); });
        return at->second;
    }

    void CheckLink(const Link& link) {
        const Column& known = ColumnOf(link.target);
        for (const json& row : tables_[std::string(link.table)])
            Walk(row, link.path, [&](const json& value, const json& record) {
                if (!link.when.empty() && Number(record, std::string(link.when).c_str()) != link.is) return;
                const bool isNone = value.is_string() ? value == "" : value <= 0;
                if (!isNone && !known.contains(TextOf(value)))
                    Report(RowName(link.table, row),
                           Format("{0} names {1} {2}, which there is not", {link.path, link.target, TextOf(value)}));
            });
    }

    void CheckFallbacks() {
        if (!ColumnOf("enemy_action_pattern_conditions").contains("0"))
            Report("enemy_action_pattern_conditions 0", "must be there: it is the condition that always holds");
        if (!ColumnOf("enemy_skills").contains("9000010"))
            Report("enemy_skills 9000010", "must be there: it is the plain attack");
        // Of each element, from fire on: what mutated cards look like.
        for (int64_t id = 4021104; id <= 4021110; ++id)
            if (!ColumnOf("cards").contains(std::to_string(id)))
                Report(Format("cards {0}", {id}), "must be there: mutated cards turn into it");
    }

    // Hands hold four cards, so every row of letters leaves four places free.
    void CheckLetterRows() {
        constexpr int mosaic = 201100;
        for (const json& row : tables_["dungeon_words_patterns"])
            for (const json& letters : row["words"])
                if (!HasFourFreePlaces(letters.get<std::string>()))
                    Report(RowName("dungeon_words_patterns", row), letters.dump() + " must have exactly four *");
        for (const json& row : tables_["enemy_skills"])
            for (const json& detail : row["skill_detail"]) {
                if (Number(detail, "type") != mosaic) continue;
                std::istringstream list(detail.value("gimmick_specific_word", ""));
                for (std::string letters; std::getline(list, letters, ',');)
                    if (!HasFourFreePlaces(letters))
                        Report(RowName("enemy_skills", row), letters + " must have exactly four *");
            }
    }

    void CheckQuests() {
        std::set<int64_t> listed;
        for (const json& stage : tables_["stages"])
            for (const json& quest : stage.value("quest_list", json::array())) {
                const int64_t id = quest;
                listed.insert(id);
                if (id / 100000 != Number(stage, "map_id") || id / 100 % 1000 != Number(stage, "stage_id") % 1000)
                    Report(RowName("stages", stage), Format("quest {0} has the number of another stage", {id}));
            }
        std::map<int64_t, int> missions;
        for (const json& mission : tables_["missions"]) missions[Number(mission, "quest_id")]++;
        std::map<int64_t, int> waves;
        for (const json& wave : tables_["waves"]) waves[Number(wave, "quest_id")]++;
        for (const json& quest : tables_["quests"]) {
            constexpr int story = 7;
            const std::string name = RowName("quests", quest);
            const int64_t id = Number(quest, "quest_id");
            const bool isOfEvent = Number(quest, "event_id") > 0;     // which lists it
            const bool isOfChapter = Number(quest, "stage_id") == 0;  // content/server/story_maps.json lists it
            if (!listed.contains(id) && !isOfEvent && !isOfChapter) Report(name, "no stage lists this quest");
            if (missions.contains(id) && missions[id] != 3) Report(name, "must have three missions or none");
            if (!waves.contains(id) && Number(quest, "type") != story) Report(name, "has no waves");
        }
    }

    void CheckWaves() {
        for (const json& wave : tables_["waves"]) {
            const int64_t boss = Number(wave, "boss_enemy_id");
            const auto isBoss = [&](const json& enemy) { return Number(enemy, "enemy_id") == boss; };
            if (boss > 0 && std::ranges::none_of(wave["wave_enemies"], isBoss))
                Report(RowName("waves", wave), Format("the boss {0} is not among its enemies", {boss}));
            if (boss <= 0 && Number(wave, "boss_effect_flg") == 1)
                Report(RowName("waves", wave), "announces a boss but names none");
        }
    }

    // The gauges of a card at its last level still look at the two levels after it.
    void CheckCards() {
        std::set<std::pair<int64_t, int64_t>> levels;
        for (const json& row : tables_["card_lvup_exps"]) levels.emplace(Number(row, "rarity"), Number(row, "level"));
        for (const json& card : tables_["cards"]) {
            const std::string name = RowName("cards", card);
            const std::string id = TextOf(card["base_id"]);
            for (const std::string& picture : {id, "icon_s_" + id})
                if (exists(pictures_) && !exists(pictures_ / (picture + ".png")))
                    Report(name, "has no picture chara/" + picture + ".png");
            if (!levels.contains({Number(card, "rarity"), Number(card, "max_lv") + 2}))
                Report(name, "card_lvup_exps must reach two levels beyond max_lv");
            const size_t abilities = card.value("abilities", json::array()).size();
            for (const char* beside : {"ability_req_condtion", "ability_req_val"})
                if (card.value(beside, json::array()).size() != abilities)
                    Report(name, Format("{0} must be as long as abilities", {beside}));
        }
    }

    // Left out, they would count words of no letters and no theme, and the condition would never hold.
    void CheckConditions() {
        for (const json& row : tables_["enemy_action_pattern_conditions"])
            for (const char* key : {"word_count", "theme"})
                if (Number(row, "condition_min_count") > 0 && !row.contains(key))
                    Report(RowName("enemy_action_pattern_conditions", row),
                           Format("\"{0}\" must be written out, -1 for any", {key}));
    }

    void CheckWords() {
        for (const json& word : tables_["words"]) {
            const std::string name = RowName("words", word);
            if (LetterCount(word["word"].get<std::string>()) != size_t(Number(word, "length")))
                Report(name, "length is not the number of its letters");
            if (word.value("theme", json::array()).size() != word.value("theme_no", json::array()).size())
                Report(name, "theme must be as long as theme_no");
        }
    }

    std::filesystem::path pictures_;  // beside the tables; a test may have none
    std::map<std::string, json> tables_;
    std::map<std::string, Column> columns_;
    std::vector<std::string> faults_;
};

}  // namespace

std::vector<std::string> FindFaults(const std::filesystem::path& folder) { return Checker().Run(folder); }

}  // namespace ContentCheck
