#pragma once

#include <functional>
#include <memory>
#include <string>

#include "assets/sound/SoundResource.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/ui/Button.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "scenes/fortune/Result.h"

// Two quests end with a fortune: before the battle's result a show is played, which goes on with each tap and ends with
// what the fortune says. Who the player is decides what that will be.
namespace Ivra::Scenes::Common::Fortunetelling {

// Hands the shows to the battle.
void Start();

struct ShowArgument : Engine::Boxed {
    ShowArgument(int32_t type, std::shared_ptr<IVKT::Scene::ISceneTransitionable> changeSceneExecutor)
        : type(type), changeSceneExecutor(std::move(changeSceneExecutor)) {}

    int32_t type;  // which of its fortunes the show is to tell
    std::shared_ptr<IVKT::Scene::ISceneTransitionable> changeSceneExecutor;  // to the battle's result
};

class ShowView : public IVKT::Scene::ViewBase {
public:
    Engine::Ref<Engine::Button> _button;  // the whole stage
    Engine::Ref<Engine::Animator> _animator;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    RECORD(ShowView, _button, _animator, eventReceiver)
};

// What both shows have in common. Taps count once everything is there; without its stage a show is left out.
class ShowControl : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<ShowArgument> argument;

    void OnStart();

protected:
    struct Files {
        const char *view, *bgm, *seCueSheet;
    };
    explicit ShowControl(Files files) : files_(files) {}

    virtual void OnClickDecision() = 0;
    virtual void OnAnimationEvent(int32_t id) {}
    virtual Result::Fortune Tell() const = 0;
    virtual const char* ResultScene() const = 0;

    Engine::Routine LoadView(std::string file, Engine::TemplateAsset& view);
    void OpenDialog();
    static bool HasEnded(const Engine::Animator& animator) { return animator.NormalisedTime() >= 1; }

    Engine::Ref<ShowView> view_;

private:
    Engine::Routine Play();

    const Files files_;
    bool hasBegun_ = false;
    std::shared_ptr<IVKT::Sound::SoundResource> _soundResource;
};

// The way back leads into the battle, which is over.
template <class Control>
class ShowScene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnInitScene() override { ZLKIT::Scene::Manager::ClearStack(); }
    void OnStartScene() override { control_->OnStart(); }
    void OnBackScene() override {}
    RECEIVES_ARGUMENTS(ShowArgument)
    void ReceiveArgument(const std::string&, std::shared_ptr<ShowArgument> argument) {
        control_->argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Common::Fortunetelling
