#pragma once

#include <cstdint>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"

namespace Ivra::Scenes::Battle {

// The icon of one bad state, with a display for each number of turns that are left.
class CardStateItem : public Engine::Component {
public:
    // Plays what is shown when the state is laid.
    void InstantiateResource(Engine::Transform* root);
    // Numbers beyond the last display show that one.
    void SwitchLevelState(int32_t turns);

protected:
    Engine::TemplateAsset effectPrefab;
    std::vector<Engine::OptionalRef<Engine::SceneObject>> level;

public:
    RECORD(CardStateItem, effectPrefab, level)
};

}  // namespace Ivra::Scenes::Battle
