#include "scenes/shell/Entrance.h"

#include <algorithm>

#include "data/util/SceneReserver.h"
#include "engine/animation/Animator.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Map {

// The line that a closed entrance says. It goes by itself, and touches pass through it.
class ClosedNotice : public Engine::Component, public Engine::AnimationListener {
public:
    RECORD(ClosedNotice)

    static void Show() {
        if (current_) Engine::SceneObject::Destroy(current_->gameObject);
        current_ = ZLKIT::GUI::Manager::Create<ClosedNotice>("Prefabs/_Common/UI/closed_notice", nullptr, "mainMenu",
                                                             "", ZLKIT::GUI::Layer::Overlay);
    }
    void OnAnimationEvent(int) override { Engine::SceneObject::Destroy(gameObject); }

private:
    static inline Engine::Ref<ClosedNotice> current_;
};

bool Entrance::Exists(const std::string& scene) { return Util::SceneManagerExtension::Exists(scene); }

bool Entrance::Open(const std::string& scene, Engine::Value argument) {
    if (Exists(scene)) {
        ZLKIT::Scene::Manager::AddScene(scene, std::move(argument));
        return true;
    }
    SayClosed();
    return false;
}

void Entrance::SayClosed() { ClosedNotice::Show(); }

void Entrance::Mark(Engine::SceneObject* button, std::initializer_list<const char*> scenes) {
    MakePale(button, std::ranges::none_of(scenes, &Entrance::Exists));
}

void Entrance::MakePale(Engine::SceneObject* button, bool isPale) {
    auto* group = button->GetComponent<Engine::CanvasGroup>();
    if (!group) group = button->AddComponent<Engine::CanvasGroup>();
    group->alpha = isPale ? 0.45f : 1;
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::ClosedNotice)
VIEW_TEMPLATE("Prefabs/_Common/UI/closed_notice", Ivra::Scenes::Map::ClosedNotice)
