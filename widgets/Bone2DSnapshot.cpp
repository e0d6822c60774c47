#include "widgets/Bone2DSnapshot.h"

#include <array>

#include "engine/assets/Resources.h"

namespace Ivra::Scenes::Common {

Bone2DSnapshot* Bone2DSnapshot::GetStudioByIndex(int32_t index) {
    static std::array<Bone2DSnapshot, MAX_USE_CAMERA> studios;
    return index >= 0 && index < MAX_USE_CAMERA ? &studios[index] : nullptr;
}

Engine::Routine Bone2DSnapshot::SnapTextureOnLoad(int32_t baseId, PosType, TextureSize, Taken callback) {
    return Load(baseId, std::move(callback), false);
}

Engine::Routine Bone2DSnapshot::TakeAMovie(int32_t baseId, PosType, TextureSize, Taken callback) {
    return Load(baseId, std::move(callback), true);
}

Engine::Routine Bone2DSnapshot::Load(int32_t baseId, Taken callback, bool staysBusy) {
    while (isBusy_) co_await Engine::NextFrame{};
    isBusy_ = true;
    const auto loading = Engine::Resources::LoadTextureAsync("chara/" + std::to_string(baseId) + "_bust");
    while (!loading->isDone) co_await Engine::NextFrame{};
    isBusy_ = staysBusy;
    callback(loading->result);
}

}  // namespace Ivra::Scenes::Common
