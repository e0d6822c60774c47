#include <array>

#include "data/context/Context.h"
#include "devtools/gallery/Stage.h"
#include "devtools/gallery/game/Cast.h"
#include "engine/ui/Image.h"
#include "scenes/result/chara/Scene.h"
#include "widgets/Bone2DModel.h"
#include "widgets/Bone2DSnapshot.h"

using Gallery::Cast;
using Ivra::TextureSize;
using Ivra::Scenes::Common::Bone2DModel;
using Ivra::Scenes::Common::Bone2DSnapshot;

namespace {

constexpr std::array kCast = {2010001, 2020005, 2010010, 2010025};

}  // namespace

// They stand on the canvas themselves.
GALLERY_SCENE(LivingCharacters) {
    Cast::Load();
    Ivra::Util::Context::MapEffects = true;
    stage.isRestless = true;
    std::vector<Engine::Transform*> places;
    for (size_t i = 0; i < kCast.size(); ++i) {
        auto* place =
            stage.Make<Engine::Image>(R"({ "size": [260, 260], "components": { "Image": { "color": "#F6F1E7" } } })");
        place->transform->SetAnchoredPosition({i % 2 ? 140.f : -140.f, i / 2 ? -150.f : 150.f});
        Bone2DModel::ShowIn(*place, place->transform, kCast[i]);
        places.push_back(place->transform);
    }
    const auto each = [places](const std::function<void(Bone2DModel&)>& action) {
        for (const auto* place : places) {
            if (auto* model = place->gameObject->GetComponentInChildren<Bone2DModel>()) action(*model);
        }
    };
    stage.Step(
        "talk", [each] { each([](Bone2DModel& model) { model.PlayTalk(true); }); }, 0.07f);
    stage.Step("listen", [each] { each([](Bone2DModel& model) { model.PlayTalk(false); }); });
    stage.Step("pose", [each] { each([](Bone2DModel& model) { model.Pause(true); }); });
}

// The dialog that introduces somebody new.
GALLERY_SCENE(NewCharacter) {
    Cast::Load();
    stage.isRestless = true;
    auto* dialog = Ivra::Scenes::Result::Reward::Chara::View::Create();
    dialog->transform->SetParent(stage.Sheet(), false);
    dialog->SetChara(Cast::Make(kCast[2], 1, 1));
}

// Studios make textures of them, whole or head and shoulders.
GALLERY_SCENE(LivingPictures) {
    Cast::Load();
    stage.isRestless = true;
    constexpr std::pair<TextureSize, Bone2DSnapshot::PosType> kinds[] = {
        {TextureSize::S, Bone2DSnapshot::PosType::FACE},
        {TextureSize::M, Bone2DSnapshot::PosType::FACE},
        {TextureSize::M, Bone2DSnapshot::PosType::BONE},
        {TextureSize::L, Bone2DSnapshot::PosType::BONE}};
    for (size_t i = 0; i < kCast.size(); ++i) {
        auto* picture = stage.Make<Engine::RawImage>(R"({ "size": [260, 260], "components": { "RawImage": {} } })");
        picture->transform->SetAnchoredPosition({i % 2 ? 140.f : -140.f, i / 2 ? -150.f : 150.f});
        Bone2DSnapshot* studio = Bone2DSnapshot::GetStudioByIndex(static_cast<int32_t>(i));
        studio->InitCamera();
        const auto show = [picture](auto*, const Engine::TextureAsset& texture) { picture->SetTexture(texture); };
        picture->StartRoutine(studio->TakeAMovie(kCast[i], kinds[i].second, kinds[i].first, show));
    }
    stage.Step("still", [] {
        for (int32_t i = 0; i < 4; ++i) Bone2DSnapshot::GetStudioByIndex(i)->InitCamera();
    });
}
