/*
 * Runs the dialog that offers a defeated player to continue for CP or to retire. In `None` the
 * view is shown; continuing leads to `ItemUse`, which asks for confirmation, then to `Connect`,
 * which asks the server or turns to `Shop` when CP is short. Cancelling, a refusal and the way
 * back from the shop all return to `None`; success and retirement end in `Term`. Answers arrive
 * through callbacks that hold a `Ref` to the control and do nothing to it once it is gone.
 */
#include "scenes/battle_dialogs/continue_offer/Scene.h"

#include "api/battle/BattleContinue.h"
#include "api/master/ItemDef.h"
#include "api/user/User.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/Connect.h"
#include "battle/flow/Room.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/battle_dialogs/BattleDialog.h"
#include "scenes/battle_dialogs/cp_shortage/Scene.h"
#include "scenes/common/popup_item_use/Scene.h"
#include "scenes/common/requests/Shortage.h"

namespace Ivra::Scenes::Battle::Continue {

using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;

void View::Setup() {
    Setup("", "", {}, Dialog::Size::Default, true, {});
    // It can only be answered.
    SetEnabledCloseButton(false);
    SetEnabledWallTap(false);
    txtBtnUseCp->SetText(std::to_string(BATTLE_CONTINUE_CP_NUM));
    txtUseCp->SetText(TextTable::GetText("common_use_amount") + " " + std::to_string(BATTLE_CONTINUE_CP_NUM));
    // Quiz rewards are left out of this list.
    DropItems::Show(DropItems::Current(false), *scroll, *noItemObj);
}

// The pattern has no place that forces a digit, so zero is written out here, as is anything below
// it.
void View::ShowHeldCp(int32_t num) { txtHasCp->SetText(num > 0 ? Engine::FormatNumber(num, "# ###") : "0"); }

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    SetState(State::None);
}

int32_t Control::HeldCp() {
    // A player without an entry for the item holds none.
    const auto item = Util::Context::data().GetUserItem(ItemDef::RAINBOW_IVRA);
    return item ? item->num : 0;
}

void Control::OnStart() {
    // Builds the view only in `None` and only if there is none yet, so `None_Proc` can call this
    // again later. The windows of the battle are closed in any case.
    if (!view_ && mode_->isState(State::None)) {
        Game().view->foreView->WinLoseReset();
        view_ = BattleDialog::Create<View>("Prefabs/Battle/btl_popup_retireConfirm");
    }
    BattleDialog::CloseWindows();
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    // Without a view there are no buttons to connect; `None_Proc` calls this again once it has
    // built one.
    if (!view_) return;
    View& view = *OwnView<View>();
    view.ShowHeldCp(HeldCp());
    view.btnContinue->onClick = [this] { SetState(State::ItemUse); };
    view.btnRetire->onClick = [this] { OnClickRetire(); };
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    if (!view_) return;
    OwnView<View>()->btnContinue->onClick = nullptr;
    OwnView<View>()->btnRetire->onClick = nullptr;
}

// Some dialogs tell their answer only after this one is on top again.
void Control::None_Proc() {
    // `ItemUse_Init` destroys the view, so coming back to `None` has to rebuild it, and with it
    // the amount of CP shown. Waiting for `Play` keeps it from appearing under another dialog.
    if (view_ || scene_->state != Scene::State::Play) return;
    OnStart();
    StartControl();
}

