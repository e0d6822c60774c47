#pragma once

#include "api/base/Rules.h"
#include "battle/dialogs/Arguments.h"
#include "scenes/battle_dialogs/DropItems.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Battle.Continue": the party has fallen, and the player may pay to go on. In a shared battle only the host
// is asked, and the others follow him.
namespace Ivra::Scenes::Battle::Continue {

namespace Dialog = Scenes::Common::Dialog;

constexpr int32_t BATTLE_CONTINUE_CP_NUM = Rules::kContinuePrice;

class Model : public Dialog::Model {
public:
    std::function<void()> callback;  // when the dialog is gone; may be none
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnContinue, btnRetire;
    Engine::Ref<Engine::Text> txtHasCp, txtUseCp, txtBtnUseCp;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> scroll;
    Engine::Ref<Engine::SceneObject> noItemObj;
    DERIVED_RECORD(View, Dialog::View, btnContinue, btnRetire, txtHasCp, txtUseCp, txtBtnUseCp, scroll, noItemObj)

    using Dialog::View::Setup;
    void Setup();
    void ShowHeldCp(int32_t num);
};

class Control : public Dialog::Control {
public:
    // The offer stands in None and goes while the player is led elsewhere; back in None it is there again.
    STATES(State, None, ItemUse, Connect, Shop, Term)

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnClickClose() override {}
    void OnOverrideDestroy() override;

    // 0 for a player without any.
    static int32_t HeldCp();
    // Says that there isn't enough of the currency, and leads to the shop. `back` comes when the player returns.
    static void OpenShop(std::function<void()> back);

protected:
    void OnCreate() override;

private:
    void None_Proc();
    void ItemUse_Init();
    void Connect_Init();
    void Shop_Init();
    void OnContinued(int32_t cpLeft);
    void OnClickRetire();
    void SetState(State state) { mode_->set(state); }
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Battle::Continue
