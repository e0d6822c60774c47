#pragma once

#include <cstdint>
#include <vector>

#include "engine/object/Component.h"

namespace Ivra::Scenes::Battle {

// Where enemies stand: for each number of them a place for each, named "pos" with the number and the place.
class EnemyLayoutView : public Engine::Component {
public:
    static EnemyLayoutView* Create(Engine::Transform* parent);
    Engine::Transform* GetPos(int32_t enemyNum, int32_t order) const;  // nullptr when there is no such place

protected:
    std::vector<Engine::Ref<Engine::SceneObject>> enemyPoses;

public:
    RECORD(EnemyLayoutView, enemyPoses)
};

}  // namespace Ivra::Scenes::Battle
