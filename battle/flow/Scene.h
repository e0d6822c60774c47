#pragma once

#include <memory>
#include <string>

#include "framework/ui/scene/ProjectScene.h"

namespace Ivra::Scenes::Battle {

class Control;

// The scene "Battle". It takes no argument: whoever opens it has put the battle and the deck into the data store.
class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnInitScene() override;
    void OnStartScene() override;
    void OnStartControl() override;
    void OnStopControl() override;
    void OnEndScene() override;
    void OnOverrideDestroyScene() override;
    void OnBackScene() override;
    void ReceiveArgumentNothing(const std::string& prevSceneId) override { prevSceneId_ = prevSceneId; }

    // Leaves for another scene; without an id, for the one that opened the battle.
    void OnNextScene(const std::string& sceneId, Engine::Value argument = {},
                     ZLKIT::Scene::Manager::Finished finished = {});

protected:
    void DeliverArgument(const ZLKIT::Scene::SceneID& previous, const Engine::Value& argument) override {
        prevSceneId_ = previous.name;
    }

private:
    std::string prevSceneId_;
};

}  // namespace Ivra::Scenes::Battle
