#pragma once

#include <vector>

#include "data/cards/AbilityData.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Battle {

// On a hand card: its abilities that help against what lies on the letter row now.
class ValidAbilityIconLayout : public Engine::Component {
public:
    void Layout(const Common::AbilityAffects& affects);
    void ResetValidIcon();

protected:
    std::vector<Engine::Ref<Engine::Image>> abilityIcon_ = std::vector<Engine::Ref<Engine::Image>>(4);

public:
    RECORD(ValidAbilityIconLayout, abilityIcon_)
};

}  // namespace Ivra::Scenes::Battle
