// A battle at its fullest: the row of seven is full, four enemies stand with buffs, more than ten words run through the
// row, and effects are at high quality. A phone shows 30 frames a second; here a frame may cost 4 ms without its
// pixels.

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <numeric>
#include <vector>

#include "battle/damage/Surroundings.h"
#include "battle/flow/GameManager.h"
#include "data/context/Context.h"
#include "data/store/MasterTables.h"
#include "devtools/gallery/PackedBundles.h"
#include "engine/base/Files.h"
#include "engine/draw/Painter.h"
#include "engine/draw/ScenePainter.h"
#include "engine/frame/Screen.h"
#include "engine/frame/Window.h"
#include "tests/battle/flow/BattleTable.h"

using namespace Ivra;
using Scenes::Battle::BattleTable;
using Scenes::Battle::GameManager;

namespace {

constexpr int32_t kQuest = 100000101;
constexpr int32_t kCard = 2010012;  // bears か
// In frames, at the phone's rate.
constexpr size_t kSecond = 30;

// Puts rows before the table's last bracket: [a] with b becomes [a,b]. The table must have a row
// already, or the comma would break the JSON. It starts from the file each time, so rows of an
// earlier call for the same table are not in the text.
void AddRows(const std::string& table, const std::string& rows) {
    std::string all = *Engine::Files::ReadWhole(SOURCE_DIR "/content/master/" + table + ".json");
    all.replace(all.rfind(']'), 1, "," + rows + "]");
    Util::LoadMasterTable(Util::Context::data(), table, all);
}

// The rows hang together by their ids: the wave of kQuest names the enemy four times and the word
// pattern once, and the enemy names its action pattern. The word pattern has four '*' between
// three letters, one for each card laid in a turn.
void Prepare() {
    AddRows(
        "enemies",
        R"({"base_id": 9001, "card_id": 3000001, "hp": 900000, "atk": 5, "turn": 1, "action_condition": [{"pattern_id": 9001}]})");
    AddRows("enemy_action_patterns", R"({"pattern_id": 9001, "pattern_detail": [
        {"skill_id": 31, "first_action_type": 2, "use_priority": 1, "weight": 100}]})");
    AddRows("waves",
            R"({"uniq_id": 10000010101, "quest_id": 100000101, "wave_no": 1, "dungeon_words_id": 9001, "wave_enemies": [
        {"enemy_id": 9001, "drop_exp": 1}, {"enemy_id": 9001, "drop_exp": 1}, {"enemy_id": 9001, "drop_exp": 1}, {"enemy_id": 9001, "drop_exp": 1}]})");
    AddRows("dungeon_words_patterns",
            R"({"uniq_id": 9001, "dungeon_words_id": 9001, "word_length": 7, "words": ["*い*い*い*"], "turn": 99})");

    // With equal cards it does not matter which one is drawn or placed.
    BattleTable::GiveDeck(std::vector<int32_t>(12, kCard));
}

void DrawFrame(Engine::Texture& surface) {
    Engine::Painter& painter = Engine::Painter::Instance();
    painter.BeginTarget(surface);
    Engine::ScenePainter::DrawScreen(1, Engine::Painter::kTargetDetail);
    painter.End();
}

// Drawing is only ordered by the frame: without this, one frame would wait for what the ones before it ordered.
void AwaitPixels() {
    // Looked up through SDL, which needs a current context for it; so this is called only once a
    // window is open. Without the function there is no wait.
    if (void* const finish = SDL_GL_GetProcAddress("glFinish")) reinterpret_cast<void (*)()>(finish)();
}

// A turn from its last card to the next one's first.
void FullestTurn(benchmark::State& state) {
    const bool hasPixels = state.range(0) != 0;
    // Both sizes are 9 to 16, so the layout keeps its proportions while the small one has hardly
    // any pixels to fill.
    const int width = hasPixels ? 720 : 9, height = hasPixels ? 1280 : 16;
    Engine::Screen::SetSize(width, height);
    if (hasPixels) {
        // Must come before the window opens, as SDL reads it then. The 0 keeps a driver that was
        // set from outside.
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        if (!Engine::Window::Open("battle")) state.SkipWithError("No window");
    }
    BattleTable table;
    InstallPackedBundles();
    // The rows have to be in the tables before Begin starts the battle.
    Prepare();
    Util::Context::EffectQuality = EffectQuality::High;
    const Engine::TextureAsset surface = Engine::Texture::MakeTarget(width, height);
    std::vector<double> frames;  // milliseconds
    int32_t combo = 0;
    for (auto _ : state) {
        table.Begin(kQuest, 1);
        table.RunToInput();
        for (int card = 0; card < 4; ++card) {
            table.RunToInput();
            table.Place(0, table.FreeSlots().front());
            // Waits until the card is taken. Otherwise RunToInput would find the input still open
            // and the next card would come too early.
            table.RunUntil([] { return !GameManager::Instance()->IsInputTerm(); });
        }
        // Work ordered while the cards were laid must not count for the first measured frame.
        if (hasPixels) AwaitPixels();
        while (!GameManager::Instance()->IsInputTerm()) {
            const auto start = std::chrono::steady_clock::now();
            table.Step();
            // With a window, the wait adds the pixels' time to the step. Without one, the screen
            // is painted here onto the tiny surface, so that the cost of ordering the drawing
            // still counts.
            if (hasPixels) {
                AwaitPixels();
            } else {
                DrawFrame(*surface);
            }
            const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
            frames.push_back(taken.count());
            // Looked at after each frame, so the highest value stays even if the count falls back
            // before the turn ends.
            combo = std::max(combo, Scenes::Battle::Party().ComboCount);
        }
    }
    double fullest = 0;
    // Slides a window of 30 frames over the turn and keeps the highest mean: 100 frames give 71
    // windows. With fewer than 30 frames it stays 0.
    for (size_t i = 0; i + kSecond <= frames.size(); ++i) {
        fullest = std::max(fullest, std::accumulate(frames.begin() + i, frames.begin() + i + kSecond, 0.) / kSecond);
    }
    state.counters["combo"] = combo;
    if (hasPixels) state.counters["height"] = Engine::Window::ShownAt().height;
    state.counters["ms_per_frame"] =
        std::accumulate(frames.begin(), frames.end(), 0.) / static_cast<double>(frames.size());
    state.counters["ms_in_fullest_second"] = fullest;
    state.counters["ms_of_slowest"] = *std::ranges::max_element(frames);
}
// Runs without pixels first, before the other run opens its window.
BENCHMARK(FullestTurn)->ArgName("pixels")->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
