#pragma once

#include <functional>
#include <vector>

#include "engine/input/Physics.h"

namespace Ivra::Scenes::Battle {

// Follows which flat hit areas another one lies over, and tells when that begins and ends.
class HitAreas {
public:
    using Change = std::function<void(Engine::Collider&)>;

    // The rectangle around a hit area, as the player sees it.
    static Engine::Rect RectOf(const Engine::BoxCollider& area);

    // `own` has moved, or the others have. Those that are gone or switched off are left, too.
    void Update(const Engine::BoxCollider& own, const std::vector<Engine::BoxCollider*>& others, const Change& onEnter,
                const Change& onExit);
    // Forgets them without telling.
    void Clear() { covered_.clear(); }

private:
    std::vector<Engine::Ref<Engine::BoxCollider>> covered_;
};

}  // namespace Ivra::Scenes::Battle
