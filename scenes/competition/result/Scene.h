/*
 * Brings the result argument from the scene to the dialog's view. ReceiveArgument puts it into the
 * model, where the control's OnStart finds it for Show, so it must have arrived before the view is
 * filled.
 */
#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/competition/Arguments.h"

// The scene "Competition.Result": who has won the latest round, and when the next one begins.
namespace Ivra::Scenes::Competition::Result {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Text> tagText, ribbonText, messageText, nextText;
    Engine::Ref<Engine::Image> teamIcon;
    Engine::Ref<Engine::SceneObject> teamBgRed, teamBgBlue;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn;
    DERIVED_RECORD(View, Dialog::View, tagText, ribbonText, messageText, nextText, teamIcon, teamBgRed, teamBgBlue,
                   closeBtn)

    void Show(const Argument& argument);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnBack() override {}  // only its button closes it
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        // The callback is copied out before the next line moves the argument away; afterwards the
        // pointer is empty.
        model_->closed = argument->callback;
        Own<Model>().argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Competition::Result
