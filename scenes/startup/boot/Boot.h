#pragma once

#include <memory>

#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/common/connect/ConnectBase.h"

// The scene "Boot", with which every run and every restart begins: it asks where the servers are and goes on to the
// safety notice by itself.
namespace Ivra::Scenes::Boot {

class Connect : public IVKT::Scene::ConnectBase {};

class View : public IVKT::Scene::ViewBase {
public:
    static View* Create();
    RECORD(View)
};

class Scene;

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Init, GetURL, Oxbo)

    std::shared_ptr<Scene> scene_;

    void OnStart();

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void Init_Init();
    void GetURL_Init();
    void Oxbo_Init();
    void DelegateGetUrl(const std::shared_ptr<Http::UrlResponse>& answer);

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    std::unique_ptr<Connect> connect_;
    Engine::Ref<View> view_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnInitScene() override;
    void OnStartScene() override { control_->OnStart(); }
};

}  // namespace Ivra::Scenes::Boot
