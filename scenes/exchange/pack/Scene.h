#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/exchange/Argument.h"

// The scene "Map.Exchange.ItemSetList": several things side by side, with their numbers. See
// scenes/exchange/Argument.h.
namespace Ivra::Scenes::Map::Exchange::ItemSetList {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    Argument::Items items;
    bool isFailed_ = false;
    std::string title_;
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn;
    Engine::Ref<Engine::Text> txtCaption;
    Engine::Ref<Engine::SceneObject> failedObj;  // tells that they wait in the present box
    Engine::Ref<Engine::Transform> panel;
    DERIVED_RECORD(View, Dialog::View, closeBtn, txtCaption, failedObj, panel)

    static View* Create(const Model& model);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Exchange::ItemSetList
