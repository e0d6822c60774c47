#pragma once

#include <cstdint>
#include <functional>

#include "data/util/IvraCommon.h"
#include "engine/draw/Camera.h"
#include "engine/object/Routine.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Common {

// Takes the picture of a character: a still, or one that lives on for as long as the studio is held. There are five of
// these studios, each for one living picture at a time. Whoever shows one frees its studio afterwards.
class Bone2DSnapshot {
public:
    static constexpr int32_t MAX_USE_CAMERA = 5;

    // The whole figure, or head and shoulders.
    enum class PosType : int32_t { NONE, BONE, FACE };
    // Nothing when there is no such picture. It comes in any case.
    using Taken = std::function<void(Engine::TextureAsset)>;
    using SpriteTaken = std::function<void(Engine::SpriteAsset)>;

    static Bone2DSnapshot* GetAvailableStudio();             // the first that is free, or nullptr
    static Bone2DSnapshot* GetStudioByIndex(int32_t index);  // nullptr when there is none
    // By how much a living picture has to be enlarged to show the character as large as a still one.
    static float MovieTextureZoomingRate() { return 1; }

    // Frees the studio; a still that it works on comes nevertheless.
    void InitCamera();
    bool IsBusy() const { return isBusy_; }
    Engine::Routine SnapTextureOnLoad(int32_t baseId, PosType posType, TextureSize size, Taken callback);
    Engine::Routine SnapSpriteOnLoad(int32_t baseId, PosType posType, TextureSize size, SpriteTaken callback);
    // The studio stays busy until it is freed.
    Engine::Routine TakeAMovie(int32_t baseId, PosType posType, TextureSize size, Taken callback);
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
