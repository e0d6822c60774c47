#pragma once

#include "scenes/common/dialog/Scene.h"

// The scene "Battle.Continue.CpShortage": the player can't pay to go on, and may buy what is missing.
namespace Ivra::Scenes::Battle::Continue::CpShortage {

namespace Dialog = Scenes::Common::Dialog;

struct Argument : Engine::Boxed {
    std::function<void()> execute;  // to the shop
    Dialog::Closed executeCancel;   // back to the offer
};

class Model : public Dialog::Model {
public:
    std::function<void()> execute;
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnExecute, btnCancel;
    DERIVED_RECORD(View, Dialog::View, btnExecute, btnCancel)

    using Dialog::View::Setup;
    void Setup() { Setup("", "", {}, Dialog::Size::Default, true, {}); }
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void OnOverrideDestroy() override;

private:
    void Close(bool toShop);

    bool btnStatus = false;  // the player wants to go to the shop
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Battle::Continue::CpShortage
