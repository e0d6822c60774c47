/*
 * Asks a player cut off from a shared battle whether to re-enter it alone or give up. The argument
 * fills the Model, the View shows the price, and the Control's state carries the flow: None waits
 * for a click, ReEntry sends the request, and its answer leads to GoOn, to the continue offer, or
 * to OnRefused. The view may be destroyed on the way, and None_Proc builds it again. Callbacks
 * that may come late hold an Engine::Ref to the Control and test it before use.
 */
#include "scenes/battle_dialogs/disconnect/Scene.h"

#include <algorithm>
#include <cstdlib>

#include "api/battle/BattleEntry.h"
#include "api/master/Item.h"
#include "api/master/Quest.h"
#include "api/quest/QuestInfo.h"
#include "api/user/User.h"
#include "battle/damage/Surroundings.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/ItemData.h"
#include "data/cards/QuestData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "scenes/battle_dialogs/BattleDialog.h"
#include "scenes/battle_dialogs/continue_offer/Scene.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/common/requests/Shortage.h"

namespace Ivra::Scenes::Battle::Continue::Disconnect {

namespace Shortage = Scenes::Common::Shortage;
using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ItemUtil;

const Http::Quest::QuestBase& Model::Quest() const { return *Context::data().selectedBattleData->questData->master; }
// An item id of 0 means that the price is stamina; ConsumptionItem then has nothing to look up and
// gives nullptr.
bool Model::IsConsumptionAp() const { return Quest().ap_item_id == 0; }
std::shared_ptr<Scenes::Common::ItemData> Model::ConsumptionItem() const {
    return Quest().ap_item_id < 1 ? nullptr : Context::data().GetItemData(Quest().ap_item_id);
}
int32_t Model::HasItemCount() const { return ItemUtil::GetItemPossessionNum(Quest().ap_item_id); }
bool Model::IsRetryable() const {
    if (IsConsumptionAp()) return true;
    // Whoever came from the list of rooms hasn't been told his price. With a discount, a single one may do.
    const auto& player = Context::data().selectedBattleData->questData->individual;
    // With a price of 3 and 2 held this is false; without the player's own record, 1 held is
    // enough.
    return HasItemCount() >= (player ? player->ap : 1);
}

void ConsumptionView::Show(int32_t itemId, int32_t num) {
    Util::ImageResourceManager::LoadFromAB(ItemUtil::GetItemImagePath(itemId), _itemIcon);
    _numberText->SetText(std::to_string(num));
}

// Flags outside 1 to 4 announce nothing. A missing record counts as new for the two entry flags
// and earns the badge, but the two clear flags need a record for their text. The WHICHONE kinds
// look at solo and multi together: with ap 0 and multi_ap 5, flag 1 gives the badge and flag 3
// doesn't.
Discount Discount::Of(int32_t discount_flg, const Http::Quest::QuestInfo* player) {
    enum : int32_t {
        DISCOUNT_FLG_TYPE_FIRST_ENTRY = 1,
        DISCOUNT_FLG_TYPE_FIRST_CLEAR,
        DISCOUNT_FLG_TYPE_FIRST_ENTRY_WHICHONE,
        DISCOUNT_FLG_TYPE_FIRST_CLEAR_WHICHONE
    };
    switch (discount_flg) {
        case DISCOUNT_FLG_TYPE_FIRST_ENTRY:
            return {.hasBadge = !player || player->ap == 0};
        case DISCOUNT_FLG_TYPE_FIRST_CLEAR:
            return {.hasBonusText = player && !player->is_clear_solo};
        case DISCOUNT_FLG_TYPE_FIRST_ENTRY_WHICHONE:
            return {.hasBadge = !player || (player->ap == 0 && player->multi_ap == 0)};
        case DISCOUNT_FLG_TYPE_FIRST_CLEAR_WHICHONE:
            return {.hasBonusText = player && !player->is_clear_solo && !player->is_clear_multi};
        default:
            return {};
    }
}

void View::Setup() {
    Setup("", "", {}, Dialog::Size::Default, true, {});
    // The player has to pick one of the two buttons, so the other ways out are shut;
    // Control::OnClickClose is empty for the same reason.
    SetEnabledCloseButton(false);
    SetEnabledWallTap(false);
    Game().view->foreView->ActiveWaiting(false);
}

void View::ShowStamina() {
    const auto& user = Context::data().user;
    if (!user || !user->ap_info) return;
    const Http::User::ApInfo& stamina = *user->ap_info;
    txtHasAp->SetText(std::to_string(stamina.ap) + TextTable::GetText("common_slash") + std::to_string(stamina.ap_max));
    // The gauge is optional, and a maximum of 0 would divide by zero. 30 of 120 fills a quarter.
    if (stmGauge && stamina.ap_max > 0)
        stmGauge->SetFillAmount(static_cast<float>(stamina.ap) / static_cast<float>(stamina.ap_max));
}

void View::ShowCost(const Model& model) {
    const bool isAp = model.IsConsumptionAp();
    objApRoot->SetActive(isAp);
    _itemConsumptionRoot->gameObject->SetActive(!isAp);
    // Emptied first, because ShowItemShortage below may fill it again.
    _notice->SetText("");
    const auto item = model.ConsumptionItem();
    const std::string resource = isAp ? "体力" : item ? item->master->item_name : "";
    const char* key = Party().IsAlive() ? "battle_popup_disconnect_info" : "battle_popup_disconnect_info_dead";
    txtMessage->SetText(model.reason + "\n" + TextTable::GetText(key, {resource}));
    if (isAp) return ShowApCost(model);
    _itemConsumptionRoot->Show(model.Quest().ap_item_id, model.HasItemCount());
    // Enabled afresh on each showing, since an earlier shortage may have switched it off.
    btnChangeAlone->EnableButton(true);
    if (!model.IsRetryable()) ShowItemShortage(model);
}

// Also called from OnRefused, when the server finds too few items although IsRetryable had let the
// player try.
void View::ShowItemShortage(const Model& model) {
    const auto item = model.ConsumptionItem();
    btnChangeAlone->EnableButton(false);
    _notice->SetText(
        TextTable::GetText("battle_popup_disconnect_continue_item_less", {item ? item->master->item_name : ""}));
}

void View::ShowApCost(const Model& model) {
    const Http::Quest::QuestBase& quest = model.Quest();
    const auto player = Context::data().selectedBattleData->questData->individual;
    const Discount discount = Discount::Of(quest.discount_flg, player.get());
    txtDiscount->SetText(discount.hasBonusText ? TextTable::GetText("battle_popup_disconnect_bonus") : "");
    objDiscountBadge->SetActive(discount.hasBadge);
    txtUseAp->SetText(std::to_string(quest.ap));
    // Only a player whose own price differs from a full price of at least 1 sees the number run
    // down; for the others the full cost stays.
    if (quest.ap >= 1 && player && player->ap != quest.ap) StartRoutine(RunDown(quest.ap, player->ap));
}

Engine::Routine View::RunDown(int32_t from, int32_t to) {
    co_await Engine::Seconds{0.6f};
    txtUseAp->SetColor({1, 1, 0, 1});
    // A tenth of the distance, rounded up, so the run takes about ten frames at most. From 25 to 0
    // the step is 3: 22, 19 and so on down to 1, and the line after the loop sets the exact 0. If
    // the target is higher than the start, the loop is skipped and the target appears at once.
    const int32_t step = (std::abs(from - to) + 9) / 10;
    for (int32_t shown = from - step; shown > to; shown -= step) {
        txtUseAp->SetText(std::to_string(shown));
        co_await Engine::NextFrame{};
    }
    txtUseAp->SetText(std::to_string(to));
}

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    SetState(State::None);
}

