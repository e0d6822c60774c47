// What players wait for when words are looked up. The dictionary is the one that the build makes.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <filesystem>
#include <random>
#include <string>
#include <unordered_set>
#include <vector>

#include "engine/base/Utf.h"
#include "engine/object/SceneObject.h"
#include "tests/words/Fixtures.h"
#include "words/dictionary/WordDictionaryMspPackControl.h"
#include "words/kana/KanaUtil.h"
#include "words/logic/WordLogic.h"
#include "words/logic/WordManager.h"
#include "words/logic/WordPrediction.h"

using namespace Ivra;

namespace {

const std::string kFolder = BINARY_DIR "/content/dictionary";

// Reads the files anew with each call. LoadAndBuild needs that; the other benchmarks share the
// copy that Dictionary keeps.
std::shared_ptr<WordMaster> LoadDictionary() {
    return Util::WordDictionary::WordDictionaryMspPackControl::LoadFolder(kFolder);
}

const std::shared_ptr<WordMaster>& Dictionary() {
    static const std::shared_ptr<WordMaster> dictionary = LoadDictionary();
    return dictionary;
}

// Rows as they are dealt: letters are as frequent as in words.
const std::vector<std::u16string>& Rows() {
    static const std::vector<std::u16string> rows = [] {
        std::u16string letters;
        // Every reading is appended with its repeated letters, so a letter found in many words is
        // drawn as much more often.
        for (const auto& params : Dictionary()->parray) {
            for (const WordMaster::Param* word : params.list) letters += Engine::ToUtf16(word->text);
        }
        // The fixed seed deals the same rows in every run, which keeps results comparable and
        // gives both CheckRow benchmarks the same input.
        std::mt19937 random(1);
        std::vector<std::u16string> dealt(4096, std::u16string(7, u'\0'));
        for (auto& row : dealt) {
            for (char16_t& letter : row) letter = letters[random() % letters.size()];
        }
        return dealt;
    }();
    return rows;
}

void CheckRow(benchmark::State& state) {
    WordLogic& logic = *WordLogic::Instance();
    // The logic is one instance for the whole process and may have been built by another
    // benchmark, so it is built here only when needed.
    if (!logic.IsReady()) logic.Build(Dictionary());
    size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(logic.CheckText(Rows()[i++ % Rows().size()]));
}
BENCHMARK(CheckRow);

// The plain way: every piece of the row is looked up in a set of all readings.
void CheckRowWithStringSet(benchmark::State& state) {
    std::unordered_set<std::u16string> readings;
    for (const auto& params : Dictionary()->parray) {
        for (const WordMaster::Param* word : params.list) readings.insert(Engine::ToUtf16(word->text));
    }
    size_t i = 0;
    for (auto _ : state) {
        const std::u16string& row = Rows()[i++ % Rows().size()];
        std::vector<std::u16string> found;
        // Pieces start at two letters. A row of seven has 6 + 5 + 4 + 3 + 2 + 1 = 21 of them, each
        // copied by substr before it is looked up.
        for (size_t length = 2; length <= row.size(); ++length) {
            for (size_t start = 0; start + length <= row.size(); ++start) {
                const auto reading = readings.find(row.substr(start, length));
                if (reading != readings.end()) found.push_back(*reading);
            }
        }
        benchmark::DoNotOptimize(found);
    }
}
BENCHMARK(CheckRowWithStringSet);

void LoadAndBuild(benchmark::State& state) {
    size_t fileSize = 0;
    for (const auto& file : std::filesystem::directory_iterator(kFolder)) {
        // Only the packed files count as the size that the memory is compared with.
        if (file.path().extension() == ".msgpack") fileSize += file.file_size();
    }
    WordLogic& logic = *WordLogic::Instance();
    // Words left by an earlier benchmark must be gone before the baseline is taken, or their
    // memory would be subtracted from the growth.
    logic.ClearWordMaster();
    malloc_trim(0);
    const auto inUse = [] {
        const auto heap = mallinfo2();
        // Large allocations are mapped apart from the heap and counted only in hblkhd, so both
        // numbers are needed.
        return heap.uordblks + heap.hblkhd;
    };
    const size_t before = inUse();
    for (auto _ : state) {
        // Clearing first keeps the old words from standing beside the new ones while these load.
        // After the last round one built dictionary remains, and that is what the counter below
        // measures.
        logic.ClearWordMaster();
        logic.Build(LoadDictionary());
    }
    // Memory gained per byte of file: 30 MB more in use for 10 MB of files gives 3.
    state.counters["memory/files"] = static_cast<double>(inUse() - before) / fileSize;
}
BENCHMARK(LoadAndBuild)->Unit(benchmark::kMillisecond);

// Four cards that may each show any letter of their row, and a row with as many empty slots as `range` says.
void PredictPlacement(benchmark::State& state) {
    WordLogic& logic = *WordLogic::Instance();
    if (!logic.IsReady()) logic.Build(Dictionary());
    Engine::SceneObject* object = Engine::SceneObject::Create("row");
    object->SetActive(false);  // no set-up: the words are there
    WordManager* row = object->AddComponent<WordManager>();
    for (int32_t i = 0; i < WordManager::WordMax; ++i) row->SetWord(i, object->AddComponent<WordFixtures::Slot>());
    // The literal has three letters, so the range may be at most three less than WordMax. With
    // seven slots, 4 fills in しんか and 7 leaves the row empty.
    for (int32_t i = 0; i < WordManager::WordMax - state.range(0); ++i) row->SetChar(i, u"しんか"[i]);
    std::vector<std::vector<Kana>> hand;
    for (const char16_t letter : std::u16string_view(u"はたやか"))
        hand.push_back(KanaUtil::GetOptionKanaList(1, Kana(letter, 0), 0));
    // Neither the row nor the hand is changed between rounds, so every round is given the same
    // input.
    for (auto _ : state) benchmark::DoNotOptimize(WordPrediction::FindBestPlacement(*row, hand));
}
BENCHMARK(PredictPlacement)->Arg(4)->Arg(7)->Unit(benchmark::kMillisecond);

}  // namespace
