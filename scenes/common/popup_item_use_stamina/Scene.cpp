#include "scenes/common/popup_item_use_stamina/Scene.h"

#include "api/base/Rules.h"
#include "api/event/EventCalls.h"
#include "api/master/ItemDef.h"
#include "api/user/UserCalls.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Common::PopupItemUseStamina {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ItemUtil;

namespace {

constexpr int32_t kSmallGain = 100;

std::pair<int32_t, int32_t> PointsOf(RecoveryType type) {
    const Http::User::UserInfo& user = *Context::data().user;
    if (type == RecoveryType::Stamina)
        return user.ap_info ? std::pair(user.ap_info->ap, user.ap_info->ap_max) : std::pair(0, 0);
    const auto& library = user.library_point_info;
    return library ? std::pair(library->library_point, library->library_point_max) : std::pair(0, 0);
}

// What the server has left of the item.
void TakeOver(const std::shared_ptr<Http::User::Item>& item) {
    if (item && item->item_id != 0) Context::data().UpdateUserItem(item->item_id, item->num);
}

}  // namespace

View* View::Create(RecoveryType type) {
    constexpr const char* kPath = "Prefabs/_Common/Dialog/popup_item_stamina";
    return CreateReady<View>(kPath, [type](View& view) { view.SetupContent(type); });
}

void View::SetupContent(RecoveryType type) {
    const bool isStamina = type == RecoveryType::Stamina;
    const char* title = isStamina ? "quest_stamina_dialog_title" : "quest_manyoupoint_dialog_title";
    Setup(TextTable::GetText(title), "", {}, Dialog::Size::Default, {});
    txtConfirm->SetText(TextTable::GetText(isStamina ? "quest_stamina_dialog_msg" : "quest_manyoupoint_dialog_msg"));
    const int32_t most = PointsOf(type).second;
    Show(cp, type, ItemDef::RAINBOW_IVRA, Rules::kStaminaPrice, most);
    Show(full, type, isStamina ? ItemDef::GOD_BLUE_MAX : ItemDef::MANYOU_DAHA_MAX, 1, most);
    if (small.root) small.root->SetActive(isStamina);
    if (isStamina) Show(small, type, ItemDef::GOD_BLUE_100, 1, kSmallGain);
    if (objLibraryPointWarning) objLibraryPointWarning->SetActive(!isStamina);

    const bool isPoor = ItemUtil::GetItemPossessionNum(ItemDef::RAINBOW_IVRA) < Rules::kStaminaPrice;
    const auto currency = Context::data().GetItemData(ItemDef::RAINBOW_IVRA);
    txtLessItem->SetEnabled(isPoor);
    txtLessItem->SetText(
        TextTable::GetText("quest_entry_item_use_less", {currency ? currency->master->item_name : ""}));
}

void View::Show(const Way& way, RecoveryType type, int32_t itemId, int32_t price, int32_t gain) {
    const auto item = Context::data().GetItemData(itemId);
    const int32_t owned = ItemUtil::GetItemPossessionNum(itemId);
    const auto [points, most] = PointsOf(type);
    way.txtName->SetText(item ? item->master->item_name : "");
    way.txtResult->SetText(Engine::Format("{0} / {1}", {points + gain, most}));
    way.txtPossessionNum->SetText(PopupItemUseCommon::View::CountText(owned));
    way.txtUseNum->SetText(std::to_string(price));
    sprIcons[static_cast<size_t>(type)].ShowOn(*way.imgIconResult);
    Util::ImageResourceManager::LoadFromAB(ItemUtil::GetItemImagePath(item.get()), way.imgIcon);
    const bool isSmall = itemId == ItemDef::GOD_BLUE_100;
    way.btnExecute->Setup(TextTable::GetText(isSmall ? "quest_entry.recovery100" : "quest_entry.recovery"),
                          [this, itemId] {
                              if (const auto callback = onClickExec) callback(itemId);
                          });
    way.btnExecute->EnableButton(owned >= price);
}

void Control::OnStart() {
    if (!view_) view_ = View::Create(Own<Model>().recovery.type);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    if (isClose) return OnClickClose();
    OwnView<View>()->onClickExec = [this](int32_t itemId) { Recover(itemId); };
}

void Control::Recover(int32_t itemId) {
    OwnView<View>()->onClickExec = nullptr;  // one at a time
    const Engine::Ref<Control> self = this;
    if (Own<Model>().recovery.type == RecoveryType::TrialPoint) {
        const auto answered = [self](const auto& answer, int32_t, const std::string&) {
            if (answer) Context::data().user->library_point_info = answer->library_point_info;
            if (answer) TakeOver(answer->item);
            if (self) self->OnRecovered(answer != nullptr);
        };
        IVKT::Common::Connect::Request(Http::Event::RecoveryLibraryPointRequest::Create(itemId), answered, false);
        return;
    }
    // The server knows the paid currency by another number here.
    constexpr int32_t kForItem = 2, kForCurrency = 3, kCurrencyHere = ItemDef::AP_IVRA;
    const bool isPaid = itemId == ItemDef::RAINBOW_IVRA;
    const auto answered = [self](const auto& answer, int32_t, const std::string&) {
        if (answer) Context::data().user->ap_info = answer->ap_info;
        if (answer) TakeOver(answer->item);
        if (self) self->OnRecovered(answer != nullptr);
    };
    IVKT::Common::Connect::Request(
        Http::User::UserRecoverApRequest::Create(isPaid ? kForCurrency : kForItem, isPaid ? kCurrencyHere : itemId),
        answered, false);
}

void Control::OnRecovered(bool isDone) {
    isClose = true;
    if (!isDone) {
        // Maybe a dialog that tells why still lies on top.
        if (view_->onClosed) OnClickClose();
        return;
    }
    const Recovery& recovery = Own<Model>().recovery;
    const bool isStamina = recovery.type == RecoveryType::Stamina;
    const auto closed = [done = recovery.callbackExec](int32_t) {
        if (done) done();
    };
    const char* message = isStamina ? "quest_entry.recovery.msg" : "quest_entry.recovery.msg_mayoupoint";
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(TextTable::GetText("quest_entry.ok"), TextTable::GetText(message), closed,
                                           Dialog::Size::Medium, Dialog::Buttons{Dialog::Button::Close()}),
        {}, true);
}

void Control::OnBack() {
    if (Tutorial::TutorialManager::IsTutorialMainComplete()) Dialog::Control::OnBack();
}

void Control::OnOverrideDestroy() {
    Dialog::Control::OnOverrideDestroy();
    if (const auto closed = Own<Model>().recovery.callbackClose) closed();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().recovery = *argument;
}

}  // namespace Ivra::Scenes::Common::PopupItemUseStamina

REGISTER_COMPONENT(Ivra::Scenes::Common::PopupItemUseStamina::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/popup_item_stamina", Ivra::Scenes::Common::PopupItemUseStamina::View)
REGISTER_SCENE(Ivra::Scenes::Common::PopupItemUseStamina)
