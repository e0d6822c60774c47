// What a player with a thousand cards waits for: opening the list of them, choosing others, and scrolling. The first
// line is the plain way, which makes the cards and looks at nothing.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "devtools/gallery/Stage.h"
#include "devtools/gallery/game/Cast.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/frame/Runtime.h"
#include "framework/ui/text/Manager.h"
#include "scenes/cards/CardCollectionView.h"
#include "scenes/cards/FilterConditionTool.h"
#include "scenes/cards/SortTool.h"

using namespace Ivra::Scenes::Common;
using CardFilter::FilterChoice;
using CardFilter::FilterConditionTool;
using CardFilter::FilterType;
using Ivra::Util::Context;

namespace {

// Measures the list of owned cards at three stages, asking for them, filtering them and drawing
// them, with one shared store behind all the benchmarks. Each benchmark calls Prepare first, which
// fills that store once per process and clears the settings again at every call. The two that draw
// take the same path: a stage, a view on its sheet, ShowChosenCards to hand the selection to the
// icons, then Step for a frame. ShowChosenCards comes after Create, so that there is a view for
// the icons.
constexpr int32_t kCards = 1000;
constexpr float kFrame = 1 / 30.f;

void OwnAThousandCards() {
    Ivra::Util::Records<Ivra::Http::Card::CardInfo> owned;
    // The master table may hold fewer than kCards usable rows, so it is gone through again until
    // there are enough: 300 rows of type 1 would take four passes. Only such rows bring the loop
    // nearer its end, so the table must have at least one.
    while (owned.size() < kCards) {
        for (const auto& [id, row] : Context::data().CardBaseDataList()) {
            if (row->card_type != 1 || owned.size() == kCards) continue;
            auto card = Gallery::Cast::Make(id, 40, 50)->individual;
            // The same base card can be owned many times, so the id comes from the position
            // instead: 1 for the first card, 1000 for the last.
            card->card_id = static_cast<int64_t>(owned.size()) + 1;
            card->get_date = 1;
            owned.push_back(std::move(card));
        }
    }
    Context::data().UpdateUserCardDataList(owned);
}

void Prepare() {
    // A static initialiser runs once, however often the library calls the benchmarks again to find
    // its number of iterations. OwnAThousandCards stands last because it needs master cards in the
    // store.
    static const bool isPrepared = [] {
        Engine::Files::SetContentFolder(SOURCE_DIR "/content");
        ZLKIT::Text::Manager::Initialize("cus");
        Gallery::Cast::Load();
        OwnAThousandCards();
        return true;
    }();
    benchmark::DoNotOptimize(isPrepared);
    Engine::Settings::DeleteAll();
}

void Step() {
    Engine::Resources::FinishLoading();
    Engine::Runtime::Instance().Step(kFrame);
}

void ShowChosenCards() { CardSort::SortTool::CreateCharaIconList(FilterConditionTool::DoSelect(), {}); }

void BM_CardsAlone(benchmark::State& state) {
    Prepare();
    for (auto _ : state) benchmark::DoNotOptimize(Context::data().GetUserCardData());
}
BENCHMARK(BM_CardsAlone)->Unit(benchmark::kMillisecond);

// By what they are, by one ability, and by everything that takes time.
void BM_Choose(benchmark::State& state) {
    Prepare();
    const std::vector<FilterType> choices[] = {
        {FilterType::FIRE, FilterType::WATER},
        {FilterType::SPIKE},
        {FilterType::OTHER_WORD, FilterType::SPIKE, FilterType::SHIELD, FilterType::POISON, FilterType::SKILL_ATTACK,
         FilterType::SKILL_CONDITION_WORD_NUM, FilterType::ABILITY_KILLER}};
    constexpr int64_t kAll = 0x7fffffff;
    // A switch is stored as 1; any other kind gets a value with its low 31 bits set.
    for (const FilterType type : choices[state.range(0)])
        FilterChoice::Store(type, CardFilter::KindOf(type) == CardFilter::ButtonKind::Switch ? 1 : kAll);
    for (auto _ : state) benchmark::DoNotOptimize(FilterConditionTool::DoSelect().size());
    state.counters["found"] = static_cast<double>(Context::data().UserCardDataList.size());
}
BENCHMARK(BM_Choose)->DenseRange(0, 2)->Unit(benchmark::kMillisecond);

// Up to the first frame that shows the icons.
void BM_OpenList(benchmark::State& state) {
    Prepare();
    // The stage lives for one round, so taking it down is part of the time as well.
    for (auto _ : state) {
        Gallery::Stage stage("CardIcons");
        CardCollectionView::Create(stage.Sheet());
        ShowChosenCards();
        Step();
    }
}
BENCHMARK(BM_OpenList)->Unit(benchmark::kMillisecond);

void BM_Scroll(benchmark::State& state) {
    Prepare();
    Gallery::Stage stage("CardIcons");
    auto* list = CardCollectionView::Create(stage.Sheet());
    ShowChosenCards();
    // The first frame is drawn before the loop, which keeps the cost of opening out of the
    // scrolling.
    Step();
    auto* view = list->gameObject->GetComponentInChildren<Engine::ScrollView>();
    double longest = 0;
    float place = 1;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        // The place falls from 1 to about 0.008 in 248 frames and then jumps back to 1, so a long
        // run also times that jump.
        place = place < 0.01f ? 1 : place - 0.004f;  // a row a frame
        view->SetVerticalNormalisedPosition(place);
        Step();
        // The library reports a mean, in which a single slow frame would vanish.
        longest = std::max(longest,
                           std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    state.counters["longest_ms"] = longest;
}
BENCHMARK(BM_Scroll)->Unit(benchmark::kMillisecond);

}  // namespace
