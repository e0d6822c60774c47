#pragma once

#include "engine/animation/Animator.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/EventReceiver.h"

// The clouds that part over the world when a new player sees it first. The main tutorial uses the view by itself; as
// the scene "Tutorial.Effect" they part at once.
namespace Ivra::Scenes::Tutorial::Effect {

struct Argument : Engine::Boxed {
    std::function<void()> callback;
};

class View : public IVKT::Scene::ViewBase {
public:
    std::function<void()> onCloseEvent;  // the clouds have gone; whoever made the view destroys it

    Engine::Ref<Engine::Animator> animator;  // "entry" ends with event 0
    Engine::Ref<IVKT::Animation::EventReceiver> animationEvent;
    RECORD(View, animator, animationEvent)

    static View* Create();
    static View* GetInstance() { return instance; }
    void StartAnimation() { animator->SetTrigger("entry"); }

private:
    static inline Engine::Ref<View> instance;
};

class Scene;

class Control : public IVKT::Scene::ControlBase {
public:
    void OnStart();
    void OnOverrideDestroy();

private:
    Engine::Ref<View> view_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnStartScene() override { control_->OnStart(); }
    void OnBackScene() override {}
    void OnOverrideDestroyScene() override;

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { callback_ = argument->callback; }

private:
    std::function<void()> callback_;
};

}  // namespace Ivra::Scenes::Tutorial::Effect
