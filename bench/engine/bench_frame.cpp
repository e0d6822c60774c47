// What a frame of a full screen costs: 1,000 objects that do something in every frame, 200 of them texts and images.
// The screen is so small here that filling its pixels takes no time; what is left is our own work.

#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/draw/Painter.h"
#include "engine/draw/ScenePainter.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace Engine;

namespace {

class Worker : public Component {
protected:
    void OnFrame() override { ++frames_; }

private:
    int frames_ = 0;
};

// Moves and recolours its object, as a tween does.
class Mover : public Component {
protected:
    void OnFrame() override {
        const float way = static_cast<float>(++frames_ % 30);
        transform->SetAnchoredPosition({way, way});
        GetComponent<Graphic>()->SetAlpha(way / 30);
    }

private:
    int frames_ = 0;
};

void BuildScreen(bool moves) {
    SceneObject* canvas = SceneObject::Create("canvas");
    canvas->AddComponent<Canvas>();
    for (int panel = 0; panel < 20; ++panel) {
        SceneObject* group = SceneObject::Create("panel", canvas->transform);
        group->transform->SetSize({600, 50});
        group->transform->SetAnchoredPosition({0, static_cast<float>(panel) * 50 - 500});
        group->AddComponent<CanvasGroup>();
        for (int i = 0; i < 49; ++i) {
            SceneObject* object = SceneObject::Create("object", group->transform);
            object->transform->SetSize({100, 40});
            object->transform->SetAnchoredPosition({static_cast<float>(i % 10) * 60 - 270, 0});
            object->AddComponent<Worker>();
            if (i < 5) {
                object->AddComponent<Image>();
            } else if (i < 10) {
                object->AddComponent<Text>()->SetText("折り紙のことば " + std::to_string(panel));
            }
            if (moves && i % 5 == 0 && i < 10) object->AddComponent<Mover>();
        }
    }
}

void DrawFrame(Texture& surface) {
    Runtime::Instance().Step(1.f / 30);
    Painter& painter = Painter::Instance();
    painter.BeginTarget(surface);
    ScenePainter::DrawScreen(1, Painter::kTargetDetail);
    painter.End();
}

// 0: everything rests. 1: 40 of the texts and images move and fade.
void FullScreen(benchmark::State& state) {
    Screen::SetSize(9, 16);
    const TextureAsset surface = Texture::MakeTarget(9, 16);
    BuildScreen(state.range(0) != 0);
    for (int i = 0; i < 40; ++i) DrawFrame(*surface);
    const int64_t before = allocations;
    for (auto _ : state) DrawFrame(*surface);
    ReportAllocations(state, before);
    Runtime::Instance().Shutdown();
}
BENCHMARK(FullScreen)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// The frame of a test that looks at no picture.
void Unseen(benchmark::State& state) {
    BuildScreen(false);
    for (auto _ : state) Runtime::Instance().Step(1.f / 30);
    Runtime::Instance().Shutdown();
}
BENCHMARK(Unseen)->Unit(benchmark::kMillisecond);

// What breaking a text into lines asks for again and again.
void MeasureText(benchmark::State& state) {
    auto* text = SceneObject::Create("text")->AddComponent<Text>();
    const std::string word = "ことばの森";
    for (auto _ : state) benchmark::DoNotOptimize(text->PreferredWidth(word));
    Runtime::Instance().Shutdown();
}
BENCHMARK(MeasureText);

}  // namespace
