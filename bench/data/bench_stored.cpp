// Each turn of a battle is stored before the next one begins: how long the player waits for it.

#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

#include "data/util/Encrypter.h"
#include "engine/reflect/Json.h"

namespace {

// The size of a battle with four players and the full log of its turns.
struct Character {
    int32_t id = 1001, hp = 123456, maxHp = 654321;
    std::string name = "折り紙の勇者";
    std::vector<int32_t> buffs = std::vector<int32_t>(12, 105000);
    float rate = 1.25f;
    // ToJsonByHand names the same fields once more. A field added here must be added there too, or
    // the two benchmarks no longer write the same content.
    RECORD(Character, id, hp, maxHp, name, buffs, rate)
};
struct Battle {
    int64_t quest = 100001301;
    // With twelve buffs each, 48 characters bring 576 numbers.
    std::vector<Character> characters = std::vector<Character>(48);
    std::vector<std::string> words = std::vector<std::string>(200, "おりがみ");
    RECORD(Battle, quest, characters, words)
};

// Writes the same content as the record, but with the words before the characters, so the texts
// differ in order.
std::string ToJsonByHand(const Battle& battle) {
    nlohmann::ordered_json json{{"quest", battle.quest}, {"words", battle.words}};
    for (const Character& character : battle.characters) {
        // The first push_back turns the missing entry into an array; a battle without characters
        // would have no such key. Six pairs that each begin with a string become one object.
        json["characters"].push_back({{"id", character.id},
                                      {"hp", character.hp},
                                      {"maxHp", character.maxHp},
                                      {"name", character.name},
                                      {"buffs", character.buffs},
                                      {"rate", character.rate}});
    }
    return json.dump();
}

void BM_RecordToJson(benchmark::State& state) {
    const Battle battle;
    for (auto _ : state) benchmark::DoNotOptimize(Engine::ToJson(battle));
    // Serialises once more after the timing, just to learn the length.
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Engine::ToJson(battle).size()));
}
BENCHMARK(BM_RecordToJson)->Unit(benchmark::kMicrosecond);

void BM_RecordToJsonByNlohmann(benchmark::State& state) {
    const Battle battle;
    for (auto _ : state) benchmark::DoNotOptimize(ToJsonByHand(battle));
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * ToJsonByHand(battle).size()));
}
BENCHMARK(BM_RecordToJsonByNlohmann)->Unit(benchmark::kMicrosecond);

void BM_StoreTurn(benchmark::State& state) {
    const Battle battle;
    const Ivra::Util::Encrypter encrypter("key of the quest");
    // Times serialising and encrypting together; the difference from BM_RecordToJson is the share
    // of the encryption. Nothing is written to a disk.
    for (auto _ : state) benchmark::DoNotOptimize(encrypter.Encrypt(Engine::ToJson(battle)));
}
BENCHMARK(BM_StoreTurn)->Unit(benchmark::kMicrosecond);

}  // namespace
