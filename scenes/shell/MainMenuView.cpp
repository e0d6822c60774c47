/*
 * Keeps the single shared menu and joins its parts: tabs, map buttons, masks, shadow and chat
 * line. Create builds it and wires it once; each screen then calls SetState to light its tab and
 * clear away what belongs to the map. SetEnableMenus locks or frees the tabs and the map buttons
 * together. Every frame ages the lock against double taps and, if switched on, moves the chat's
 * polling one step. Messages that arrive are merged into a short queue, whose last one feeds the
 * chat line.
 */
#include "scenes/shell/MainMenuView.h"

#include <algorithm>

#include "api/chat/Chat.h"
#include "api/user/User.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/guild/Connect.h"
#include "scenes/guild/Util.h"
#include "scenes/shell/Entrance.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map {

using Tutorial::TutorialManager;
using Util::Context;

namespace {

constexpr float kChatPatience = 30;           // seconds until a request that got no answer is made again
constexpr int64_t kNewsAge = 10 * 60 * 1000;  // older messages are no news

}  // namespace

MainMenuView* MainMenuView::Create() {
    if (!instance) {
        // The instance is stored before Setup, and later calls return it without wiring the
        // buttons a second time.
        instance = ZLKIT::GUI::Manager::Create<MainMenuView>("Prefabs/_Common/UI/main_menu", nullptr, "mainMenu");
        instance->Setup();
    }
    return instance;
}

void MainMenuView::Setup() {
    setScreenMask(false);
    setMapMenuMask(false);
    MapShadowActive(false);
    footer_menu->Init();
    // During the tutorial the map menu and the chat line get no listeners here. Setup doesn't run
    // again until the menu has been closed and created anew.
    if (!TutorialManager::IsTutorialMainComplete()) return;
    map_menu->Init();
    ShowInfo("");
    if (infoBtn) infoBtn->onClick.AddListener(this, [this] { OnClickInfo(); });
}

void MainMenuView::Close() {
    if (instance) Engine::SceneObject::Destroy(instance->gameObject);
    instance = nullptr;
}

void MainMenuView::SetActive(bool isActive) {
    if (instance) instance->gameObject->SetActive(isActive);
}

void MainMenuView::SetEnableMenus(bool enable) {
    if (!instance) return;
    instance->footer_menu->SetEnableFooterMenu(enable);
    instance->map_menu->SetEnableMapMenu(enable);
}

void MainMenuView::SetState(State state) {
    gameObject->SetActive(true);
    MapShadowActive(false);
    footerState = state;
    footer_menu->FooterButtonState(state);
    if (state == State::Map) {
        // Without event progress the flag keeps its earlier value.
        if (const auto event = Context::data().getEventProgress()) isEventMap = event->isEvent();
        if (!TutorialManager::IsTutorialMainComplete()) return;
    } else if (state != State::None) {
        // Other screens lose the map's buttons and mask. On the map the buttons are left as they
        // are, and None touches neither.
        setMapMenuMask(false);
        map_menu->SetActiveBtnAll(false);
    }
    IVKT::Scene::UI::Indicator::Stop();
    ReStartInfo();
}

void MainMenuView::MapShadowActive(bool active, std::function<void()> closed) {
    shadow->SetActive(active);
    closeBtn->gameObject->SetActive(active);
    if (!active || !closed) return;
    // Otherwise the button would also run what an earlier window had left on it.
    closeBtn->onClick.Clear();
    closeBtn->onClick.Add([closed = std::move(closed)] {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        closed();
    });
}

void MainMenuView::MenuFlameIn(bool isIn) {
    if (!TutorialManager::IsTutorialMainComplete()) return;
    const auto slide = [this](const char* trigger, const char* opposite) {
        // A trigger stays set until a transition uses it, so a leftover one could send the menu
        // straight back.
        animator->ResetTrigger(opposite);
        animator->SetTrigger(trigger);
    };
    if (isIn) {
        slide("on_menu", "out_menu");
        // Sliding in always unlocks the menus. Sliding out is skipped when the menu is already out
        // or still moving, but the screen mask is set either way.
        SetEnableMenus(true);
    } else if (!animator->IsInState("main_menu_out") && !animator->IsInTransition()) {
        slide("out_menu", "on_menu");
        SetEnableMenus(false);
    }
    setScreenMask(!isIn);
}

