#pragma once

#include "scenes/common/dialog/Scene.h"
#include "widgets/CheckButton.h"

// The overlay "Setting.Option.Push": of what the player wants to be told while he does something else. His choice
// counts when the dialog is closed; whether he wants to hear of events, the server remembers.
namespace Ivra::Scenes::Setting::Option::Push {

namespace Dialog = Common::Dialog;

class View : public Dialog::View {
public:
    Engine::Ref<Common::CheckButton> btnStamina, btnKotonoki, btnGame;
    DERIVED_RECORD(View, Dialog::View, btnStamina, btnKotonoki, btnGame)

    using Dialog::View::Setup;
    void Setup();
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnEnd() override;
};

class Scene : public Dialog::Scene {};

}  // namespace Ivra::Scenes::Setting::Option::Push
