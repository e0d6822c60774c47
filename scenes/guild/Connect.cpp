#include "scenes/guild/Connect.h"

#include "api/chat/Chat.h"
#include "api/guild/Guild.h"
#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Guild {

using Map::MainMenuView;
using Util::Context;
using TextTable = ZLKIT::Text::Manager;

namespace {

constexpr int32_t kMember = 2;                         // and above: GuildData::status
constexpr int32_t kRestartCodes[] = {70000, 70008};

int32_t GuildId() {
    const auto& user = Context::data().user;
    return user ? user->guild_id : 0;
}

int64_t LastMessageTime() {
    const MainMenuView* const menu = MainMenuView::GetInstance();
    return menu ? menu->LastChatRequestTime : 0;
}

void SetAutoUpdate(bool isOn) {
    if (MainMenuView* const menu = MainMenuView::GetInstance()) menu->SetAutoUpdateChat(isOn);
}

}  // namespace

void Connect::RequestGuildData(Callback<Http::Guild::GuildTopResponse> callback) {
    const auto answered = [callback = std::move(callback)](const auto& answer, int32_t code, const std::string& message) {
        if (std::ranges::find(kRestartCodes, code) != std::end(kRestartCodes)) return Restart();
        if (answer && GuildId() > 0 && answer->guild_data && answer->guild_data->status < kMember) return SayRemoved();
        callback(answer, code, message);
    };
    IVKT::Common::Connect::Request(Http::Guild::GuildTopRequest::Create(GuildId()), answered);
}

void Connect::SayRemoved() {
    Context::data().UpdateGuildId(0);
    SetAutoUpdate(false);
    auto button = Common::Dialog::Button::Close();
    button.text = TextTable::GetText("error_forced_title_btn");
    button.onClick = &Restart;
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog", std::make_shared<Common::Dialog::Argument>(
                             TextTable::GetText("error_forced_title"), TextTable::GetText("error_forced_title_msg"),
                             nullptr, Common::Dialog::Size::Medium, false, Common::Dialog::Buttons{button}));
}

void Connect::Restart() {
    Common::CommonServices::current.closeMenus();
    ZLKIT::Scene::Manager::ChangeSceneNoReturn("Boot");
}

void Connect::RequestChatEntry(std::function<void()> callback) {
    if (!Context::GetAcceptGuildChat()) {
        if (callback) callback();
        return;
    }
    IVKT::Common::Connect::Request(Http::Chat::ChatEntryRequest::Create(),
                                   [callback = std::move(callback)](const auto& answer, int32_t, const std::string&) {
                                       if (answer) RequestChatStart(answer->key, callback);
                                   });
}

void Connect::RequestChatStart(const std::string& key, std::function<void()> callback) {
    IVKT::Common::Connect::Request(Http::Chat::ChatStartRequest::Create(key),
                                   [callback = std::move(callback)](const auto& answer, int32_t, const std::string&) {
                                       if (!answer) return;
                                       RequestChatLog(ChatLogRequestType::All);
                                       SetAutoUpdate(true);
                                       if (callback) callback();
                                   });
}

void Connect::RequestChatLog(ChatLogRequestType type, ChatCallback callback) {
    MainMenuView* const menu = MainMenuView::GetInstance();
    if (type == ChatLogRequestType::All && menu && Context::GetAcceptGuildChat()) menu->ClearChatMessageList();
    Send(ChatMsgType::Poll, "", 0, LastMessageTime(), std::move(callback));
}

void Connect::RequestChat(const std::string& message, ChatCallback callback) {
    Send(ChatMsgType::Normal, message, 0, LastMessageTime(), std::move(callback));
}

void Connect::RequestChatMulti(int64_t roomId, ChatCallback callback) {
    Send(ChatMsgType::Multi, TextTable::GetText("guild_chat_multi_guild_info"), roomId, LastMessageTime(),
         std::move(callback));
}

void Connect::Send(ChatMsgType type, const std::string& message, int64_t value, int64_t since, ChatCallback callback) {
    if (!callback) callback = [](const auto&, int32_t, const std::string&) {};
    if (!Context::GetAcceptGuildChat()) return callback(nullptr, ChatNotAccepted, "");
    const auto answered = [callback = std::move(callback)](const auto& answer, int32_t code, const std::string& text) {
        if (answer) {
            Context::data().IsUpdateProfile = false;
            UpdateMainMenu(answer->chat, static_cast<float>(answer->interval));
        } else if (code == NoLongerMember) {
            Context::data().UpdateGuildId(0);
            Restart();
        }
        callback(answer, code, text);
    };
    const auto call = Http::Chat::ChatRequest::Create("wc", -1, message, static_cast<int32_t>(type), value, since,
                                                      Context::data().IsUpdateProfile);
    IVKT::Common::Connect::Request(call, answered, false, false, type != ChatMsgType::Poll);
}

void Connect::UpdateMainMenu(const std::vector<std::shared_ptr<Http::Chat::SCChatData>>& messages, float interval) {
    MainMenuView* const menu = MainMenuView::GetInstance();
    if (!menu) return;
    if (!messages.empty()) menu->SetChatMessageList(messages);
    menu->ChatInterval = interval;
}

}  // namespace Ivra::Scenes::Guild
