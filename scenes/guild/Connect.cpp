/*
 * Sends the guild's and the chat's requests and hands the answers to the main menu, the chat room
 * and the guild's page. The chat starts as a chain: RequestChatEntry fetches a key,
 * RequestChatStart sends it, and FollowChat waits for the menu and asks for the log. Polls go
 * through SendQuietly and posted messages through the shared Connect::Request, but both end in
 * CallbackChatRequest, which sets the time until the next poll and notices a lost membership. They
 * also share the IsUpdateProfile flag, which a request takes and a failure gives back.
 */
#include "scenes/guild/Connect.h"

#include <algorithm>

#include "api/chat/Chat.h"
#include "api/guild/Guild.h"
#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/CommonServices.h"
#include "scenes/guild/Guild.h"
#include "scenes/guild/Util.h"
#include "scenes/guild/chat_room/Scene.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Guild {

using Ivra::Util::Context;
using Map::MainMenuView;
using TextTable = ZLKIT::Text::Manager;

namespace {

constexpr int32_t kRestartCodes[] = {70000, 70008};
constexpr float kFirstPause = 10, kLongestPause = 300;  // seconds after calls that have failed

int32_t GuildId() {
    const auto& user = Context::data().user;
    return user ? user->guild_id : 0;
}

void SetAutoUpdate(bool isOn) {
    if (MainMenuView* const menu = MainMenuView::GetInstance()) menu->SetAutoUpdateChat(isOn);
}

// Each failure makes the next pause longer.
float NextPause(bool hasWorked) {
    // Returns the stored pause and stores the next: failures in a row give 10, 20, 40, 80, 160,
    // 300 and 300 again. A success stores 10, so the next failure starts over.
    static float pause = kFirstPause;
    const float next = hasWorked ? kFirstPause : std::min(pause * 2, kLongestPause);
    return std::exchange(pause, next);
}

Engine::Routine ExitInNextFrame(std::shared_ptr<ZLKIT::Http::Request> request) {
    // The wait lets the handler that started this routine return before the request is ended. The
    // by-value parameter keeps the request alive meanwhile.
    co_await Engine::NextFrame{};
    request->Exit();
}

// The main menu takes the news and asks for more. Whoever comes from the title or a battle enters the chat before there
// is one.
Engine::Routine FollowChat() {
    while (!MainMenuView::GetInstance()) co_await Engine::NextFrame{};
    // This comes after the wait because without a menu there would be no list to clear, and
    // SetAutoUpdate would do nothing.
    Connect::RequestChatLog(Connect::ChatLogRequestType::All);
    SetAutoUpdate(true);
}

// For a call that the player hasn't asked for. Whatever goes wrong, no dialog tells it.
template <class Call>
void SendQuietly(const std::shared_ptr<Call>& call,
                 std::function<void(const std::shared_ptr<typename Call::ResponseType>&, int32_t code)> answered) {
    // answered gets the response with code 0, or null with the error's code, or null with
    // CONNECTION_ERROR for the three failures below.
    call->onSuccess.Add([answered](const auto& response) {
        IVKT::Common::Connect::DelegateOnSuccess(response, {});
        answered(std::static_pointer_cast<typename Call::ResponseType>(response), 0);
    });
    call->onError.Add([answered](int32_t code, const std::string&) { answered(nullptr, code); });
    for (auto* const failed : {&call->onUnavailable, &call->onClientError, &call->onTimeout}) {
        failed->Add([answered](const auto& request) {
            ZLKIT::Http::Manager::Instance()->StartRoutine(ExitInNextFrame(request));
            answered(nullptr, CommonResCode::CONNECTION_ERROR);
        });
    }
}

}  // namespace

// The callback isn't called when a restart code or a removal is found, so a caller can't count on
// it after every request.
void Connect::RequestGuildData(Callback<Http::Guild::GuildTopResponse> callback) {
    const auto answered = [callback = std::move(callback)](const auto& answer, int32_t code,
                                                           const std::string& message) {
        if (std::ranges::find(kRestartCodes, code) != std::end(kRestartCodes)) return Restart();
        const auto guild = answer ? answer->guild_data : nullptr;
        // With guild id 7, a status below Member means that the player has been removed. With id 0
        // the same status passes on to the callback, since there was no membership to lose.
        if (guild && GuildId() > 0 && guild->status < Position::Member) return SayRemoved();
        callback(answer, code, message);
    };
    IVKT::Common::Connect::Request(Http::Guild::GuildTopRequest::Create(GuildId()), answered);
}

void Connect::SayRemoved() {
    // Cleared first, so that later answers fail the GuildId() > 0 tests and don't announce the
    // removal again.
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
    ZLKIT::Scene::Manager::StartAnew("Boot");
}

void Connect::RequestChatEntry() {
    if (!Context::GetAcceptGuildChat()) return;
    SendQuietly(Http::Chat::ChatEntryRequest::Create(), [](const auto& answer, int32_t) {
        if (answer) RequestChatStart(answer->key);
    });
}

