#pragma once

#include "engine/animation/Animator.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Common {

// Tells the members of a shared battle that it is another one's turn. It hides itself afterwards.
class BattlePlayerChangeView : public Engine::Component {
public:
    // There is one at a time.
    static BattlePlayerChangeView* Create(Engine::Transform* parent);
    void Play();
    void Stop();

protected:
    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<IVKT::Animation::EventReceiver> animEvent;

public:
    RECORD(BattlePlayerChangeView, animator, animEvent)

private:
    static inline Engine::Ref<BattlePlayerChangeView> instance;
};

}  // namespace Ivra::Scenes::Common
