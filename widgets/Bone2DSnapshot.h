#pragma once

#include <cstdint>
#include <functional>

#include "data/util/IvraCommon.h"
#include "engine/draw/Camera.h"
#include "engine/object/Routine.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Common {

// Takes the picture of a character: a still, or one that lives on for as long as a studio is held. There are five of
// these studios, and each works on one living picture at a time. Whoever shows one frees its studio afterwards.
class Bone2DSnapshot {
public:
    static constexpr int32_t MAX_USE_CAMERA = 5;

    // The whole figure, or head and shoulders.
    enum class PosType : int32_t { NONE, BONE, FACE };
    // Nothing when there is no such picture. It comes in any case.
    using Taken = std::function<void(Engine::TextureAsset)>;
    using SpriteTaken = std::function<void(Engine::SpriteAsset)>;
    // Who lives in the picture, too.
    using Filmed = std::function<void(Bone2DModel*, Engine::TextureAsset)>;

    static Engine::Routine SnapTextureOnLoad(int32_t baseId, PosType posType, Taken callback);
    static Engine::Routine SnapSpriteOnLoad(int32_t baseId, PosType posType, SpriteTaken callback);

    static Bone2DSnapshot* GetStudioByIndex(int32_t index);  // nullptr when there is none
    // By how much a living picture has to be enlarged to show the character as large as a still one.
    static float MovieTextureZoomingRate() { return 1; }

    // Frees the studio.
    void InitCamera();
    // The studio stays busy until it is freed.
    Engine::Routine TakeAMovie(int32_t baseId, PosType posType, TextureSize size, Filmed callback);
    // Who lives in the picture; nullptr for none.
    Bone2DModel* Model() const { return a2dModel; }

private:
    void SetUp();
    void Frame(int32_t baseId, PosType posType, TextureSize size);

    bool isBusy_ = false;
    uint32_t job_ = 0;  // counts up with each living picture
    Engine::Ref<Engine::Camera> cam;
    Engine::Ref<Bone2DModel> a2dModel;
};

}  // namespace Ivra::Scenes::Common
