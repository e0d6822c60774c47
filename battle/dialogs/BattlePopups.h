#pragma once

#include <cstdint>
#include <functional>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "framework/ui/widgets/Wall.h"

namespace Ivra::Scenes::Battle {

// A small window over the battle that says what is going on in the room. It leaves with an animation.
class BattlePopup : public Engine::Component {
public:
    void Close();

protected:
    static BattlePopup* Create(const char* path, Engine::Transform* parent);

    std::function<void()> closeEvent;  // when it has left
    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<IVKT::Animation::EventReceiver> receiver;
    Engine::Ref<IVKT::Scene::UI::Wall> wall;
    Engine::OptionalRef<Engine::Button> closeButton;

public:
    RECORD(BattlePopup, animator, receiver, wall, closeButton)
};

// The player has let a turn run out without placing a card.
class AfkWarningPopup : public BattlePopup {
public:
    static AfkWarningPopup* Create(Engine::Transform* parent, std::function<void()> closeCallback);
    DERIVED_RECORD(AfkWarningPopup, BattlePopup)
};

// This device is brought back into step with the host.
class SyncLostPopup : public BattlePopup {
public:
    static SyncLostPopup* Create(Engine::Transform* parent);
    DERIVED_RECORD(SyncLostPopup, BattlePopup)
};

// The party has fallen, and the host thinks about going on. Nobody has to wait for one who has gone from his device:
// after a while the player may retire.
class ContinueThinkingPopup : public BattlePopup {
public:
    static ContinueThinkingPopup* Create(Engine::Transform* parent, std::function<void()> retire);
    // After a host who has given up, the player reads so before the callback comes.
    void Close(bool isHostContinue, std::function<void(int32_t)> callback);
    DERIVED_RECORD(ContinueThinkingPopup, BattlePopup)

private:
    Engine::Routine OfferToRetire(std::function<void()> retire);
};

}  // namespace Ivra::Scenes::Battle
