// The first start's download: 500 MB in 2,000 bundles, from a server on this machine, checked and kept. Beside it the
// plain ways: curl fetching the same files five at a time, and the CRC-32 of them alone.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "BundleServer.h"
#include "assets/bundles/CRC32.h"
#include "assets/bundles/Manager.h"
#include "assets/bundles/Utility.h"
#include "engine/base/Files.h"
#include "engine/frame/Runtime.h"

using ZLKIT::Ab::Manager;
namespace fs = std::filesystem;

namespace {

constexpr int kBundles = 2000;
constexpr int kSize = 250'000;
// Shared by all three benchmarks: DownloadAll empties it, Curl writes into it and HashFiles reads
// what Curl left.
const fs::path kRoot = fs::temp_directory_path() / "orikotoba-bench-bundles";

// Filled at the first call and kept for the whole program. All bundles have the same bytes, and
// the fixed seed makes them the same in each run.
BundleServer& Server() {
    static BundleServer server;
    if (!server.files.empty()) return server;
    std::string bytes(kSize, '\0');
    std::mt19937 random(1);
    for (char& byte : bytes) byte = static_cast<char>(random());
    for (int i = 0; i < kBundles; ++i) server.Add(std::to_string(i), bytes, "Raw");
    return server;
}

// Plays the game's main loop at a fixed pace. At least one step is made, and both conditions must
// hold, as files may still be loading when the manager counts as done.
void StepUntilDone(std::chrono::microseconds frame) {
    do {
        // Taken before the step, so the step's own time is part of the frame; a step that took too
        // long is followed by no sleep.
        const auto next = std::chrono::steady_clock::now() + frame;
        Engine::Runtime::Instance().Step(1e-6f * static_cast<float>(frame.count()));
        std::this_thread::sleep_until(next);
    } while (!Manager::IsDone() || Manager::LoadDataNum() > 0);
}

// At so many frames a second.
void DownloadAll(benchmark::State& state) {
    // 30 gives 33,333 microseconds a frame, 1000 gives 1,000.
    const std::chrono::microseconds frame(1'000'000 / state.range(0));
    BundleServer& server = Server();
    Engine::Files::SetRoot(kRoot);
    Manager::Initialize(server.Address(), server.version, ZLKIT::Ab::Define::Language::ja);
    for (auto _ : state) {
        // Deleting the last run's files is not part of the download and stays out of the time.
        state.PauseTiming();
        Manager::Clear();
        fs::remove_all(kRoot);
        state.ResumeTiming();
        Manager::LoadInitializeData(true, false, [] {}, {});
        // The list of bundles is asked for only after this wait, when the initial data is there.
        StepUntilDone(frame);
        Manager::Download(Manager::DataList(), {});
        StepUntilDone(frame);
        // Whatever would still have to be downloaded now has failed.
        if (!ZLKIT::Ab::Utility::GetDownloadInfo(Manager::DataList()).datas.empty())
            state.SkipWithError("not all came");
    }
    state.SetBytesProcessed(state.iterations() * int64_t{kBundles} * kSize);
}

void Curl(benchmark::State& state) {
    BundleServer& server = Server();
    const fs::path folder = kRoot / "curl", list = kRoot / "list";
    fs::create_directories(folder);
    // One url and output pair per file, which spares a command line of 2,000 addresses.
    std::ofstream urls(list);
    for (int i = 0; i < kBundles; ++i) {
        urls << "url = " << server.Address() << "/Android/" << server.version << "/ja/assets/" << i
             << "\noutput = " << (folder / std::to_string(i)).string() << '\n';
    }
    // Flushes the list before curl, another process, reads it.
    urls.close();
    const std::string command =
        "curl --silent --parallel --parallel-max 5 --cacert " + server.CertificateFile() + " --config " + list.string();
    for (auto _ : state) {
        if (std::system(command.c_str()) != 0) state.SkipWithError("curl failed");
    }
    state.SetBytesProcessed(state.iterations() * int64_t{kBundles} * kSize);
}

// Needs the files that Curl has put into its folder.
void HashFiles(benchmark::State& state) {
    for (auto _ : state) {
        for (int i = 0; i < kBundles; ++i) {
            benchmark::DoNotOptimize(ZLKIT::Ab::CRC32::GetFileHashUint((kRoot / "curl" / std::to_string(i)).string()));
        }
    }
    state.SetBytesProcessed(state.iterations() * int64_t{kBundles} * kSize);
}

// The order matters: HashFiles reads Curl's files, and DownloadAll deletes them with the whole
// root. Real time is measured because curl works in another process, whose processor time would
// not be counted here.
BENCHMARK(Curl)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(HashFiles)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(DownloadAll)->Arg(30)->Arg(1000)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
