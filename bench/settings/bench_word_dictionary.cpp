// What a player who has formed 20,000 words waits for when he opens his word dictionary, and with each search: from the
// call that the server gets to the first frame that shows the list. Only the way through the network is left out.

#include <benchmark/benchmark.h>

#include <filesystem>
#include <memory>
#include <stdexcept>

#include "api/setting/Setting.h"
#include "data/context/Context.h"
#include "devtools/gallery/Stage.h"
#include "devtools/gallery/game/Cast.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/frame/Runtime.h"
#include "framework/ui/text/Manager.h"
#include "scenes/settings/dictionary/Scene.h"
#include "server/Call.h"
#include "server/rules/Dictionary.h"
#include "words/dictionary/WordDictionaryManager.h"
#include "words/dictionary/WordDictionaryServices.h"

using namespace Ivra::Scenes::Setting::WordDictionary;
using Ivra::Util::WordDictionary::WordDictionaryManager;
using Ivra::Util::WordDictionary::WordDictionaryServices;

namespace {

// Both sides read this one folder, the server directly and the client through a link, so the ids
// of the player's words exist in the client's list too.
const std::filesystem::path kDictionary = BINARY_DIR "/content/dictionary";
constexpr size_t kFormed = 20'000;

// Loads are finished before the frame is stepped, so a loop around this waits for the work itself
// and not for frames that pass while files come in.
void Step() {
    Engine::Resources::FinishLoading();
    Engine::Runtime::Instance().Step(1 / 30.f);
}

// The client's words, from a device that has them already.
void LoadWords() {
    // The link below needs its parent folder to exist, and the desk's database is put in the same
    // folder later.
    std::filesystem::create_directories(Engine::Files::DataFolder());
    // This overload throws when the link can't be made, also when something already lies at that
    // path.
    std::filesystem::create_directory_symlink(kDictionary, WordDictionaryManager::GetFilePath());
    auto* const host = Engine::SceneObject::Create("words")->AddComponent<Engine::Component>();
    auto& services = WordDictionaryServices::current;
    // The pointer is captured by value because the services outlive this function and its local
    // variable.
    services.routineHost = [host] { return host; };
    // The list is answered within the call itself, as a success without entries, so no request
    // leaves the process.
    services.requestDictionaryList = [](const auto& answered) { answered({.isSuccess = true, .dictionary_list = {}}); };
    WordDictionaryManager& words = Ivra::Util::Context::GetWordDictionaryManager();
    words.Initialize();
    words.LoadWordMaster();
    while (words.IsExecute()) Step();
    // The loop above ends when the manager stops working, whether or not it has words, so the
    // result is checked here.
    if (!words.GetWordMaster()) throw std::runtime_error("The build has made no dictionary");
}

// The server's side: one player, and the call.
class Desk {
public:
    Desk() {
        player_.user_id = 1;
        server_.dictionary = kDictionary;
        const auto& words = Dictionary::Words(kDictionary);
        // Spreads the formed words evenly over the whole dictionary. Multiplying before dividing
        // keeps the fraction: with 50,000 words, i = 1 takes word 2, i = 2 word 5 and i = 19,999
        // word 49,997. With fewer than 20,000 words, ids would repeat.
        for (size_t i = 0; i < kFormed; ++i) player_.words.push_back(words[i * words.size() / kFormed].id);
    }
    std::string Answer(const std::string& search) {
        const Form form("search_word=" + search + "&matching_pattern=1");
        PlayerCall call{{form, world_, records_, server_}, player_};
        return Calls::Find("GetUserWordList.do")->answer(call).dump();
    }

private:
    const World world_{SOURCE_DIR "/content", ""};
    // Has to stay above the records, which are built from it: members are initialised in the order
    // of their declaration.
    Store store_{Engine::Files::DataFolder() / "players.sqlite"};
    Records records_{store_};
    Surroundings server_;
    Player player_;
};

// The first benchmark to call this pays for the set-up, before its timed loop, and the others get
// the same desk. The order matters: the desk opens its database in the folder that LoadWords
// creates.
Desk& PreparedDesk() {
    static const auto desk = [] {
        Engine::Files::SetContentFolder(SOURCE_DIR "/content");
        Gallery::Prepare();
        Gallery::Cast::Load();
        LoadWords();
        return std::make_unique<Desk>();
    }();
    return *desk;
}

void Show(View& view, const std::string& answer) {
    const auto words = ZLKIT::Http::ReadAnswer<WordListResponse>(answer);
    view.UpdateWordListDataList(CreateWordList(words.get()), words->total_released_count, words->is_limit);
    // The list reaches the screen only with a frame, so the frame belongs to the measured time.
    Step();
}

// Once in a run, behind the loading display.
void BM_LoadDictionary(benchmark::State& state) {
    PreparedDesk();
    WordDictionaryManager& words = Ivra::Util::Context::GetWordDictionaryManager();
    for (auto _ : state) {
        words.Reload(0);
        while (words.IsExecute()) Step();
    }
}
// Wall time is measured, because the main thread's CPU time would leave out waiting and work on
// other threads.
BENCHMARK(BM_LoadDictionary)->Unit(benchmark::kMillisecond)->UseRealTime();

void BM_Answer(benchmark::State& state) {
    Desk& desk = PreparedDesk();
    for (auto _ : state) benchmark::DoNotOptimize(desk.Answer(""));
}
BENCHMARK(BM_Answer)->Unit(benchmark::kMillisecond);

void BM_Open(benchmark::State& state) {
    Desk& desk = PreparedDesk();
    for (auto _ : state) {
        View* const view = View::Create();
        Show(*view, desk.Answer(""));
        // Removing the view, and the frame after that, are not part of opening the dictionary.
        state.PauseTiming();
        Engine::SceneObject::Destroy(view->gameObject);
        Step();
        state.ResumeTiming();
    }
}
BENCHMARK(BM_Open)->Unit(benchmark::kMillisecond);

// Letter by letter.
void BM_Search(benchmark::State& state) {
    Desk& desk = PreparedDesk();
    const std::string word = "かいて";
    // Each of these letters takes three bytes in UTF-8, so cutting at multiples of three never
    // splits one: 1 gives か, 2 gives かい (six bytes) and 3 the whole word.
    const std::string typed = word.substr(0, static_cast<size_t>(state.range(0)) * 3);
    View* const view = View::Create();
    // One view serves all rounds, so unlike in BM_Open its creation is not counted.
    for (auto _ : state) Show(*view, desk.Answer(typed));
    Engine::SceneObject::Destroy(view->gameObject);
    Step();
}
BENCHMARK(BM_Search)->DenseRange(1, 3)->Unit(benchmark::kMillisecond);

}  // namespace
