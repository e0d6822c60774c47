// What the title does with 20 MB of master data that the server sends: unpack and check them, keep them on the device,
// and read them into their rows. Beside it, what a JSON library takes for the text alone.

#include <benchmark/benchmark.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "api/master/Card.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"
#include "engine/base/Digest.h"
#include "engine/base/Files.h"
#include "engine/reflect/Json.h"

namespace {

const std::string& Text() {
    static const std::string text = [] {
        std::vector<Ivra::Http::Card::CardBase> rows(27'000);
        for (size_t i = 0; i < rows.size(); ++i) {
            rows[i].base_id = rows[i].evolve_base_id = 2'000'000 + static_cast<int32_t>(i);
            rows[i].name = "折り紙の勇者" + std::to_string(i);
        }
        return Engine::ToJson(rows);
    }();
    return text;
}

void ReceiveMasterData(benchmark::State& state) {
    const std::string sent = Engine::ToBase64(Engine::Gzip(Text()));
    const auto file = std::filesystem::temp_directory_path() / "bench-master-data" / "cards.d";
    for (auto _ : state) {
        Ivra::Util::IDataRepository store;
        const auto packed = Engine::FromBase64(sent);
        const auto json = Engine::Gunzip(*packed);
        Ivra::Util::LoadMasterTable(store, "cards", *json);
        Engine::Files::WriteCache(file, *packed);
    }
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Text().size()));
    std::filesystem::remove_all(file.parent_path());
}
BENCHMARK(ReceiveMasterData)->Unit(benchmark::kMillisecond);

void NlohmannParse(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::json::parse(Text()));
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Text().size()));
}
BENCHMARK(NlohmannParse)->Unit(benchmark::kMillisecond);

}  // namespace
