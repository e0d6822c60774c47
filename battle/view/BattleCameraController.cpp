#include "battle/view/BattleCameraController.h"

#include <algorithm>

#include "battle/damage/Surroundings.h"
#include "engine/frame/Screen.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle {

namespace {

constexpr int32_t kAtRest = 1, kShaken = 5;

}  // namespace

void BattleCameraController::OnCreate() {
    instance = this;
    eventReceiver->onEvent = [this](int32_t id) { OnAnimationEvent(id); };
    for (const char* place : {"10", "20", "21", "30", "31", "32", "all"}) {
        for (const char* zoom : {"", "_z"})
            Engine::Animator::SetMissingEvents(std::string("to_pos_") + place + zoom, {kAtRest});
    }
    Engine::Animator::SetMissingEvents("damage", {kShaken});
}

void BattleCameraController::OnAnimationEvent(int32_t id) {
    IsPlaying = false;
    if (id == kShaken) return;
    if (const auto reached = std::exchange(callback, nullptr)) reached();
}

void BattleCameraController::MoveToEnemy(int32_t enemyIndex, bool isZoom, std::function<void()> onEnemyReached) {
    // "pos31" and so on, as the enemies' places are named.
    const std::string place = enemyIndex < 0 ? "all" : Enemies().GetEnemyParentName(enemyIndex).substr(3);
    if (!instance || instance->IsPlaying) {
        if (onEnemyReached) onEnemyReached();
        return;
    }
    instance->animator->SetTrigger("to_pos_" + place + (isZoom && enemyIndex >= 0 ? "_z" : ""));
    instance->IsPlaying = instance->IsActive();
    instance->callback = std::move(onEnemyReached);
}

void BattleCameraController::Vibration() {
    if (!instance) return;
    instance->IsPlaying = instance->IsActive();
    instance->animator->SetTrigger("damage");
}

void BattleCameraController::Walk() {
    if (instance) instance->animator->SetTrigger("walk");
}

void BattleCameraController::Exit() {
    if (instance) instance->animator->SetTrigger("exit");
}

Engine::Routine BattleCameraController::WaitRest() {
    while (instance && instance->IsPlaying) co_await Engine::NextFrame{};
}

void BattleCameraController::AddLinkageObject(Engine::SceneObject* target, Engine::SceneObject* follower) {
    if (instance) instance->linkageObjects.push_back({target, follower});
}

void BattleCameraController::RemoveLinkageTarget(const Engine::SceneObject* target) {
    if (instance)
        std::erase_if(instance->linkageObjects, [=](const LinkageObject& pair) { return pair.target == target; });
}

void BattleCameraController::OnLateFrame() {
    for (const LinkageObject& pair : linkageObjects) {
        if (!pair.target || !pair.target->IsActive() || !pair.follower) continue;
        Engine::Vector3 place = pair.follower->transform->Position();
        place.x = pair.target->transform->Position().x;
        pair.follower->transform->SetPosition(place);
    }
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::BattleCameraController)