void Connect::RequestChatStart(const std::string& key) {
    SendQuietly(Http::Chat::ChatStartRequest::Create(key), [](const auto& answer, int32_t) {
        if (!answer) return;
        // The handle is static so that a new start stops a FollowChat still waiting for the menu;
        // two of them would each clear and request the log.
        static Engine::RoutineHandle following;
        following.Stop();
        following = ZLKIT::Http::Manager::Instance()->StartRoutine(FollowChat());
    });
}

std::shared_ptr<Http::Chat::ChatRequest> Connect::MakeChatRequest(ChatMsgType type, const std::string& message,
                                                                  int64_t value, bool isUpdateProfile) {
    const MainMenuView* const menu = MainMenuView::GetInstance();
    return Http::Chat::ChatRequest::Create("wc", -1, message, static_cast<int32_t>(type), value,
                                           menu ? menu->LastChatRequestTime : 0, isUpdateProfile);
}

void Connect::RequestChatLog(ChatLogRequestType type) {
    if (!Context::GetAcceptGuildChat()) return;
    MainMenuView* const menu = MainMenuView::GetInstance();
    if (type == ChatLogRequestType::All && menu) menu->ClearChatMessageList();
    if (menu) menu->ChatInterval = kFirstPause;  // unless the answer names another time
    // Takes the flag and clears it, so that one request carries it. If that request fails,
    // CallbackChatRequest sets it again for the next.
    const bool isUpdateProfile = std::exchange(Context::data().IsUpdateProfile, false);
    SendQuietly(MakeChatRequest(ChatMsgType::Poll, "", 0, isUpdateProfile),
                [isUpdateProfile](const auto& answer, int32_t code) {
                    CallbackChatRequest(answer, code, "", isUpdateProfile, {});
                });
}

void Connect::RequestChat(const std::string& message, ChatCallback callback) {
    Post(ChatMsgType::Normal, message, 0, std::move(callback));
}

void Connect::RequestChatMulti(int64_t roomId, ChatCallback callback) {
    Post(ChatMsgType::Multi, TextTable::GetText("guild_chat_multi_guild_info"), roomId, std::move(callback));
}

void Connect::Post(ChatMsgType type, const std::string& message, int64_t value, ChatCallback callback) {
    // Unlike a poll, a refused post is reported, and before Post returns. The flag below is taken
    // after this check, or a refusal would lose it.
    if (!Context::GetAcceptGuildChat()) {
        if (callback) callback(nullptr, ChatNotAccepted, "");
        return;
    }
    const bool isUpdateProfile = std::exchange(Context::data().IsUpdateProfile, false);
    const auto answered = [isUpdateProfile, callback = std::move(callback)](const auto& answer, int32_t code,
                                                                            const std::string& text) {
        CallbackChatRequest(answer, code, text, isUpdateProfile, callback);
    };
    IVKT::Common::Connect::Request(MakeChatRequest(type, message, value, isUpdateProfile), answered);
}

void Connect::CallbackChatRequest(const std::shared_ptr<Http::Chat::ChatResponse>& answer, int32_t code,
                                  const std::string& message, bool isUpdateProfile, const ChatCallback& callback) {
    // Called after a success too, which resets the pause; the result is used for failures alone,
    // as an answer brings its own interval.
    const float pause = NextPause(answer != nullptr);
    if (answer) {
        UpdateMainMenu(answer->chat, static_cast<float>(answer->interval));
    } else {
        // An |= and not an =, because the flag may have been set anew while the request was under
        // way.
        Context::data().IsUpdateProfile |= isUpdateProfile;  // nobody has heard of it yet
        UpdateMainMenu({}, pause);
    }
    // The id is cleared below, so further answers with this code don't restart again. Until
    // withdrawal has expired, the code isn't taken for a removal.
    if (code == NoLongerMember && GuildId() > 0 && withdrawal.expired()) {
        Context::data().UpdateGuildId(0);
        if (MainMenuView::GetInstance()) Restart();  // a battle that has begun meanwhile goes on
    }
    if (callback) callback(answer, code, message);
}

// Somebody has come or gone, which the guild's page shows.
void Connect::RefreshGuild() {
    if (!View::IsOnShow()) return;
    SendQuietly(Http::Guild::GuildTopRequest::Create(GuildId()), [](const auto& answer, int32_t) {
        if (answer && answer->guild_data) View::Update(answer->guild_data);
    });
}

void Connect::UpdateMainMenu(const std::vector<std::shared_ptr<Http::Chat::SCChatData>>& messages, float interval) {
    MainMenuView* const menu = MainMenuView::GetInstance();
    if (!menu) return;
    if (!messages.empty()) menu->SetChatMessageList(messages);
    menu->ChatInterval = interval;
    ChatRoom::View* const room = ChatRoom::View::GetInstance();
    // The room gets the menu's list and not just the new messages, so the menu must take them
    // first.
    if (room && !messages.empty()) room->SetupChatList(menu->GetChatMessageList());
    constexpr int32_t kOfSystem = 3;  // and above
    // Types {0, 1, 2} leave the guild's page alone; {0, 3, 3} refreshes it, once for the whole
    // batch.
    if (std::ranges::any_of(messages, [](const auto& message) { return message->msg_type >= kOfSystem; }))
        RefreshGuild();
}

}  // namespace Ivra::Scenes::Guild
