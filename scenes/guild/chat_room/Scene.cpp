/*
 * Shows the guild's messages, sends new ones and leads from an invitation into its quest room. The
 * View exists once at a time and is filled by SetupChatList with messages it shares with the main
 * menu. A tap travels from the item's button through onClickChat and onClickChatItem to Control,
 * which listens only between StartControl and StopControl. If the room can't be entered, a
 * callback strikes it from the messages, and their items are drawn again.
 */
#include "scenes/guild/chat_room/Scene.h"

#include <algorithm>

#include "api/base/Rules.h"
#include "api/chat/Chat.h"
#include "api/user/User.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/Static.h"
#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Canvas.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/guild/Connect.h"
#include "scenes/guild/Guild.h"
#include "scenes/guild/Util.h"
#include "scenes/quest_rooms/room/Argument.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Guild::ChatRoom {

using Ivra::Util::Context;
using Map::MainMenuView;
using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;

namespace {

// Also the place of its template in the table below: entry 2 is the multi item.
constexpr int32_t kInvitation = 2;

// By msg_type.
constexpr const char* kItemTemplates[] = {"Prefabs/Guild/guild_chat_item", "Prefabs/Guild/guild_chat_item",
                                          "Prefabs/Guild/guild_chat_multi_item", "Prefabs/Guild/guild_chat_item_system",
                                          "Prefabs/Guild/guild_chat_item_system"};

bool IsOwn(const Http::Chat::SCChatData& message) { return message.user_public_id == Context::data().user->user_id; }

// nullptr when this client doesn't know the quest of an invitation.
std::shared_ptr<Common::QuestData> QuestOf(const RoomPtr& room) {
    // A message whose room has been cleared by UpdateErrorRoomData ends up here as well, and is
    // then treated like one with an unknown quest.
    return room ? Context::data().GetQuestData(static_cast<int32_t>(room->quest_id)) : nullptr;
}

std::string TextOf(const Http::Chat::SCChatData& message) {
    if (message.msg_type != kInvitation) return message.msg;
    const auto quest = QuestOf(message.room_data);
    // The quest is named only in invitations from others. The player's own, and those whose quest
    // can't be found, get the general text.
    if (!quest || IsOwn(message)) return TextTable::GetText("guild_chat_multi");
    return TextTable::GetText("guild_chat_multi_guild", {quest->master->quest_name});
}

}  // namespace

ChatItemView* ChatItemView::Create(Engine::Transform* parent, MessagePtr message) {
    // The cast turns a negative type into a huge number, so the one test below covers both ends.
    // With five templates, types 0 to 4 pass, while 5 and -1 give nullptr.
    const auto type = static_cast<size_t>(message->msg_type);
    if (type >= std::size(kItemTemplates)) return nullptr;
    ChatItemView* const item = Engine::Resources::LoadTemplate(kItemTemplates[type])->Instantiate<ChatItemView>(parent);
    // Has to come before Setup, which reads the message.
    item->chat_data = std::move(message);
    item->Setup();
    for (const auto& button : item->btns) {
        button->onClick.AddListener(item, [item] {
            // The callback is looked up at the tap, because SetupChatList sets it only after
            // Create has returned. It is copied first, so it outlives a change of onClickChat
            // during the call.
            if (const auto callback = item->onClickChat) callback(item->chat_data);
        });
    }
    return item;
}

