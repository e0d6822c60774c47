/*
 * Films living characters into textures with a fixed set of studios, and fetches stills as plain
 * pictures without them. TakeAMovie waits until its studio is free, builds the camera on first
 * use, loads a model onto the stage and aims at the figure or the face. The studio then stays
 * taken until InitCamera, which deletes the model and also cancels a film that is still loading.
 */
#include "widgets/Bone2DSnapshot.h"

#include <array>

#include "data/resources/SceneResourceContainer.h"
#include "engine/ui/Canvas.h"

namespace Ivra::Scenes::Common {

namespace {

using Studios = std::array<Bone2DSnapshot, Bone2DSnapshot::MAX_USE_CAMERA>;

constexpr float kFigure = 420;  // units of the canvas

Studios& AllStudios() {
    static Studios studios;
    return studios;
}

}  // namespace

Bone2DSnapshot* Bone2DSnapshot::GetStudioByIndex(int32_t index) {
    return index >= 0 && index < MAX_USE_CAMERA ? &AllStudios()[index] : nullptr;
}

void Bone2DSnapshot::InitCamera() {
    isBusy_ = false;
    // A load under way still carries the old number, so its callback deletes the model instead of
    // filming it.
    ++job_;
    if (cam) cam->SetEnabled(false);
    if (a2dModel) a2dModel->Delete();
    a2dModel = nullptr;
}

// The characters are pictures themselves, so that a still needs no studio.
Engine::Routine Bone2DSnapshot::SnapSpriteOnLoad(int32_t baseId, PosType posType, SpriteTaken callback) {
    const std::string name = std::to_string(baseId) + (posType == PosType::FACE ? "_bust.png" : ".png");
    return Util::SceneResourceContainer::LoadAssetBundleSprite(name, false, std::move(callback), {});
}

Engine::Routine Bone2DSnapshot::SnapTextureOnLoad(int32_t baseId, PosType posType, Taken callback) {
    return SnapSpriteOnLoad(baseId, posType, [callback](const Engine::SpriteAsset& sprite) {
        callback(sprite ? sprite->texture : nullptr);
    });
}

Engine::Routine Bone2DSnapshot::TakeAMovie(int32_t baseId, PosType posType, TextureSize size, Filmed callback) {
    while (isBusy_) co_await Engine::NextFrame{};
    isBusy_ = true;
    SetUp();
    const auto job = ++job_;
    // A job that was freed while loading never calls back. Without a model the caller gets two
    // nulls, and the studio still has to be freed.
    const Bone2DModel::Loaded film = [=, this](Bone2DModel* model) {
        if (job != job_) {  // freed in the meantime
            if (model) model->Delete();
            return;
        }
        a2dModel = model;
        if (!model) return callback(nullptr, nullptr);
        model->Place(cam->transform->Child(0), kFigure);
        Frame(baseId, posType, size);
        callback(model, cam->target);
    };
    co_await Bone2DModel::LoadFromAssetBundle(baseId, film);
}

// A room of its own, far from everything that others look at.
void Bone2DSnapshot::SetUp() {
    if (cam) return;
    // The place in the array sets the height: studio 3 stands at y = 3000, far more than a
    // figure's 420 units from its neighbours.
    const auto index = static_cast<float>(this - AllStudios().data());
    auto* studio = Engine::SceneObject::Create("studio");
    studio->transform->SetPosition({100'000, index * 1000, -100});
    cam = studio->AddComponent<Engine::Camera>();
    cam->SetEnabled(false);
    cam->isOrthographic = cam->isClearing = true;
    cam->background = {0, 0, 0, 0};
    auto* stage = Engine::SceneObject::Create("stage", studio->transform);
    stage->AddComponent<Engine::Canvas>()->isWorldSpace = true;
}

void Bone2DSnapshot::Frame(int32_t baseId, PosType posType, TextureSize size) {
    constexpr int kPixels[] = {128, 256, 512};  // by TextureSize
    const int pixels = kPixels[static_cast<size_t>(size)];
    // A target of the right size is used again, so the next film draws into the same texture.
    if (!cam->target || cam->target->Width() != pixels) cam->target = Engine::Texture::MakeTarget(pixels, pixels);
    const Engine::Rect part = posType == PosType::FACE ? Bone2DModel::FaceOf(baseId) : Engine::Rect{0, 0, 1, 1};
    // Half of the visible height: a face of 0.25 gives 52.5 units.
    cam->orthographicSize = part.height * kFigure / 2;
    const Engine::Vector2 centre = part.Centre();
    // The stage moves, not the camera. A centre at 0.8 of the height shifts it by -126 units,
    // which brings the face to the middle.
    cam->transform->Child(0)->SetLocalPosition({(0.5f - centre.x) * kFigure, (0.5f - centre.y) * kFigure, 100});
    cam->SetEnabled(true);
}

}  // namespace Ivra::Scenes::Common