void Control::OnStart() {
    // Runs at the start and again from None_Proc. Outside None the dialog isn't meant to stand, so
    // no view is made and the rest is skipped; a view that is already there just gets fresh
    // numbers.
    if (!view_ && mode_->isState(State::None))
        view_ = BattleDialog::Create<View>("Prefabs/Battle/btl_popup_ownerDisconnect");
    BattleDialog::CloseWindows();
    if (!view_) return;
    OwnView<View>()->ShowStamina();
    OwnView<View>()->ShowCost(Own<Model>());
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    // Should control come back after GoOn has run, the dialog closes again instead of asking a
    // second time.
    if (hasGoneOn) return OnClosed(0);
    if (!view_) return;
    OwnView<View>()->btnChangeAlone->onClick = [this] { OnClickChangeAlone(); };
    OwnView<View>()->btnRetire->onClick = [this] { OnClickRetire(); };
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    if (!view_) return;
    OwnView<View>()->btnChangeAlone->onClick = nullptr;
    OwnView<View>()->btnRetire->onClick = nullptr;
}

// Some dialogs tell their answer only after this one is on top again.
void Control::None_Proc() {
    // Waits until the view is gone and the scene plays again. OnStart must come first, as
    // StartControl wires the buttons of the view that it makes.
    if (view_ || scene_->state != Scene::State::Play) return;
    OnStart();
    StartControl();
}

void Control::OnClickChangeAlone() {
    // Re-entering with a fallen party leads to the continue offer. Where continuing isn't enabled,
    // that way is closed, and the click counts as giving up.
    if (!Game().IsEnableContinue && !Party().IsAlive()) return OnClickRetire();
    SetState(State::ReEntry);
}

