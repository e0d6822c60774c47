#include "api/chat/Chat.h"

#include "api/base/Rules.h"
#include "framework/net/http/ResCode.h"
#include "server/Relay.h"
#include "server/calls/home/Part.h"
#include "server/calls/rooms/Rooms.h"
#include "server/rules/Clock.h"
#include "server/rules/GuildTalk.h"
#include "server/rules/Guilds.h"
#include "server/rules/Secrets.h"
#include "server/rules/Users.h"

// The guilds' chat. Clients ask again and again for what is new.

using namespace Ivra::Http::Chat;

namespace {

constexpr int32_t kChatInterval = 5;  // seconds until a client asks again

// The room of an invitation while it can be entered.
std::shared_ptr<Ivra::Http::ActRoom::ActRoom> RoomOf(PlayerCall& call, int64_t id) {
    const ListedRoom* const room = call.records.Find<ListedRoom>(id);
    if (!room || !room->IsOpenTo(call.player) || !call.server.relay->IsOpen(std::to_string(id))) return nullptr;
    auto info = std::make_shared<Ivra::Http::ActRoom::ActRoom>(room->info);
    info->join_num = call.server.relay->CountPlayers(std::to_string(id));
    return info->join_num < ListedRoom::kMostMembers ? info : nullptr;
}

std::shared_ptr<SCChatData> ShowMessage(PlayerCall& call, const GuildTalk::Message& message) {
    const auto speaker = Guilds::Describe(call, GuildSeat{message.user_id});
    auto shown = std::make_shared<SCChatData>();
    shown->uid = message.uid;
    shown->category = "wc";
    shown->user_public_id = message.user_id;
    shown->user_name = speaker->name;
    shown->user_icon = speaker->card_id;
    shown->msg = message.text;
    shown->msg_ts = message.ts;
    shown->msg_type = message.type;
    shown->msg_value = message.room;
    if (message.type == GuildTalk::Invitation) shown->room_data = RoomOf(call, message.room);
    return shown;
}

void MustBeMember(PlayerCall& call) {
    const GuildState* const guild = Guilds::Find(call, call.player.guild_id);
    if (!guild || Guilds::PositionOf(*guild, call.player.user_id) < Guilds::Position::Member)
        throw Refusal{ResCode::CHAT_CANNOT_SPEAK, "ギルドに入っていません。"};
}

Json ChatEntry(PlayerCall& call) {
    MustBeMember(call);
    ChatEntryResponse answer;
    answer.key = call.Mine<GuildNews>().chat_key = Secrets::Make(16);
    return ToAnswer(answer);
}
ANSWER("chat/ChatEntry.do", ChatEntry)

Json ChatStart(PlayerCall& call) {
    MustBeMember(call);
    const std::string key = call.form.Text("key");
    if (key.empty() || key != call.Mine<GuildNews>().chat_key) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};
    ChatStartResponse answer;
    const auto room = std::make_shared<SCChatRoom>();
    room->category = "wc";
    room->room_id = std::to_string(call.player.guild_id);
    room->name = Guilds::Find(call, call.player.guild_id)->name;
    answer.room.push_back(room);
    return ToAnswer(answer);
}
ANSWER("chat/ChatStart.do", ChatStart, Seal::BuiltIn)

// What the player says himself. He may invite the others to his own room alone.
void Speak(PlayerCall& call, GuildTalk& talk) {
    const int64_t type = call.form.Number("msg_type");
    if (type == GuildTalk::Poll) return;
    const bool isInvitation = type == GuildTalk::Invitation;
    const ListedRoom* const room =
        isInvitation ? call.records.Find<ListedRoom>(call.form.Number("msg_value")) : nullptr;
    const bool isOwn = room && room->owner == call.player.user_id;
    if (type != GuildTalk::Said && !isOwn) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};
    talk.Add(call, call.player.user_id, static_cast<GuildTalk::Type>(type),
             Users::CheckSpeech(call.form.Text("message"), Ivra::Rules::kLongestChatMessage),
             isOwn ? room->info.room_id : 0);
}

Json Chat(PlayerCall& call) {
    MustBeMember(call);
    call.Mine<GuildNews>().last_visit = Clock::Now();
    GuildTalk& talk = GuildTalk::Of(call, call.player.guild_id);
    Speak(call, talk);
    ChatResponse answer;
    answer.interval = kChatInterval;
    answer.channel = -1;
    const int64_t since = call.form.Number("req_time");
    for (const auto& message : talk.messages) {
        if (message.ts > since) answer.chat.push_back(ShowMessage(call, message));
    }
    return ToAnswer(answer);
}
ANSWER("chat/Chat.do", Chat)

void TellOfGuildRooms(PlayerCall& call, HomeAnswer& answer) {
    if (call.player.guild_id == 0) return;
    for (const int64_t id : call.records.Numbers<ListedRoom>()) {
        const ListedRoom& room = call.records.Get<ListedRoom>(id);
        answer.guild_multi_room_num +=
            room.guild == call.player.guild_id && call.server.relay->CountPlayers(std::to_string(id)) > 0;
    }
}
HOME_PART(TellOfGuildRooms)

}  // namespace
