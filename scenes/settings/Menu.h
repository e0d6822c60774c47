#pragma once

#include <functional>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/scene/ProjectScene.h"

// The scene "Setting": the list of everything that is neither play nor trade.
namespace Ivra::Scenes::Setting {

class BtnView : public Engine::Component {
public:
    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::Text> text;
    RECORD(BtnView, button, text)
};

class View : public IVKT::Scene::ViewBase {
public:
    Engine::Ref<Engine::Transform> content_;  // of the buttons
    Engine::TemplateOf<BtnView> btn;
    RECORD(View, content_, btn)

    // `label` is a key of the text table.
    void Add(const char* label, std::function<void()> click);
};

class Control : public IVKT::Scene::ControlBase {
public:
    void OnStart();

private:
    Engine::Ref<View> view_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnInitScene() override;
    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnStopControl() override;
    void OnBackScene() override;
};

}  // namespace Ivra::Scenes::Setting