void Control::OnClickRetire() {
    // A battle that is already won can't be given up, so the click is ignored.
    if (!Game().IsWin) SetState(State::Retire);
}

void Control::ReEntry_Init() {
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code,
                                                              const std::string& message) {
        // The reply may arrive after this dialog has been destroyed.
        if (!self) return;
        if (answer && code == 0) {
            self->OnReEntered();
        } else {
            self->OnRefused(code, message);
        }
    };
    Scenes::Common::Connect::RequestBattleEntryFromBattle(Own<Model>().Quest().quest_id, repository->selectedDeckNo(),
                                                          false, 0, false, true, 0, 0, answered, true, true);
}

void Control::OnReEntered() {
    using Keys = Setting::PrefsManager::BattleResume;
    // The resume settings have to describe the battle as it is now: this quest, played alone.
    Setting::PrefsManager::SetInt(Keys::QUEST_ID, Own<Model>().Quest().quest_id);
    for (const char* key : {Keys::MULTI_BATTLE, "is_multi"}) Setting::PrefsManager::SetBool(key, false);
    // A living party goes on at once. A fallen one gets the continue offer first, and GoOn waits
    // for its callback.
    if (Party().IsAlive()) {
        BattleDialog::AllowWindows();
        return GoOn();
    }
    const auto argument = std::make_shared<Continue::Argument>();
    argument->callback = [self = Engine::Ref<Control>(this)] {
        // The callback comes when the offer is gone, whatever the player chose, so its outcome is
        // read from the battle. The manager is tested first, so that the party isn't asked for
        // once the battle is gone.
        const bool isOver = !GameManager::Instance() || !Party().IsAlive();
        if (self && !isOver) self->GoOn();
    };
    SceneManager::AddScene("Battle.Continue", argument);
}

void Control::GoOn() {
    if (const auto execute = Own<Model>().execute) execute();
    Game().IsOpenDisconnectDialog = false;
    hasGoneOn = true;
    OnClosed(0);
}

void Control::OnRefused(int32_t code, const std::string& message) {
    if (code == ResCode::QUEST_ITEM_NOT_ENOUGH) {
        // The view still stands in this case, so the shortage can be marked on it and the player
        // can still retire.
        SetState(State::None);
        return OwnView<View>()->ShowItemShortage(Own<Model>());
    }
    // From here on something else takes the screen. Without a view, None_Proc rebuilds the dialog,
    // with the stamina of that moment, once the state is None and the scene plays again.
    DestroyView();
    switch (code) {
        case ResCode::USER_STAMINA_LESS:
            return SetState(State::Shop);
        case ResCode::USER_MAX_STAMINA_LESS:
            SetState(State::None);
            return Shortage::OpenStaminaShortage(code, message, {});
        case ResCode::USER_STAMINA_LESS_HAVE_AP_ITEM:
        case ResCode::USER_STAMINA_LESS_HAVE_CP:
            SetState(State::None);
            return Shortage::OpenStaminaRecovery({});
        default:
            break;
    }
    // For any other code the state stays ReEntry while the message is up, which keeps None_Proc
    // from bringing the question back; closing the message goes on to retiring.
    const auto retire = [self = Engine::Ref<Control>(this)](int32_t) {
        if (self) self->OnClickRetire();
    };
    SceneManager::AddScene("Common.Dialog", std::make_shared<Dialog::Argument>(
                                                "", TextTable::GetText("common_connect_failed"), retire,
                                                Dialog::Size::Medium, Dialog::Buttons{Dialog::Button::Close()}));
}

void Control::Shop_Init() {
    // The state stays Shop until the player returns; None then shows the offer anew.
    Continue::Control::OpenShop([self = Engine::Ref<Control>(this)] {
        if (self) self->SetState(State::None);
    });
}

void Control::Retire_Init() {
    SetState(State::None);  // from where the player can ask again after a refusal
    BattleDialog::Retire(true, [self = Engine::Ref<Control>(this)] {
        // Only the view depends on this Control. The hint opens even if the Control is gone by
        // then.
        if (self) self->DestroyView();
        BattleDialog::OpenHint();
    });
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().reason = argument->reason;
    Own<Model>().execute = argument->execute;
}

}  // namespace Ivra::Scenes::Battle::Continue::Disconnect

REGISTER_COMPONENT(Ivra::Scenes::Battle::Continue::Disconnect::ConsumptionView)
REGISTER_COMPONENT(Ivra::Scenes::Battle::Continue::Disconnect::View)
VIEW_TEMPLATE("Prefabs/Battle/btl_popup_ownerDisconnect", Ivra::Scenes::Battle::Continue::Disconnect::View)
REGISTER_SCENE(Ivra::Scenes::Battle::Continue::Disconnect)
