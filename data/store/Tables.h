#pragma once

#include <type_traits>
#include <unordered_map>
#include <utility>

#include "data/store/IDataRepository.h"

namespace Ivra::Util {

// What the store holds of the master tables. Beside them stand the indexes that spare the queries a walk through a
// whole table; each is made together with its table.
struct IDataRepository::Tables {
    template <class T>
    using Index = std::unordered_map<int32_t, Records<T>>;

    // Cards
    Table<const Http::Card::CardBase> cardBaseDataList;
    std::unordered_map<int32_t, std::vector<int32_t>> CardBaseIndexByEvolveBaseId;  // base ids in the order of the rows
    float CardBase_MaxHp = 0;
    float CardBase_MaxATK = 0;
    std::map<int32_t, std::string> cardGroupList;
    Table<Scenes::Common::EvolveData> evolveDatas;
    std::unordered_map<int32_t, std::shared_ptr<Scenes::Common::EvolveData>> evolvesByBaseId;
    std::map<int32_t, Table<Scenes::Common::CardLvExp>> lvUpDatas;  // by rarity and level
    Table<Scenes::Common::LimitBonusData> limitBonusDatas;
    std::unordered_map<int32_t, std::vector<int32_t>> LimitBonusItemCardGroupBases;  // by the family that they serve
    std::unordered_map<int32_t, int32_t> LimitBonusItemTargetCount;                  // how many families an item serves

    // The player's cards. Of several cards of a form or family the indexes name the one with the lowest id.
    Table<Http::Card::CardInfo, int64_t> CardUserDataList;
    std::unordered_map<int32_t, int64_t> CardIndexByCardBaseId;
    std::unordered_map<int32_t, int64_t> CardIndexByEvolveBaseId;
    int32_t full_luck_card_num = 0;
    Table<Http::Card::EvolveNaviCard> evolveNaviCards;
    Table<Http::Card::Deck> decks;

    // Quests and maps
    Table<Scenes::Common::QuestData> questDatas;
    Index<Scenes::Common::QuestData> questDataPerEventId;
    std::map<int32_t, std::set<int32_t>> clearDifficulty;  // the cleared stages of each
    std::map<int32_t, Table<Scenes::Common::StageData>> stageDatas;
    std::unordered_map<int32_t, std::shared_ptr<const Http::Quest::StageBase>> stageBaseDict;
    std::map<int32_t, Table<Http::Quest::Area>> areaDatas;
    std::map<std::pair<int32_t, int32_t>, int32_t> areaLevelOld;  // by map and area
    Table<const Http::Quest::Map> mapLocateDatas;
    Table<Scenes::Common::WaveData, int64_t> waveDatas;
    Index<Scenes::Common::WaveData> wavesByQuest;
    Index<Scenes::Common::MissionData> missionDatas;
    Table<Scenes::Common::BgSetData> bgSetDatas;
    Table<const Http::Battle::BtlTutorialBase, int64_t> btlTutorialBaseDatas;
    Table<Scenes::Common::RecommendDeckData> recommendDeckDatas;
    std::unordered_map<int64_t, Records<Scenes::Common::QuestRewardData>> questRewardDatas;  // by pack

    // Battles
    Table<const Scenes::Common::SkillData> skills;
    Table<const Scenes::Common::SkillEffectData> skillEffects;
    Table<const Scenes::Common::SkillEffectSetData> skillEffectSets;
    Table<const Scenes::Common::SkillTriggerData> skillTriggers;
    Table<const Scenes::Common::SkillLuckBoostData> skillLuckBoosts;
    Table<const Http::Battle::AbilityBase> abilities;
    Table<const Http::Battle::EnemyAbilityBase> enemyAbilities;
    Table<const Scenes::Common::AbilityLuckBoostData> abilityLuckBoosts;
    Table<const Scenes::Common::AbilityComboBoostData> abilityComboBoosts;
    Table<Scenes::Common::EnemyData> enemies;
    Table<Scenes::Common::EnemySkillData> enemySkills;
    Table<Scenes::Common::EnemyActionPatternData> enemyActionPatterns;
    Table<Scenes::Common::EnemyActionPatternConditionData> enemyActionPatternConditions;
    Index<Scenes::Common::DungeonWordsData> dungeonWords;
    Table<Scenes::Common::WordData> words;
    std::unordered_map<int32_t, std::vector<int32_t>> wordsByLength;
    Table<Scenes::Common::ThemeData> themes;
    Table<const Http::Homework::HomeworkFilterBase> homeworkFilters;
    Table<Scenes::Common::ItemData> items;
    Table<Scenes::Common::EquipData> equipItems;
    Table<Scenes::Common::AmuletData> amulets;

    // Events
    Table<Scenes::Common::EventData> events;
    std::map<int32_t, Table<Http::Event::EventInfo>> trialDatasMapIdDict;
    Table<Http::Event::Display> displays;  // by the button below the picture
    Records<Scenes::Common::AdventureBaseData> adventures;
    Records<Scenes::Common::CollectWordEventData> collectWordEvents;
    Records<Scenes::Common::CollectWordData> collectWords;
    Records<Scenes::Common::CollectWordMissionData> collectWordMissions;

    // The rest
    std::unordered_map<int32_t, Records<const Http::BannerBase>> banners;  // by the place where they hang
    std::unordered_map<std::string, std::string> webViewUrls;
};

// Puts every row into a table under its number: the row itself, or the record that is made of it.
template <class Record, class Key, class Row, class Number>
int32_t Load(Table<Record, Key>& table, std::vector<Row> rows, Number Row::*number) {
    table.clear();
    for (const auto& row : Share(std::move(rows))) {
        std::shared_ptr<Record> record;
        if constexpr (std::is_same_v<Record, const Row>) {
            record = row;
        } else if constexpr (std::is_constructible_v<Record, std::shared_ptr<const Row>>) {
            record = std::make_shared<Record>(row);
        } else {
            record = std::make_shared<Record>(*row);
        }
        table.insert_or_assign(table.end(), (*row).*number, std::move(record));  // rows mostly come in order
    }
    return static_cast<int32_t>(table.size());
}

// All records of a table, in its order.
template <class Record, class Key>
Records<Record> ValuesOf(const Table<Record, Key>& table) {
    Records<Record> records;
    records.reserve(table.size());
    for (const auto& [key, record] : table) records.push_back(record);
    return records;
}

// The list of this number in an index, or an empty one.
template <class Lists, class Key>
const typename Lists::mapped_type& ListOf(const Lists& lists, const Key& key) {
    static const typename Lists::mapped_type none;
    const auto found = lists.find(key);
    return found == lists.end() ? none : found->second;
}

}  // namespace Ivra::Util
