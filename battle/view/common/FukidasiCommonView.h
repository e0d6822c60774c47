/*
 * Declares the bubble, which is made by Create alone and owned by the scene, not by the caller.
 */
#pragma once

#include <string>

#include "battle/enemy/Enemy.h"
#include "battle/view/common/Common.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle::Common {

// The speech bubble of an enemy.
class FukidasiCommonView : public Engine::Component {
public:
    // Only RIGHT has a prefab of its own; null if the prefab can't be made.
    static FukidasiCommonView* Create(Engine::Transform* parent, TalkPos talkPos);
    void SetMessage(const std::string& message);
    // Destroys the object; don't use the view afterwards.
    void Close();

protected:
    Engine::Ref<Engine::Text> txtMessage;
    Engine::Ref<Engine::Animator> animator;

public:
    RECORD(FukidasiCommonView, txtMessage, animator)
};

}  // namespace Ivra::Scenes::Battle::Common
