#include "framework/core/scene/BackKey.h"

#include "engine/input/Input.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/EventSystem.h"

namespace ZLKIT::Scene {

void BackKey::Mount(Engine::Ref<IBackKey> receiver) {
    Unmount(receiver);
    backKeyList.push_back(receiver);
}

void BackKey::Unmount(const IBackKey* receiver) {
    std::erase_if(backKeyList, [receiver](const auto& known) { return known.Get() == receiver; });
}

void BackKey::OnCreate() {
    if (instance) {
        Engine::SceneObject::Destroy(this);
        return;
    }
    instance = this;
}

void BackKey::OnFrame() {
    if (!Engine::Input::Touches().empty()) {
        isInput = false;
        return;
    }
    const bool isPressed = Engine::Input::IsBackReleased() && Engine::EventSystem::IsBackMeant();
    if (!isInput && !isPressed) return;
    isInput = false;
    if (backKeyList.empty()) return;
    if (IBackKey* newest = backKeyList.back()) {
        newest->OnBackKey();
    } else {
        backKeyList.pop_back();
    }
}

}  // namespace ZLKIT::Scene

REGISTER_COMPONENT(ZLKIT::Scene::BackKey)
