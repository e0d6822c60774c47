#pragma once

#include <memory>

#include "engine/object/Component.h"
#include "engine/reflect/Record.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::Battle {

// The banner at the beginning of a quest, with the leader and the leader's ability.
class QuestStart : public Engine::Component {
public:
    // Nothing changes without a card.
    void Setup(const std::shared_ptr<Common::CardData>& card);

protected:
    Engine::Ref<Engine::Image> ldAbilityIcon_;
    Engine::Ref<Engine::Text> ldAbilityName_;

public:
    RECORD(QuestStart, ldAbilityIcon_, ldAbilityName_)
};

}  // namespace Ivra::Scenes::Battle
