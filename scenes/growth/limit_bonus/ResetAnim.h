#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "scenes/growth/CharaStage.h"

namespace Ivra::Scenes::BringUp::LimitBonusTop {

// Plays over the screen once a card has given its limit bonuses back: the creases leave its paper. A tap ends it. Until
// then it takes all touches.
class LimitBonusResetAnim : public Engine::Component {
public:
    Engine::Ref<CharaStage> stage;
    Engine::Ref<Engine::Button> btnTouch;
    Engine::Ref<Engine::Animator> anim;
    Engine::Ref<IVKT::Animation::EventReceiver> reciver;
    RECORD(LimitBonusResetAnim, stage, btnTouch, anim, reciver)

    static LimitBonusResetAnim* Create(const Common::CardData& card);

private:
    static inline Engine::Ref<LimitBonusResetAnim> instance;
};

}  // namespace Ivra::Scenes::BringUp::LimitBonusTop
