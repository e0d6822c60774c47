/*
 * Turns the numbered events of an effect's animation into calls of whichever callbacks are set,
 * and ignores other numbers.
 */
#include "battle/view/EffectEventReceiver.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void EffectEventReceiver::OnAnimationEvent(int id) {
    constexpr int kHit = 1, kFirstSubEffect = 100;
    if (id == 0) {
        if (const auto callback = onEnd) callback(this);
    } else if (id == kHit) {
        if (const auto callback = onHitEffect) callback(this, hitEffectPrefab);
    } else if (id - kFirstSubEffect >= 0 && id - kFirstSubEffect < std::ssize(subEffectPrefabs)) {
        // With three sub-effects, 102 picks the last one and 103 does nothing.
        if (const auto callback = onStartSubEffect) callback(this, subEffectPrefabs[id - kFirstSubEffect]);
    }
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EffectEventReceiver)
