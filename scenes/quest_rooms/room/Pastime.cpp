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
    Shown().SetEnableRoomPassword(room.passWord, room.isGuild, room.isNear && !isForNeighbours);
    OnConditionCheck();
}

// The host may lift what he hasn't lifted yet.
void Control::OnConditionCheck() {
    // A tick counts only for a condition that still holds: with the password lifted already, the
    // button waits for the tick at nearness.
    Shown().EnableBtnOpen((Shown().IsPassCheckOn() && !isOpenPass) || (Shown().IsNearCheckOn() && !isOpenNear));
}

void Control::OnClickOpenRoom() {
    AskToOpenRoom([this] { UpdateOpenRoom(); });
}

// The server hears which conditions are left. What is lifted stays so.
void Control::UpdateOpenRoom() {
    // The battle is checked first, since the exchange sets the flag and only the answer clears it
    // again.
    if (IsIn(State::BattleEntry) || std::exchange(isOpenRoomConnect, true)) return;
    // Settled before the request and captured by value, so that what is marked as lifted later is
    // what the server was told, even if the ticks change meanwhile.
    const bool isPassLifted = isOpenPass || Shown().IsPassCheckOn();
    const bool isNearLifted = isOpenNear || Shown().IsNearCheckOn();
    const auto opened = [self = Engine::Ref<Control>(this), isPassLifted, isNearLifted](const auto& answer) {
        if (!self) return;
        self->isOpenRoomConnect = false;
        // Without an answer the conditions stay as they were, and the flag is already cleared, so
        // the host can try again.
        if (!answer || !self->view_) return;
        self->isOpenPass = isPassLifted;
        self->isOpenNear = isNearLifted;
        self->Shown().passCheckBtn->Enable(!isPassLifted);
        self->Shown().nearCheckBtn->Enable(!isNearLifted);
        self->OnConditionCheck();
    };
    const Argument& room = *Own<Model>().argument;
    // Password and guild hang on the same tick. A room with a password and for players nearby,
    // where only that tick is set, sends false, false, true.
    Connect::RequestUpdateActRoom(room_->roomInfo().roomId, !room.passWord.empty() && !isPassLifted,
                                  room.isGuild && !isPassLifted, room.isNear && !isNearLifted, opened);
}

// The quest and the decks.

void Control::OnClickMissionConditions() {
    const Model& model = Own<Model>();
    if (!model.Quest()) return;
    // The owner is tested first because whoever opens his own room has no room in the argument to
    // read from.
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
            if (self) self->OnClickDeckDetailClose();
        }));
}

void Control::OnClickDeckDetailClose() {
    battleReadyAttentionTime = 0;
    ShowMember(Me());
}

// Stamps.

void Control::OnClickStamp() {
    battleReadyAttentionTime = 0;
    Shown().StampWindow->OnClickStampWindowBtn();
}

void Control::SendStamp(int32_t stamp) {
    const auto me = Me();
    if (!me) return;
    Shown().DisplayStamp(stamp, me->index);
    // The message goes to the others alone, so the own balloon is shown directly above. Seats
    // count from 0 here: seat 3 is sent as 2.
    room_->SendGameData(Constants::TARGET_OTHERS, GetRemoteClass().name, "RpcDisplayStamp", stamp, me->index - 1);
}

// The balloon stands at the seat of whoever speaks, wherever he says that he sits.
void Control::RpcDisplayStamp(int32_t stamp, int32_t) {
    // A speaker who has no seat in this list gets no balloon.
    for (const auto& [seat, member] : room_->Players()) {
        if (member->roomUserNo == room_->Speaker() && view_) Shown().DisplayStamp(stamp, seat);
    }
}

// Seats.

void Control::OnClickPosChange() {
    // The "Ready" dialog looks for this status on the host and answers itself with 0 while it
    // stands.
    SetOwnStatus(Status::POS_CHANGE, false);
    ZLKIT::Scene::Manager::AddScene("Map.Quest.Multi.Room.PosChange",
                                    std::make_shared<PosChange::Argument>([self = Engine::Ref<Control>(this)] {
                                        if (self) self->PosChangeStatusOff();
                                    }));
}

// The host goes back to READY because the start of the battle looks at every seat, his own too,
// and a guest has to say anew that he is ready.
void Control::PosChangeStatusOff() { SetOwnStatus(IsHost() ? Status::READY : Status::NONE, false); }

// Also when the host has started before he hears it himself: the others have changed already.
void Control::SendAll_PosChange(const PosChange::MultiPosChangeData& change) {
    if (!room_->IsHostSpeaking()) return;
    // Checked before anything is touched, so a change that doesn't fit leaves all seats as they
    // are. The host alone is told.
    if (!view_ || change.IsErrorValidate() || Shown().IsErrorValidateDeckView(change)) {
        if (IsHost() && view_) Shown().ShowErrorToastPosChange();
        return;
    }
    // The relay's list of members may be ahead of what they have told of themselves.
    std::vector<std::shared_ptr<UserProperty>> settled;
    // Entries without a positive id are left out. The speaker is known to be the host by now, so
    // his number marks the master.
    for (int32_t entry = 0; entry < MultiplayManager::PlayerNum; ++entry) {
        if (change.Id(entry) <= 0) continue;
        settled.push_back(
            std::make_shared<UserProperty>(UserProperty{.index = change.ToIndex(entry),
                                                        .roomUserNo = change.RoomUserNo(entry),
                                                        .id = change.Id(entry),
                                                        .isMaster = change.RoomUserNo(entry) == room_->Speaker()}));
    }
    room_->UpdateUserInfoList(settled);
    const auto me = Me();
    // The seats are emptied and filled anew from a copy. If 1 and 2 were exchanged in place, the
    // member from 1 would overwrite the one at 2 before he had moved.
    const auto members = std::exchange(room_->Players(), {});
    for (const auto& [old, member] : members) {
        const int32_t seat = change.SeatOf(*member);
        // Own number, the member's index and his key in the map have to change together, as other
        // code finds and erases members by their index.
        if (member == me) room_->SetMyInfoIndex(seat);
        member->index = seat;
        room_->Players()[seat] = member;
    }
    const auto show = [self = Engine::Ref<Control>(this)] {
        if (self && self->view_) self->Shown().UpdateDeckView();
    };
    // The view at the new seat does the moving: for a member who goes from 1 to 2 it is that of
    // seat 2. Whoever keeps his seat isn't moved, and when all do, the redraw isn't asked for
    // either.
    for (int32_t entry = 0; entry < MultiplayManager::PlayerNum; ++entry) {
        if (change.FromIndex(entry) != change.ToIndex(entry))
            Shown().GetMultiDeckMemberViewByIndex(change.ToIndex(entry))->MovePosChange(show);
    }
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
