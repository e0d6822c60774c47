// How long a battle keeps the processor busy when nobody looks. Tests and the search for faults play thousands.

#include <benchmark/benchmark.h>

#include "tests/battle/flow/BattleTable.h"

using Ivra::Scenes::Battle::BattleTable;

namespace {

// From the entry to the victory over two waves, some turns of four cards each.
void FirstQuest(benchmark::State& state) {
    BattleTable table;
    double seconds = 0, turns = 0;
    uint32_t seed = 0;
    for (auto _ : state) {
        const auto battle = table.Play(100000101, ++seed);
        seconds += battle.seconds;
        turns += battle.turns;
    }
    state.counters["game_seconds"] = benchmark::Counter(seconds, benchmark::Counter::kIsRate);
    state.counters["turns"] = benchmark::Counter(turns, benchmark::Counter::kIsRate);
}
BENCHMARK(FirstQuest)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
