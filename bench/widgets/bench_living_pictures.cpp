// What the living picture of a character costs a frame: its motion and its drawing into a texture of 128, 256 or 512
// pixels. The first line is the frame without any.

#include <benchmark/benchmark.h>

#include "devtools/gallery/game/Cast.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/draw/Camera.h"
#include "engine/frame/Runtime.h"
#include "framework/ui/text/Manager.h"
#include "widgets/Bone2DSnapshot.h"

namespace {

using Ivra::TextureSize;
using Ivra::Scenes::Common::Bone2DSnapshot;

constexpr float kFrame = 1 / 30.f;

void Prepare() {
    static const bool isPrepared = [] {
        Engine::Files::SetContentFolder(SOURCE_DIR "/content");
        ZLKIT::Text::Manager::Initialize("cus");
        Gallery::Cast::Load();
        return true;
    }();
    benchmark::DoNotOptimize(isPrepared);
}

// Steps the character and draws its picture. Reading it back waits until it is really there.
void StepFrame() {
    Engine::Runtime::Instance().Step(kFrame);
    for (Engine::Camera* camera : Engine::Camera::All()) {
        if (!camera->target) continue;
        camera->Render();
        benchmark::DoNotOptimize(camera->target->Copy());
    }
}

void BM_LivingPicture(benchmark::State& state) {
    Prepare();
    const auto size = static_cast<TextureSize>(state.range(0));
    auto* host = Engine::SceneObject::Create("host")->AddComponent<Engine::Image>();
    Bone2DSnapshot* studio = Bone2DSnapshot::GetStudioByIndex(0);
    Engine::TextureAsset picture;
    studio->InitCamera();
    host->StartRoutine(
        studio->TakeAMovie(2010001, Bone2DSnapshot::PosType::BONE, size,
                           [&picture](auto*, const Engine::TextureAsset& texture) { picture = texture; }));
    while (!picture) {
        Engine::Resources::FinishLoading();
        Engine::Runtime::Instance().Step(kFrame);
    }
    for (auto _ : state) StepFrame();
    studio->InitCamera();
    Engine::SceneObject::Destroy(host->gameObject);
    Engine::Runtime::Instance().Step(kFrame);
}
BENCHMARK(BM_LivingPicture)->DenseRange(0, 2)->Unit(benchmark::kMicrosecond);

void BM_NoPicture(benchmark::State& state) {
    Prepare();
    for (auto _ : state) StepFrame();
}
BENCHMARK(BM_NoPicture)->Unit(benchmark::kMicrosecond);

}  // namespace
