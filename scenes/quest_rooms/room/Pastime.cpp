// What the members of a quest's room can do until the battle begins.

#include <algorithm>

#include "api/actroom/ActRoom.h"
#include "api/actroom/ActRoomCalls.h"
#include "api/master/Quest.h"
#include "data/cards/QuestData.h"
#include "framework/ui/text/Manager.h"
#include "scenes/quest_rooms/Connect.h"
#include "scenes/quest_rooms/deck/Scene.h"
#include "scenes/quest_rooms/drops/Scene.h"
#include "scenes/quest_rooms/pos_change/Scene.h"
#include "scenes/quest_rooms/room/Scene.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room {

using Common::Dialog::Button;
using Constants = MultiplayManager::Constants;
using Status = MultiplayManager::PlayerStatus;
using TextTable = ZLKIT::Text::Manager;

// Whom the room is for.

void Control::ShowConditions() {
    const Argument& room = *Own<Model>().argument;
    const auto* quest = Own<Model>().Quest();
    // What the quest itself asks for, nobody can lift.
    const bool isForNeighbours = quest && quest->IsOnlyGpsOnMulti();
    Shown().ShowConditions(room.passWord, room.isGuild, room.isNear && !isForNeighbours);
}

void Control::OnClickOpenRoom() {
    auto buttons = Button::OkCancel();
    buttons[0].text = TextTable::GetText("common_stop");
    buttons[1].text = TextTable::GetText("multi_room_recruit_all_user_btn");
    OpenDialog(TextTable::GetText("multi_room_open_title"), TextTable::GetText("multi_room_open_msg_01"),
               std::move(buttons), [this](int32_t index) {
                   if (index == 1) UpdateOpenRoom();
               });
}

// The server hears which conditions are left.
void Control::UpdateOpenRoom() {
    if (std::exchange(isOpenRoomConnect, true)) return;
    const Argument& room = *Own<Model>().argument;
    const bool isPassLifted = Shown().passCheckBtn->IsOn(), isNearLifted = Shown().nearCheckBtn->IsOn();
    const bool isPass = !room.passWord.empty() && !isPassLifted, isGuild = room.isGuild && !isPassLifted,
               isNear = room.isNear && !isNearLifted;
    const auto opened = [self = Engine::Ref<Control>(this), isPass, isGuild, isNear](const auto& answer) {
        if (!self) return;
        self->isOpenRoomConnect = false;
        if (!answer || !self->view_) return;
        Argument& now = *self->Own<Model>().argument;
        if (!isPass) now.passWord.clear();
        now.isGuild = isGuild;
        now.isNear = isNear;
        self->ShowConditions();
    };
    Connect::RequestUpdateActRoom(room_->roomInfo().roomId, isPass, isGuild, isNear, opened);
}

// The quest and the decks.

void Control::OnClickMissionConditions() {
    const Model& model = Own<Model>();
    if (!model.Quest()) return;
    const bool isFirst = !model.IsOwner() && model.argument->room->is_first;
    ZLKIT::Scene::Manager::AddScene(
        "Map.Quest.Multi.Room.Drop",
        std::make_shared<Drop::Argument>(model.argument->quest_select->GetQuestData(), model.IsOwner(), isFirst));
}

void Control::OnClickDeckDetail(int32_t seat) {
    battleReadyAttentionTime = 0;
    const auto member = room_->Players().find(seat);
    if (member == room_->Players().end()) return;
    ZLKIT::Scene::Manager::AddScene(
        "Map.Quest.Multi.Room.Deck",
        std::make_shared<Deck::Argument>(member->second->id, [self = Engine::Ref<Control>(this)] {
            if (!self) return;
            self->battleReadyAttentionTime = 0;
            self->ShowMembers();
        }));
}

// Stamps.

void Control::OnClickStamp() {
    battleReadyAttentionTime = 0;
    Shown().StampWindow->OnClickStampWindowBtn();
}

void Control::SendStamp(int32_t stamp) {
    const UserProperty* me = Me();
    if (!me) return;
    Shown().DisplayStamp(stamp, me->index);
    room_->SendGameData(Constants::TARGET_OTHERS, GetRemoteClass().name, "RpcDisplayStamp", stamp, me->index - 1);
}

// The balloon stands at the seat of whoever speaks, wherever he says that he sits.
void Control::RpcDisplayStamp(int32_t stamp, int32_t) {
    for (const auto& [seat, member] : room_->Players()) {
        if (member->roomUserNo == room_->Speaker() && view_) Shown().DisplayStamp(stamp, seat);
    }
}

// Seats.

void Control::OnClickPosChange() {
    UserProperty* me = Me();
    if (!me) return;
    me->status = static_cast<int32_t>(Status::POS_CHANGE);
    ShowMembers();
    room_->SyncPlayerData(*me, false);
    ZLKIT::Scene::Manager::AddScene("Map.Quest.Multi.Room.PosChange",
                                    std::make_shared<PosChange::Argument>([self = Engine::Ref<Control>(this)] {
                                        if (self) self->PosChangeStatusOff();
                                    }));
}

void Control::PosChangeStatusOff() {
    UserProperty* me = Me();
    if (!me) return;
    me->status = static_cast<int32_t>(IsHost() ? Status::READY : Status::NONE);
    ShowMembers();
    room_->SyncPlayerData(*me, false);
}

void Control::SendAll_PosChange(const PosChange::MultiPosChangeData& change) {
    if (!room_->IsHostSpeaking() || IsIn(State::BattleEntry)) return;
    const auto members = room_->PlayerProperties();
    const bool isComplete = !change.IsErrorValidate() && std::ranges::all_of(members, [&change](const auto& member) {
        return change.SeatOf(*member) > 0;
    });
    if (!isComplete) {
        if (IsHost() && view_) Shown().errorToast->Show(TextTable::GetText("multi_pos_change_error_toast"));
        return;
    }
    // The relay's list of members may be ahead of what they have told of themselves.
    std::vector<std::shared_ptr<UserProperty>> settled;
    for (size_t i = 0; i < change._ids.size(); ++i) {
        if (change._ids[i] <= 0) continue;
        const int32_t number = change._roomUserNumbers[i];
        settled.push_back(std::make_shared<UserProperty>(UserProperty{.index = change._toIndexes[i],
                                                                      .roomUserNo = number,
                                                                      .id = change._ids[i],
                                                                      .isMaster = number == room_->Speaker()}));
    }
    room_->UpdateUserInfoList(settled);
    const UserProperty* const me = Me();
    room_->Players().clear();
    for (const auto& member : members) {
        const int32_t seat = change.SeatOf(*member);
        if (member.get() == me) room_->SetMyInfoIndex(seat);
        member->index = seat;
        room_->Players()[seat] = member;
    }
    if (!view_) return;
    const auto show = [self = Engine::Ref<Control>(this)] {
        if (self) self->ShowMembers();
    };
    for (size_t seat = 0; seat < change._fromIndexes.size(); ++seat) {
        if (change._fromIndexes[seat] != change._toIndexes[seat])
            Shown().seats[static_cast<size_t>(change._toIndexes[seat]) - 1]->multiDeckMemberPosChange->Trasition(show);
    }
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
