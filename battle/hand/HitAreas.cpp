#include "battle/hand/HitAreas.h"

#include <algorithm>

namespace Ivra::Scenes::Battle {

Engine::Rect HitAreas::RectOf(const Engine::BoxCollider& area) {
    const Engine::Vector3 half = area.size / 2;
    const Engine::Vector3 a = area.transform->ToWorldPoint(area.centre - half);
    const Engine::Vector3 b = area.transform->ToWorldPoint(area.centre + half);
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

void HitAreas::Update(const Engine::BoxCollider& own, const std::vector<Engine::BoxCollider*>& others,
                      const Change& onEnter, const Change& onExit) {
    const Engine::Rect here = RectOf(own);
    const auto isUnder = [&](Engine::BoxCollider* area) {
        return own.IsActive() && area && area->IsActive() && here.Overlaps(RectOf(*area));
    };
    const auto known = covered_;
    for (Engine::BoxCollider* area : known) {
        if (isUnder(area)) continue;
        std::erase(covered_, area);
        if (area) onExit(*area);
    }
    for (Engine::BoxCollider* area : others) {
        if (!isUnder(area) || std::find(covered_.begin(), covered_.end(), area) != covered_.end()) continue;
        covered_.emplace_back(area);
        onEnter(*area);
    }
}

}  // namespace Ivra::Scenes::Battle
