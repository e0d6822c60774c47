#pragma once

#include <cstdint>
#include <functional>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Battle {

class Enemy;
class EnemyBarrierController;

// A barrier around one enemy, as it is seen. It counts the hits that it takes.
class EnemyBarrierUnit : public Engine::Component {
public:
    int32_t enemyIndex = -1;  // whom it covers
    Engine::Ref<EnemyBarrierController> Controller;
    std::function<void(EnemyBarrierUnit&)> onHitBarrier;
    int32_t intValue = 0;   // hits left, as shown
    int32_t calcValue = 0;  // hits left for blows that are only worked out yet

    void Show() { animator->SetBool("Hidden", false); }
    void Hide() { animator->SetBool("Hidden", true); }
    void BarrierStart();
    void HitBarrier();
    bool IsBarrierStartPlaying() const;
    bool IsHitBarrierPlaying() const { return isHitBarrierPlaying; }
    // Breaks it. The callback comes when nothing of it is seen any more.
    void Clear(std::function<void()> callback);
    Engine::Routine OnEnemyKilled();
    Enemy* getOwner() const;

protected:
    void OnCreate() override;

    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;

public:
    RECORD(EnemyBarrierUnit, animator, eventReceiver)

private:
    void OnAnimEvent(int32_t id);

    bool isStartAnimePlaying = false;
    bool isHitBarrierPlaying = false;
};

}  // namespace Ivra::Scenes::Battle
