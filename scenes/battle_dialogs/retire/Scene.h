#pragma once

#include "scenes/battle_dialogs/DropItems.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Battle.Retire", opened from the battle's menu: asks whether the player really wants to give up, and shows
// what would be lost.
namespace Ivra::Scenes::Battle::Retire {

namespace Dialog = Scenes::Common::Dialog;
using Model = Dialog::Model;

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose, btnRetire;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> scroll;
    Engine::Ref<Engine::SceneObject> noItemObj;
    DERIVED_RECORD(View, Dialog::View, btnClose, btnRetire, scroll, noItemObj)

    using Dialog::View::Setup;
    void Setup();
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override { view_->Close(-1); }  // seen going out; the buttons close it at once
    void OnClickClose() override;

private:
    void OnClickRetire();
};

class Scene : public Dialog::Scene {};

}  // namespace Ivra::Scenes::Battle::Retire
