#pragma once

#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/guild/banish/Argument.h"

// The scene "Guild.Banish": the last words to a member who is removed from his guild, as the master writes them, and as
// the member reads them.
namespace Ivra::Scenes::Guild::Banish {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::InputField> commentInput;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnBack, btnSend, btnOk;
    Engine::Ref<Engine::Text> commentTxt;    // what the member reads
    Engine::Ref<Engine::ScrollView> scroll;  // around it
    DERIVED_RECORD(View, Dialog::View, commentInput, btnBack, btnSend, btnOk, commentTxt, scroll)

    void SetContents(Type type, const std::string& kickMsg);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    void SetupUI(bool isEnabled);
    void OnClickSend();

    bool isRemove = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Guild::Banish
