#pragma once

#include <memory>

#include "engine/object/SceneObject.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
class CardData;
class CharaIconView;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

// The banner at the beginning of a quest, with the leader and the leader's ability.
class QuestStart : public Engine::Component {
public:
    Engine::Ref<Engine::Text> ldAbilityName_;
    Engine::Ref<Engine::SceneObject> cardPos;
    RECORD(QuestStart, ldAbilityName_, cardPos)

    void Setup(const std::shared_ptr<Common::CardData>& card);

private:
    Engine::Ref<Common::CharaIconView> ldAbilityIcon_;
};

}  // namespace Ivra::Scenes::Battle