// Runs once from Create and again when the room of an invitation has been cleared, so it must be
// able to repeat on the same item.
void ChatItemView::Setup() {
    const bool isOwn = IsOwn(*chat_data);
    const Contents& shown = isOwn ? contentntsMyelf : contentntsOther;
    // Some templates look the same for both.
    for (const Contents* contents : {&contentntsMyelf, &contentntsOther}) contents->root->SetActive(false);
    // Has to follow the loop: where both sides share one root, the loop has just switched it off.
    shown.root->SetActive(true);
    if (shown.iconImg) Util::ShowIcon(shown.iconImg, chat_data->user_icon);
    shown.nameTxt->SetText(chat_data->user_name);
    shown.dateTxt->SetText(Ivra::Util::DateTimeExtension::FromUnixTime(chat_data->msg_ts).ToString("yyyy/MM/dd HH:mm"));
    shown.msgTxt->SetText(TextOf(*chat_data));
    // The template is drawn for one line. What lies in it grows along.
    const float more = shown.msgTxt->PreferredHeight() - shown.msgTxt->transform->GetRect().height;
    // The item grows by what the text lacks and never shrinks. A text that needs 60 in a field of
    // 20 makes an item of 100 into one of 140.
    const Engine::Vector2 size = transform->Size();
    if (more > 0) transform->SetSize({size.x, size.y + more});
}

// Returns the view that is already there, if any, so the input listener is added once for each
// view.
View* View::Create() {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/Guild/guild_chat_room", nullptr, "Guild");
    View& view = *instance;
    view.btnSendMsg->txt->SetText(TextTable::GetText("guild_chat_send"));
    view.inputFieldMsg->onValidateInput = &Util::OnValidate;
    view.inputFieldMsg->onValueChanged.AddListener(&view, [&view](const std::string&) { view.OnInputChanged(); });
    // Called by hand because nothing has been typed yet. It sets the counter and the send button
    // for the field as it starts.
    view.OnInputChanged();
    return instance;
}

void View::OnInputChanged() {
    // The length is counted in UTF-16 units, so a character such as an emoji takes two. The
    // minimum keeps the counter from going below zero: with a limit of 100, 30 units leave 70 and
    // 120 leave 0.
    const std::string& text = inputFieldMsg->GetText();
    txtRemainNum->SetText(
        std::to_string(Rules::kLongestChatMessage - std::min(Rules::kLongestChatMessage, Engine::Utf16Length(text))));
    btnSendMsg->EnableButton(!isSending_ && !Util::IsNullString(text));
}

// Goes through OnInputChanged, so that the end of sending enables the button only if there is
// something to send.
void View::SetSending(bool isSending) {
    isSending_ = isSending;
    OnInputChanged();
}

// Builds the whole list anew. The old items are taken out of the member before they are destroyed,
// so it doesn't go on holding them.
void View::SetupChatList(const std::vector<MessagePtr>& messages) {
    for (const auto& item : std::exchange(chat_item_view_list, {})) {
        item->gameObject->SetActive(false);  // takes no room below
        Engine::SceneObject::Destroy(item->gameObject);
    }
    for (const MessagePtr& message : messages) {
        ChatItemView* const item = ChatItemView::Create(scroll->content, message);
        if (!item) continue;
        // Asks for onClickChatItem at the tap. Items can therefore be made before StartControl has
        // set it, and they do nothing after StopControl has cleared it.
        item->onClickChat = [this](const MessagePtr& tapped) {
            if (const auto callback = onClickChatItem) callback(tapped);
        };
        chat_item_view_list.emplace_back(item);
    }
    // Counts items and not messages, since those of an unknown kind were skipped above.
    empty->SetActive(chat_item_view_list.empty());
    ScrollDown();
}

// The newest message is the lowest.
void View::ScrollDown() {
    Engine::Canvas::ForceUpdate();  // only the layout knows its place
    // Otherwise a scroll still in motion could carry the list away from the position set next.
    scroll->StopMovement();
    scroll->SetVerticalNormalisedPosition(0);
}

void View::UpdateErrorRoomData(int64_t roomId) {
    for (const auto& item : chat_item_view_list) {
        // A reference into the shared message, so clearing it also holds for later lists made from
        // the same message. The loop runs on to the end, because several messages may invite to
        // one room.
        RoomPtr& room = item->chat_data->room_data;
        if (!room || room->room_id != roomId) continue;
        room = nullptr;
        // The quest can't be found any more, so the item now shows the general text.
        item->Setup();
    }
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    MainMenuView* const menu = MainMenuView::GetInstance();
    if (!menu) return;
    view_->SetupChatList(menu->GetChatMessageList());
    if (!menu->GetAutoUpdateChat()) Connect::RequestChatEntry();
}

