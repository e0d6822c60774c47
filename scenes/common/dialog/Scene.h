#pragma once

#include <string>

#include "scenes/common/dialog/Control.h"

namespace Ivra::Scenes::Common::Dialog {

// Passes what the scene manager says on to the Control.
class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;
    std::string prevSceneId_;

    void OnInitScene() override;
    void OnStartScene() override;
    void OnStartControl() override;
    void OnStopControl() override;
    void OnEndScene() override;
    void OnBackScene() override;
    void OnOverrideDestroyScene() override;

    using SceneBase::OnNextScene;
    // Without a scene, back to the one below.
    virtual void OnNextScene(const std::string& sceneId, Engine::Value args);
    virtual void CloseScene();

    // A derived scene with an argument of its own names that here instead.
    RECEIVES_ARGUMENTS(Argument)
    virtual void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);

protected:
    template <class T>
    T& Own() const {
        return static_cast<T&>(*model_);
    }
};

}  // namespace Ivra::Scenes::Common::Dialog
