#pragma once

#include <functional>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Battle {

// The switches of the effect that lies on a card or an enemy while a buff lasts.
class BuffEffectController : public Engine::Component {
public:
    std::function<void()> onIconAnimationFinished;

    void DispBuffEffect(bool isDisp);        // the looping part
    void DispRefrectionEffect(bool isDisp);  // while the enemy reflects
    void DispAttachEffect(bool isDisp);      // false leaves out the part that plays once at the start

protected:
    void OnFirstFrame() override;

    Engine::Ref<Engine::Animator> effAnimtor;
    Engine::OptionalRef<Engine::Animator> rootAnimator;
    Engine::OptionalRef<IVKT::Animation::EventReceiver> iconAnimeReceiver;
    Engine::OptionalRef<Engine::SceneObject> startupRoot;

public:
    RECORD(BuffEffectController, effAnimtor, rootAnimator, iconAnimeReceiver, startupRoot)
};

}  // namespace Ivra::Scenes::Battle