// The close button is attached before the test of the chat setting, so it is ready even when the
// dialog below opens. Whatever button ends that dialog, the player leaves the room.
void Control::StartControl() {
    view_->btnClose->onClick = [this] { OnBackScene(); };
    view_->btnSendMsg->onClick = [this] { OnClickSendMsg(); };
    view_->onClickChatItem = [this](const MessagePtr& message) { OnClickChatItem(message); };
    if (Context::GetAcceptGuildChat()) return;
    Util::OpenDialog("guild_chat_outage_confirm_title", "guild_chat_outage_confirm", {},
                     [self = Engine::Ref<Control>(this)](int32_t) {
                         if (self) self->OnBackScene();
                     },
                     {Common::Dialog::Button::Cancel()});
}

void Control::StopControl() {
    if (!view_) return;
    view_->btnClose->onClick = view_->btnSendMsg->onClick = nullptr;
    view_->onClickChatItem = nullptr;
}

void Control::OnBackScene() {
    // Drops the handlers first, so that another tap can't go back a second time.
    StopControl();
    SceneManager::BackSceneResultNothing();
    Guild::View::Refresh();
}

void Control::OnOverrideDestroy() {
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
}

void Control::OnClickSendMsg() {
    const std::string text = Util::CheckNewLine(view_->inputFieldMsg->GetText());
    // Tests the text again after CheckNewLine, since the button was enabled for the text as typed.
    if (Util::IsNullString(text)) return;
    view_->SetSending(true);
    Connect::RequestChat(text, [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
        if (!self || !self->view_) return;
        // After a failure the text stays for another try. The field is emptied before SetSending,
        // which sets the button by what the field then holds.
        if (answer) self->view_->inputFieldMsg->SetText("");
        self->view_->SetSending(false);
    });
}

void Control::OnClickChatItem(const MessagePtr& message) {
    if (message->msg_type != kInvitation) return;
    // Without a quest the room can't be set up. This catches both an unknown quest and a room that
    // was cleared earlier.
    if (QuestOf(message->room_data)) return EnterRoom(message->room_data);
    Util::OpenDialog("guild_chat_multi_expired_title", "guild_chat_multi_expired");
}

// The room's quest must be known, as OnClickChatItem has made sure.
void Control::EnterRoom(const RoomPtr& room) {
    constexpr int32_t kIsFull = 32765;  // somebody may leave it again
    const auto argument = std::make_shared<Map::Quest::Multi::Room::Argument>();
    argument->quest_select = std::make_shared<Common::QuestSelect>();
    argument->quest_select->SetQuestData(QuestOf(room));
    argument->room = room;
    argument->isGuild = true;
    // Only a positive code other than kIsFull strikes the room: 1 does, while 0 and 32765 leave
    // the invitation as it is. The id is copied, so the callback doesn't depend on the room
    // object.
    argument->callback = [self = Engine::Ref<Control>(this), id = room->room_id](int32_t code) {
        if (self && self->view_ && code > 0 && code != kIsFull) self->view_->UpdateErrorRoomData(id);
    };
    SceneManager::AddScene("Map.Quest.Multi.Room", argument);
}

void Scene::OnStartControl() {
    enableBack = true;
    control_->StartControl();
}

void Scene::OnStopControl() {
    enableBack = false;
    control_->StopControl();
}

}  // namespace Ivra::Scenes::Guild::ChatRoom

REGISTER_COMPONENT(Ivra::Scenes::Guild::ChatRoom::ChatItemView)
REGISTER_COMPONENT(Ivra::Scenes::Guild::ChatRoom::View)
VIEW_TEMPLATE("Prefabs/Guild/guild_chat_room", Ivra::Scenes::Guild::ChatRoom::View)
REGISTER_SCENE(Ivra::Scenes::Guild::ChatRoom)
