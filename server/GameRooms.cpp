// The rooms in which players meet: their list. The rooms themselves are the relay's.

#include <algorithm>

#include "api/actroom/ActRoomCalls.h"
#include "server/Answers.h"
#include "server/Relay.h"

using namespace Ivra::Http::ActRoom;

namespace {

constexpr int32_t kNoRoom = 16001;
constexpr size_t kMostMembers = 4;
constexpr int64_t kNowhere = -1;         // nobody knows where players on this machine are
constexpr int64_t kTimeToOpen = 60'000;  // from the call until its host has entered the room at the relay

}  // namespace

// Rooms whose last member has left the relay are forgotten, whether or not anybody said so.
void Game::ForgetLeftRooms() {
    for (auto& [id, room] : rooms_) room.info.join_num = settings_.relay->CountPlayers(std::to_string(id));
    std::erase_if(rooms_, [](const auto& entry) {
        return entry.second.info.join_num == 0 && Now() - entry.second.info.create_ts > kTimeToOpen;
    });
}

Game::ListedRoom& Game::OwnRoom(const Form& form, const Player& player) {
    const auto room = rooms_.find(form.Number("room_id"));
    if (room == rooms_.end() || room->second.owner != player.user_id) throw Refusal{kNoRoom, "部屋が見つかりません。"};
    return room->second;
}

Game::Json Game::CreateActRoom(const Form& form, Player& player) {
    ForgetLeftRooms();
    std::erase_if(rooms_, [&](const auto& entry) { return entry.second.owner == player.user_id; });

    ActRoom info;
    info.room_id = ++lastRoom_;
    info.host = "localhost";
    info.port = settings_.relay->Port();
    info.room_type = static_cast<int32_t>(form.Number("room_type"));
    info.quest_id = form.Number("quest_id");
    info.is_pass_room = form.Number("pass") > 0;
    info.is_library = form.IsTrue("is_library");
    info.owner_name = player.name;
    info.owner_rank = UserOf(player)->rank;
    const auto deck = DeckOf(player, form.Number("deck_no"));
    if (!deck->cards.empty()) info.leader_card = deck->cards.front();
    info.room_level = static_cast<int32_t>(form.Number("room_level"));
    info.element = static_cast<int32_t>(form.Number("element"));
    info.spec = static_cast<int32_t>(form.Number("spec"));
    info.h3_index = kNowhere;
    info.create_ts = Now();
    rooms_[info.room_id] = {info, form.Number("pass"), player.user_id};

    CreateActRoomResponse answer;
    answer.room_id = info.room_id;
    answer.host = info.host;
    answer.port = info.port;
    answer.h3_index = info.h3_index;
    return ToAnswer(answer);
}

// Opens a locked room to everybody.
Game::Json Game::UpdateActRoom(const Form& form, Player& player) {
    ListedRoom& room = OwnRoom(form, player);
    if (!form.IsTrue("is_pass_room") && room.info.is_pass_room) {
        room.info.is_pass_room = false;
        room.pass = 0;
        settings_.relay->Unlock(std::to_string(room.info.room_id));
    }
    return Json::object();
}

Game::Json Game::GetActRoomList(const Form& form, Player& player) {
    ForgetLeftRooms();
    const auto levels = form.Numbers("room_level");
    const bool isAnyLevel = levels.empty() || levels.front() < 0;
    const int64_t quest = form.Number("quest_id");
    GetActRoomListResponse answer;
    answer.h3_index = kNowhere;
    for (const auto& [id, room] : rooms_) {
        const ActRoom& info = room.info;
        const bool isWanted = room.owner != player.user_id && info.join_num > 0 &&
                              info.join_num < static_cast<int32_t>(kMostMembers) &&
                              info.room_type == form.Number("room_type") && (quest == 0 || info.quest_id == quest) &&
                              room.pass == (form.IsTrue("is_pass_room") ? form.Number("pass") : 0) &&
                              (isAnyLevel || std::ranges::find(levels, info.room_level) != levels.end()) &&
                              (form.Number("element") == 0 || info.element != 0);
        if (isWanted) answer.room_list.push_back(std::make_shared<ActRoom>(info));
    }
    return ToAnswer(answer);
}

Game::Json Game::JoinActRoom(const Form& form, Player&) {
    const auto room = rooms_.find(form.Number("room_id"));
    if (room == rooms_.end()) throw Refusal{kNoRoom, "部屋が見つかりません。"};
    if (room->second.pass != form.Number("pass")) throw Refusal{kNoRoom, "パスワードが違います。"};
    JoinActRoomResponse answer;
    answer.room_id = room->first;
    answer.join_num = settings_.relay->CountPlayers(std::to_string(room->first));
    return ToAnswer(answer);
}

Game::Json Game::LeaveActRoom(const Form& form, Player&) {
    LeaveActRoomResponse answer;
    answer.room_id = form.Number("room_id");
    answer.join_num = settings_.relay->CountPlayers(std::to_string(answer.room_id));
    return ToAnswer(answer);
}

// The host closes his room; a guest who found it gone only lets the server look for itself.
Game::Json Game::CloseActRoom(const Form& form, Player& player) {
    CloseActRoomResponse answer;
    answer.room_id = form.Number("room_id");
    const auto room = rooms_.find(answer.room_id);
    if (form.IsTrue("is_close") && room != rooms_.end() && room->second.owner == player.user_id) rooms_.erase(room);
    ForgetLeftRooms();
    return ToAnswer(answer);
}

// Told when the battle is won; nothing here depends on who fought with whom.
Game::Json Game::CreateActRoomUser(const Form&, Player&) { return Json::object(); }