void MainMenuView::SetInfoText(const Http::Chat::SCChatData& message) {
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    // A message of exactly ten minutes, 600000 ms, is already too old, and the line then keeps its
    // former text. A time of 0 means unknown and passes.
    if (message.msg_ts != 0 && message.msg_ts <= now - kNewsAge) return;
    ShowInfo(message.user_name + ":" + message.msg);
}

void MainMenuView::ShowInfo(const std::string& text) {
    infoView->gameObject->SetActive(!text.empty());
    infoView->SetText(text);
}

std::vector<std::shared_ptr<Http::Chat::SCChatData>> MainMenuView::GetChatMessageList() const {
    return {chat_message_queue.begin(), chat_message_queue.end()};
}

// Adds to the queue rather than replacing it. The messages must come oldest first, because the
// last one in the queue is taken as the newest without comparing times.
void MainMenuView::SetChatMessageList(const std::vector<std::shared_ptr<Http::Chat::SCChatData>>& messages) {
    constexpr int32_t kReplacesSender = 4;
    for (const auto& message : messages) {
        if (message->msg_type == kReplacesSender) {
            // With A1, B1, A2 in the queue, such a message from A leaves B1 and then the new one.
            // This runs before the check for known ones, so a repeat drops its own copy and moves
            // to the back.
            std::erase_if(chat_message_queue,
                          [&](const auto& other) { return other->user_public_id == message->user_public_id; });
        }
        const bool isKnown =
            std::ranges::any_of(chat_message_queue, [&](const auto& other) { return other->uid == message->uid; });
        if (isKnown) continue;
        chat_message_queue.push_back(message);
        // One message was added, so dropping one is enough to keep the limit.
        if (chat_message_queue.size() > Guild::Util::CacheChatNum) chat_message_queue.pop_front();
    }
    if (chat_message_queue.empty()) return;
    SetInfoText(*chat_message_queue.back());
    LastChatRequestTime = chat_message_queue.back()->msg_ts;
}

void MainMenuView::ClearChatMessageList() {
    chat_message_queue.clear();
    LastChatRequestTime = 0;
    ShowInfo("");
}

void MainMenuView::OnClickInfo() {
    if (footer_menu->EnableFooterMenu() && Context::data().user->guild_id > 0) Entrance::Open("Guild.ChatRoom");
}

bool MainMenuView::isLockEventExec() {
    if (isLock) return true;
    isLock = true;
    lockTimeCounter = 0;
    return false;
}

void MainMenuView::updateLock() {
    constexpr int MAX_FRAME = 5;
    // The counter starts at 0 and goes up once a frame: 1 to 5 keep the lock, 6 lifts it.
    if (isLock && ++lockTimeCounter > MAX_FRAME) isLock = false;
}

void MainMenuView::OnFrame() {
    updateLock();
    if (auto_update_chat) UpdateChat();
}

// Without a guild the state rests at None. Wait counts ChatInterval down and sends a request once
// it falls below zero. Request ends when ChatInterval has been set above zero again, or after 30
// seconds; in the second case it is still negative, so Wait asks again on the next frame.
void MainMenuView::UpdateChat() {
    const auto& user = Context::data().user;
    const bool hasGuild = user && user->guild_id > 0;
    switch (chat_status) {
        case ChatStatus::None:
            if (hasGuild) chat_status = ChatStatus::Wait;
            break;
        case ChatStatus::Wait:
            ChatInterval -= Engine::Time::Delta();
            if (ChatInterval >= 0) break;
            chat_status = hasGuild ? ChatStatus::Request : ChatStatus::None;
            chatPatience = kChatPatience;
            if (hasGuild) Guild::Connect::RequestChatLog(Guild::Connect::ChatLogRequestType::New);
            break;
        case ChatStatus::Request:
            chatPatience -= Engine::Time::Delta();
            if (ChatInterval > 0 || chatPatience < 0) chat_status = ChatStatus::Wait;
            break;
    }
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::MainMenuView)
VIEW_TEMPLATE("Prefabs/_Common/UI/main_menu", Ivra::Scenes::Map::MainMenuView)
