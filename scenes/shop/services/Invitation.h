#pragma once

#include "framework/core/state/Singleton.h"
#include "scenes/hub/events/RoutineEvent.h"

namespace IVKT::Common {

// Whoever opened the game with a friend's link is rewarded for it.
class Reward : public ZLKIT::Common::Singleton<Reward> {
public:
    // After each login: tells the server of the links that wait on the device, and from then on of those that come
    // while the game runs. One that can't be told now stays.
    static void Init();

    static inline bool isRewardSent = false;  // and the player hasn't heard of it yet

    void SendLinks();

protected:
    void OnPause(bool isPaused) override;

private:
    Engine::Routine SendNewLinks();

    bool isSending_ = false;
};

// Tells the player of it when he arrives at home. Until the tutorial was over, no link could be told.
class EventReward : public Ivra::Scenes::Connection::RoutineEvent {
protected:
    Engine::Routine Run() override;
};

}  // namespace IVKT::Common
