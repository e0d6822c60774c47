#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/result/Arguments.h"

// The overlay "Result.Exp.LvUp": the player has reached a new rank.
namespace Ivra::Scenes::Result::Exp::LvUp {

class Model : public Common::Dialog::Model {
public:
    std::function<void()> callback;
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClick;

    Engine::Ref<Engine::Image> imgLv;  // the rank's emblem
    Engine::Ref<Engine::Text> txtLv;
    Engine::Ref<Engine::Text> txtLvUp;  // what becomes of the stamina
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn;
    DERIVED_RECORD(View, Common::Dialog::View, imgLv, txtLv, txtLvUp, closeBtn)

    static View* Create();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void Setup() override;
    void OnOverrideDestroy() override;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().callback = argument->callback;
    }
};

}  // namespace Ivra::Scenes::Result::Exp::LvUp