void Control::ItemUse_Init() {
    // Has to come before `DestroyView`, as it takes the handlers off the view's buttons.
    StopControl();
    // Makes a callback that moves to the given state, or does nothing if the control has gone by
    // then.
    const auto goTo = [self = Engine::Ref<Control>(this)](State state) {
        return [self, state] {
            if (self) self->SetState(state);
        };
    };
    Scenes::Common::PopupItemUseCommon::Use use;
    use.txtTitle = TextTable::GetText("battle_popup_continue_confirm_header");
    use.txtConfirm = TextTable::GetText("battle_popup_continue_confirm_info", {BATTLE_CONTINUE_CP_NUM});
    use.txtUseNum = BATTLE_CONTINUE_CP_NUM;
    // Without enough of it, the way leads through the shop.
    const bool isPoor = HeldCp() < BATTLE_CONTINUE_CP_NUM;
    use.txtBtnExecute = TextTable::GetText(isPoor ? "battle_popup_cp_shortage_btn" : "battle_btn_continue");
    use.itemDef = ItemDef::RAINBOW_IVRA;
    use.itemIconPath = Util::ItemUtil::GetItemImagePath(ItemDef::RAINBOW_IVRA);
    use.execute = goTo(State::Connect);
    use.executeCancel = goTo(State::None);
    SceneManager::AddScene("Common.PopupItemUseCommon",
                           std::make_shared<Scenes::Common::PopupItemUseCommon::Argument>(std::move(use)));
    DestroyView();
}

void Control::Connect_Init() {
    if (HeldCp() < BATTLE_CONTINUE_CP_NUM) return SetState(State::Shop);
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code, const std::string&) {
        if (!self) return;
        // Success takes both an answer and code 0; otherwise the offer is shown again.
        if (answer && code == 0) {
            self->OnContinued(answer->cp_num);
        } else {
            self->SetState(State::None);
        }
    };
    Battle::Connect::RequestBattleContinue(repository->selectedBattleData->questData->master->quest_id, answered, true);
}

void Control::OnContinued(int32_t cpLeft) {
    // The server's remaining amount replaces the local one; nothing is subtracted here.
    repository->UpdateUserItem(ItemDef::RAINBOW_IVRA, cpLeft);
    Room::SendContinue(true);
    Game().RestartContinue();
    // Undoes what `CloseWindows` did in `OnStart`; otherwise the continued battle would keep its
    // windows disabled.
    BattleDialog::AllowWindows();
    // Leaving `None` behind keeps `None_Proc` from building the view again while the dialog
    // closes.
    SetState(State::Term);
    OnClosed(0);
}

void Control::Shop_Init() {
    OpenShop([self = Engine::Ref<Control>(this)] {
        if (self) self->SetState(State::None);
    });
}

// Both outcomes end in `back`: at once after cancelling, or by way of the shop, which is given it
// to call.
void Control::OpenShop(std::function<void()> back) {
    const auto argument = std::make_shared<CpShortage::Argument>();
    argument->execute = [back] { Scenes::Common::Shortage::OpenCpShop(back); };
    argument->executeCancel = [back](int32_t) { back(); };
    SceneManager::AddScene("Battle.Continue.CpShortage", argument);
}

void Control::OnClickRetire() {
    BattleDialog::Retire(Game().IsMultiplay(), [self = Engine::Ref<Control>(this)] {
        // Sent before the check, so that the others hear of it even if this dialog is gone. The
        // room is still connected, as `Retire` disconnects it only after this callback.
        Room::SendContinue(false);
        if (!self) return;
        self->SetState(State::Term);
        self->DestroyView();
        BattleDialog::OpenHint();
    });
}

// Tells whoever opened the dialog that it has ended, whichever way that came about. The callback
// may be empty.
void Control::OnOverrideDestroy() {
    if (const auto callback = Own<Model>().callback) callback();
    Dialog::Control::OnOverrideDestroy();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    // The argument is read unchecked, so the scene must be opened with one.
    Own<Model>().callback = argument->callback;
}

}  // namespace Ivra::Scenes::Battle::Continue

// The template's path is the one `OnStart` passes to `Create`; change both together.
REGISTER_COMPONENT(Ivra::Scenes::Battle::Continue::View)
VIEW_TEMPLATE("Prefabs/Battle/btl_popup_retireConfirm", Ivra::Scenes::Battle::Continue::View)
REGISTER_SCENE(Ivra::Scenes::Battle::Continue)
