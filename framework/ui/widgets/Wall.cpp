/*
 * Puts a button made from a prefab over the whole object and passes its taps to onClick.
 * SetWallAnime only chooses the trigger that the next StartAnime fires; StartAnime and StartOut
 * also switch whether the button can be used.
 */
#include "framework/ui/widgets/Wall.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace IVKT::Scene::UI {

void Wall::OnCreate() {
    instance = ZLKIT::GUI::Manager::Create<Engine::Button>("Prefabs/_Common/UI/wall", transform);
    if (!instance) return;
    instance->transform->SetOffsets({}, {});  // all of it
    instance->onClick.AddListener(this, [this] {
        // Calls a copy, so that the callback may replace or clear onClick while it runs.
        if (const auto callback = onClick) callback();
    });
    animator = instance->GetComponent<Engine::Animator>();
}

void Wall::SetWallAnime(AnimeType type) { animation_trigger = "entry_" + std::to_string(static_cast<int>(type)); }

void Wall::StartAnime() {
    if (animator) animator->SetTrigger(animation_trigger);
    if (instance) instance->SetInteractable(true);
}

void Wall::StartOut() {
    if (animator) animator->SetTrigger("out");
    if (instance) instance->SetInteractable(false);
}

void Wall::SetEnableButton(bool enable) {
    if (instance) instance->SetEnabled(enable);
}

void Wall::SetWallEnable(bool status) {
    if (instance) instance->gameObject->SetActive(status);
}

}  // namespace IVKT::Scene::UI

REGISTER_COMPONENT(IVKT::Scene::UI::Wall)
