#pragma once

#include <cstdint>
#include <functional>

#include "data/util/IvraCommon.h"
#include "engine/draw/Texture.h"
#include "engine/object/Routine.h"

namespace Ivra::Scenes::Common {

// Takes the picture of a character as cards show it. There are five of these studios, one for each place in the hand,
// and each works on one picture at a time. The characters are pictures themselves, so a live one is the same as a
// still.
class Bone2DSnapshot {
public:
    static constexpr int32_t MAX_USE_CAMERA = 5;

    enum class PosType : int32_t { NONE, BONE, FACE };
    // Nothing when there is no such picture. It comes in any case.
    using Taken = std::function<void(Engine::TextureAsset)>;

    static Bone2DSnapshot* GetStudioByIndex(int32_t index);  // nullptr when there is none
    // By how much a live picture has to be enlarged to show the character as large as a still one.
    static float MovieTextureZoomingRate() { return 1; }

    // Frees the studio; a picture that it works on still comes.
    void InitCamera() { isBusy_ = false; }
    Engine::Routine SnapTextureOnLoad(int32_t baseId, PosType posType, TextureSize size, Taken callback);
    // The studio stays busy until it is freed.
    Engine::Routine TakeAMovie(int32_t baseId, PosType posType, TextureSize size, Taken callback);

private:
    Engine::Routine Load(int32_t baseId, Taken callback, bool staysBusy);

    bool isBusy_ = false;
};

}  // namespace Ivra::Scenes::Common
