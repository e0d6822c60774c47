// The questions that screens and battles ask the data store all the time, of a player with 5,000 cards in a world of
// 3,000 quests and tables of 20,000 rows; beside them, as the yardstick, the search through a table without an index.
// And how long the title screen takes to load the game's own tables.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <string>

#include "api/card/Card.h"
#include "api/master/Ability.h"
#include "api/master/Card.h"
#include "api/master/Enemy.h"
#include "api/master/Quest.h"
#include "api/master/Skill.h"
#include "api/master/Tables.h"
#include "api/master/Wave.h"
#include "data/cards/CardData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"
#include "engine/reflect/Json.h"

namespace {

using Ivra::Util::Context;
using Ivra::Util::IDataRepository;
namespace Http = Ivra::Http;

// Fills the shared store with made-up rows whose ids follow from their row numbers, then times
// single questions to it. Store does the filling at its first call, Query draws a scattered number
// for each iteration, and each QUERY line folds that number into a range of ids that the rows
// cover. The counts here therefore tie both sides together: rows and questions must use the same
// ones. The last two benchmarks time the loading of JSON tables instead, one into a store of its
// own and one into the shared store.
constexpr int32_t kCards = 5000, kRows = 20000, kQuests = 3000;

// `count` rows, each made of its number.
template <class Row, class Make>
std::vector<Row> Rows(int32_t count, const Make& make) {
    // The rows exist with their default values before `make` sees them, so it sets only the fields
    // that matter to a question.
    std::vector<Row> rows(count);
    for (int32_t i = 0; i < count; ++i) make(rows[i], i);
    return rows;
}

// Card i has skill i and the abilities i and i + 1. The highest of these is 5000, well within the
// 20,000 rows that Store makes for each, so the references find their rows. The three limit
// bonuses are the same for each card and are made in Store too.
std::vector<Http::Card::CardBase> Cards() {
    return Rows<Http::Card::CardBase>(kCards, [](auto& row, int32_t i) {
        row.base_id = row.evolve_base_id = 2000000 + i;
        row.name = "折り紙の勇者";
        row.skill_id = row.leader_ability = i;
        row.abilities = {i, i + 1};
        row.limit_bonus_ids = {1, 2, 3};
    });
}

IDataRepository& Store() {
    static bool isLoaded = false;
    IDataRepository& store = Context::data();
    // The library enters Query many times; later calls must not pay for building the tables again.
    if (isLoaded) return store;
    isLoaded = true;
    store.CreateCardBase(Cards());
    store.UpdateEvolveBase(Rows<Http::Card::EvolveBase>(kCards, [](auto& row, int32_t i) {
        // Card 2000007 evolves into 3000007. The two ranges don't overlap, so an id tells which
        // side of the evolution it stands for.
        row.evolve_id = i;
        row.before_id = 2000000 + i;
        row.after_id = 3000000 + i;
    }));
    store.UpdateQuestBase(Rows<Http::Quest::QuestBase>(kQuests, [](auto& row, int32_t i) { row.quest_id = i; }));
    store.UpdateEnemyBase(Rows<Http::Battle::EnemyBase>(kRows, [](auto& row, int32_t i) { row.base_id = i; }));
    store.UpdateSkillBase(Rows<Http::Battle::SkillBase>(kRows, [](auto& row, int32_t i) { row.uniq_id = i; }));
    store.UpdateAbilityBase(Rows<Http::Battle::AbilityBase>(kRows, [](auto& row, int32_t i) {
        row.uniq_id = i;
        row.ability_detail.resize(1);
    }));
    store.UpdateLimitBonusBase({{.limit_bonus_id = 1, .ability_id = 1, .level = 1},
                                {.limit_bonus_id = 2, .ability_id = 2, .level = 1},
                                {.limit_bonus_id = 3, .ability_id = 3, .level = 1}});
    store.UpdateMissionBase(Rows<Http::Quest::MissionBase>(kRows, [](auto& row, int32_t i) {
        row.mission_id = i;
        // Spreads 20,000 missions over 3,000 quests: quests 0 to 1999 get seven each, the others
        // six. Quest 5, for example, has the missions 5, 3005 and so on up to 18005. The waves
        // below are spread in the same way.
        row.quest_id = i % kQuests;
    }));
    store.UpdateWaveBase(Rows<Http::Battle::WaveBase>(kRows, [](auto& row, int32_t i) {
        row.uniq_id = i;
        row.quest_id = i % kQuests;
        // Three enemies in each wave, with an id that is also a row of the enemy table, as both
        // have kRows rows.
        row.wave_enemies.resize(3, {.enemy_id = i});
    }));
    store.UpdateDungeonWordsBase(Rows<Http::Battle::DungeonWordsBase>(kRows, [](auto& row, int32_t i) {
        row.uniq_id = i;
        // Ten rows share one id: rows 40 to 49 all belong to words 4. The ids thus end at 1999,
        // and the question below takes its remainder by kRows / 10.
        row.dungeon_words_id = i / 10;
    }));
    std::vector<std::shared_ptr<Http::Card::CardInfo>> owned;
    for (int32_t i = 0; i < kCards; ++i) {
        owned.push_back(std::make_shared<Http::Card::CardInfo>());
        // These ids are too large for 32 bits, so they need the 64-bit literal.
        owned.back()->card_id = 10'000'000'000 + i;
        // One owned card for each base card, so that a question by base id has a card to find.
        owned.back()->base_id = 2000000 + i;
    }
    store.UpdateUserCardDataList(owned);
    return store;
}

// Asks with numbers all over the table, so that no answer lies ready in the processor's cache.
template <class Ask>
void Query(benchmark::State& state, Ask ask) {
    const IDataRepository& store = Store();
    uint32_t number = 0;
    for (auto _ : state) {
        // The unsigned product wraps around at 32 bits, as it should in such a generator. The
        // shift drops the lowest bits, which repeat soonest, and leaves 24, so the number is never
        // negative and neither is a remainder of it. The first draw is 1013904223 >> 8 = 3960563,
        // which asks for card 2000563. Each run starts from 0 and so asks the same questions.
        number = number * 1664525 + 1013904223;
        benchmark::DoNotOptimize(ask(store, static_cast<int32_t>(number >> 8)));
    }
}

// The answer is pasted into the lambda as text, so it must call its parameters `store` and `i`.
// The store is const here: a question can use const methods only.
#define QUERY(name, answer) \
    BENCHMARK_CAPTURE(Query, name, [](const IDataRepository& store, int32_t i) { return answer; })

QUERY(GetCardBase, store.GetCardBase(2000000 + i % kCards));
QUERY(GetUserCardByBaseId, store.GetUserCardByBaseId(2000000 + i % kCards));
// Asks with the id after the evolution, hence the range from 3000000.
QUERY(GetEvolveDataByBaseId, store.GetEvolveDataByBaseId(3000000 + i % kCards));
QUERY(GetSkillData, store.GetSkillData(i % kRows));
QUERY(GetEnemyData, store.GetEnemyData(i % kRows));
QUERY(GetQuestData, store.GetQuestData(i % kQuests));
QUERY(GetWaveDataByQuestId, store.GetWaveDataByQuestId(i % kQuests));
QUERY(GetMissionDataByQuestId, store.GetMissionDataByQuestId(i % kQuests));
QUERY(GetDungeonWords, store.GetDungeonWords(i % (kRows / 10)));
QUERY(GetAbilityData, store.GetAbilityData(i % kRows));  // these two make their answer
QUERY(GetCardDataByEvolveId, store.GetCardDataByEvolveId(2000000 + i % kCards));

void BM_WavesOfAQuestWithoutAnIndex(benchmark::State& state) {
    std::map<int64_t, std::shared_ptr<Http::Battle::WaveBase>> waves;
    for (int32_t i = 0; i < kRows; ++i) {
        waves[i] = std::make_shared<Http::Battle::WaveBase>();
        waves[i]->quest_id = i % kQuests;
    }
    int32_t quest = 0;
    for (auto _ : state) {
        std::vector<std::shared_ptr<Http::Battle::WaveBase>> found;
        // 7 and 3000 have no common factor, so each quest gets its turn before one comes again:
        // after 2996 follows 3.
        quest = (quest + 7) % kQuests;
        // Looks at all 20,000 waves to find the six or seven of one quest.
        for (const auto& [id, wave] : waves) {
            if (wave->quest_id == quest) found.push_back(wave);
        }
        benchmark::DoNotOptimize(found);
    }
}
BENCHMARK(BM_WavesOfAQuestWithoutAnIndex);

void BM_LoadCards(benchmark::State& state) {
    const std::string json = Engine::ToJson(Cards());
    // A store of its own leaves the rows of the questions alone. It lives through all rounds, so
    // from the second round on the same ids are loaded again.
    IDataRepository store;
    for (auto _ : state) Ivra::Util::LoadMasterTable(store, "cards", json);
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * json.size()));
}
BENCHMARK(BM_LoadCards)->Unit(benchmark::kMillisecond);

void BM_LoadWorld(benchmark::State& state) {
    std::vector<std::string> tables;
    size_t size = 0;
    for (const auto& table : Http::MasterTables()) {
        std::ifstream file(std::string(SOURCE_DIR "/content/master/") + table.key + ".json");
        size += tables.emplace_back(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()).size();
    }
    // This is the store that the questions use, and Store won't fill it a second time. Keep this
    // benchmark registered after them, since they count on the made-up rows.
    IDataRepository& store = Context::data();
    for (auto _ : state) {
        for (size_t i = 0; i < tables.size(); ++i) {
            // The text is matched to its key by position, so `tables` must keep the order of
            // MasterTables().
            Ivra::Util::LoadMasterTable(store, Http::MasterTables()[i].key, tables[i]);
        }
    }
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * size));
}
BENCHMARK(BM_LoadWorld)->Unit(benchmark::kMillisecond);

}  // namespace
