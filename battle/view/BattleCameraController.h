#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Battle {

// The stage's camera: it goes to an enemy before it is struck, shakes with blows and walks into the next area. Without
// a stage nothing moves, and nobody waits.
class BattleCameraController : public Engine::Component {
public:
    static inline Engine::Ref<BattleCameraController> instance;

    bool IsPlaying = false;

    // -1 is all enemies. The callback comes on arrival, or at once when the camera doesn't go.
    static void MoveToEnemy(int32_t enemyIndex, bool isZoom, std::function<void()> onEnemyReached);
    static void Vibration();
    static void Walk();
    static void Exit();  // back to where it rests
    static Engine::Routine WaitRest();

    // A plate on the screen follows a thing on the stage.
    static void AddLinkageObject(Engine::SceneObject* target, Engine::SceneObject* follower);
    static void RemoveLinkageTarget(const Engine::SceneObject* target);

protected:
    void OnCreate() override;
    void OnLateFrame() override;  // once the stage has moved

    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;

public:
    RECORD(BattleCameraController, animator, eventReceiver)

private:
    struct LinkageObject {
        Engine::Ref<Engine::SceneObject> target;
        Engine::Ref<Engine::SceneObject> follower;
    };

    void OnAnimationEvent(int32_t id);

    std::function<void()> callback;
    std::vector<LinkageObject> linkageObjects;
};

}  // namespace Ivra::Scenes::Battle
