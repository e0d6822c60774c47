#pragma once

#include <memory>
#include <string>

#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"

// The scene "Debug.Result": straight to the screens after a battle, as if the selected one had been won and all its
// tasks fulfilled.
namespace Ivra::Scenes::Debug::Result {

class Scene;
class Model : public IVKT::Scene::ModelBase {};
class View : public IVKT::Scene::ViewBase {};

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Wait, InitialProc, MapDataUpdate, Term)

    std::shared_ptr<Scene> scene_;
    std::shared_ptr<Model> model_;

    void nextScene();

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void Term_Init();

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    std::string nextScene_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnInitScene() override { ZLKIT::Scene::Manager::ClearStack(); }
    void OnStartScene() override { control_->nextScene(); }
    void OnOverrideDestroyScene() override;

    using SceneBase::OnNextScene;
    // Without a scene, back to the one before.
    void OnNextScene(const std::string& sceneId);

    void ReceiveArgumentNothing(const std::string& prevSceneId) override { prevSceneId_ = prevSceneId; }

private:
    std::string prevSceneId_;
};

}  // namespace Ivra::Scenes::Debug::Result
