#pragma once

#include <string>
#include <vector>

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace Ivra::Scenes::Battle {

// The anchors of one of the two layers between which the battle's plates and gauges move: behind the effects or before
// them.
class BattleLayer : public Engine::Component {
public:
    Engine::Ref<Engine::Transform> playerHpGaugePos;
    Engine::Ref<Engine::Transform> enemyUIGo;  // the enemies' plates
    RECORD(BattleLayer, playerHpGaugePos, enemyUIGo)
};

}  // namespace Ivra::Scenes::Battle
