// What it costs to break a text's lines, beside measuring it once. At most twice as much is allowed.

#include <benchmark/benchmark.h>

#include "framework/ui/text/TextHyphenation.h"

namespace {

const std::string kText =
    "「ちょっと待って！」と、<color=#E2574C>おり</color>は言いました（声は小さかったけれど）。"
    "1,000まいの紙とPaper Crane号があれば、どこへだって行けます。『ことばの国』の王さまは、"
    "<b>Lv.100</b>のりゅうを、たった一人でたおしたそうです……。";

ZLKIT::GUI::TextHyphenation& Breaker() {
    static auto* breaker = [] {
        auto* object = Engine::SceneObject::Create("text");
        object->AddComponent<Engine::Text>();
        object->transform->SetSizeDelta({400, 400});
        return object->AddComponent<ZLKIT::GUI::TextHyphenation>();
    }();
    return *breaker;
}

void Measuring(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Breaker().GetTextWidth(kText));
}
BENCHMARK(Measuring);

void Breaking(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Breaker().GetFormatedText(kText));
}
BENCHMARK(Breaking);

}  // namespace
