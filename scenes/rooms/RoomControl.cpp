#include "scenes/rooms/RoomControl.h"

#include <algorithm>

#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/net/device/NativePlugin.h"
#include "framework/ui/effects/ColorEffects.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/dialog_error/Model.h"
#include "scenes/detail/Argument.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Common {

using TextTable = ZLKIT::Text::Manager;

void RoomControl::SetAutoUpdateChat(bool isOn) {
    if (auto* const menu = Map::MainMenuView::GetInstance()) menu->SetAutoUpdateChat(isOn);
}

void RoomControl::OpenCharaDetail(const std::shared_ptr<CardData>& card) {
    if (!card) return;
    const Charadetail::Options options{.card = card, .disableModeShift = true, .enableInfoButton = true};
    ZLKIT::Scene::Manager::AddScene("Common.Charadetail", std::make_shared<Charadetail::Argument>(options));
}

void RoomControl::ShowName(const UserProperty& member, Engine::Text& name) {
    constexpr Engine::Color kInk{0.17f, 0.16f, 0.2f};
    const auto& user = Util::Context::data().user;
    const bool isOwn = user && user->user_id == member.id;
    name.SetText(isOwn ? TextTable::GetText("multi_room_my_name") : member.name);
    name.SetColor(isOwn ? Engine::Color{} : kInk);
    if (auto* const glow = name.GetComponent<UiEffect::GradientColor>()) glow->SetEnabled(isOwn);
}

void RoomControl::OpenDialog(const std::string& title, const std::string& message, Dialog::Buttons buttons,
                             Dialog::Closed closed) {
    const auto tell = [self = Engine::Ref<RoomControl>(this), closed = std::move(closed)](int32_t index) {
        if (self && closed) closed(index);
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(title, message, tell, Dialog::Size::Medium, false, std::move(buttons)));
}

void RoomControl::Ask(const std::string& title, const std::string& message, const char* no, const char* yes,
                      std::function<void()> agreed) {
    Dialog::Buttons buttons = Dialog::Button::OkCancel();
    buttons[0].text = TextTable::GetText(no);
    buttons[1].text = TextTable::GetText(yes);
    OpenDialog(title, message, std::move(buttons), [agreed = std::move(agreed)](int32_t index) {
        if (index == 1) agreed();
    });
}

void RoomControl::AskToCloseRoom(std::function<void()> agreed) {
    Ask(TextTable::GetText("common_confirm"), TextTable::GetText("multi_create_close"), "common_close",
        "button_room_close", std::move(agreed));
}

void RoomControl::AskToOpenRoom(std::function<void()> agreed) {
    Ask(TextTable::GetText("multi_room_open_title"), TextTable::GetText("multi_room_open_msg_01"), "common_stop",
        "multi_room_recruit_all_user_btn", std::move(agreed));
}

void RoomControl::CopyPassword(const std::string& password) {
    ZLKIT::Common::NativePlugin::Clipboard::SetTextToClipboard(password);
    OpenDialog(TextTable::GetText("multi_room_password_title"), TextTable::GetText("multi_room_password_msg_01"),
               {Dialog::Button::Close()}, {});
}

void RoomControl::RemoveSyncEvent() {
    room_->RemoveLeaveEvent();
    room_->RemoveDisconnectEvent();
    room_->RemoveTerminateEvent();
}

void RoomControl::LeaveSession() {
    IVKT::Scene::UI::Indicator::Stop(true);
    RemoveSyncEvent();
    room_->Disconnect(true);
}

void RoomControl::CloseWhatIsAbove() {
    using ZLKIT::Scene::Manager;
    const auto isRoom = [this](const Manager::Entry& entry) { return entry->scene.get() == scene_.get(); };
    if (std::ranges::none_of(Manager::StackList(), isRoom)) return;
    CloseAllPopUp({scene_->sceneId.name});
    Manager::BackSceneResultNothing();
}

void RoomControl::SayOut(const char* titleKey, const char* messageKey) {
    CloseWhatIsAbove();
    OpenDialog(TextTable::GetText(titleKey), TextTable::GetText(messageKey), {Dialog::Button::Close()},
               [this](int32_t) { Close(); });
}

void RoomControl::ShowError(int32_t code, const std::string& message) {
    constexpr int32_t kIsTold = -1;  // the game server has refused the room, and the player has read why
    if (code == kIsTold && message.empty()) return Close();
    using Refusal = RoomRelay::WebSocket::Define::ErrorCode;
    const auto show = [this, code](const char* titleKey, const char* messageKey) {
        ShowError(code, TextTable::GetText(titleKey), TextTable::GetText(messageKey));
    };
    switch (code) {
        case static_cast<int32_t>(Refusal::RoomDoesNotExist):
        case static_cast<int32_t>(Refusal::NoRandomMatchFound):
        case RoomIsGone:
            return show("multi_room_empty_title", "multi_room_empty_msg");
        case MastarRoomClose:
            return show("multi_room_info", "multi_room_closed");
        case static_cast<int32_t>(Refusal::RoomIsFull):
            return show("multi_room_full_title", "multi_room_full_msg");
        case static_cast<int32_t>(Refusal::RoomNameIsAlreadyExists):
            return ShowError(code, TextTable::GetText("multi_room_info"), "同じルームが既に使用されています");
        default:
            if (message.empty()) return show("error_common_title", "error_common_msg");
            ShowError(code, TextTable::GetText("error_common_title"), message);
    }
}

void RoomControl::ShowError(int32_t code, const std::string& title, const std::string& message) {
    CloseWhatIsAbove();
    const bool isFatal = code < 0;
    const auto closed = [self = Engine::Ref<RoomControl>(this), isFatal](int32_t) {
        if (isFatal) return ZLKIT::Scene::Manager::StartAnew("Boot");
        if (self) self->Close();
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.DialogError",
        std::make_shared<DialogError::Argument>(title, message, nullptr, closed, code, Dialog::Size::Medium,
                                                isFatal ? Dialog::Button::ReStart() : Dialog::Button::Close()));
}

void RoomControl::Close() {
    isClosing_ = true;
    OnClosed(-1);
}

}  // namespace Ivra::Scenes::Common
