#pragma once

#include <cstdint>

#include "engine/object/SceneObject.h"
#include "widgets/InfoScrollView.h"

namespace Ivra::Scenes::Battle {

// Tells a player of a shared battle whose turn it is, and what a tap on another player's tab means.
class GhostOperationMessage {
public:
    explicit GhostOperationMessage(Engine::Transform* parent) : ticker(Common::InfoScrollView::Create(parent)) {}
    void Show(int32_t selectedIndex) const;

private:
    enum class MessageType : int32_t {
        MYTURN_OTHER_PLAYER,
        OTHERTURN_CURRENT_PLAYER,
        OTHERTURN_LOCAL_PLAYER_A,  // his own turn is still to come
        OTHERTURN_LOCAL_PLAYER_B,
        NONE
    };

    static MessageType Choose(int32_t selectedIndex);
    void SetMessage(MessageType type) const;

    Engine::Ref<Common::InfoScrollView> ticker;
};

}  // namespace Ivra::Scenes::Battle
