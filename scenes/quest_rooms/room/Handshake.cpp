// What the members of a quest's room tell each other, and how they enter the battle together:
//
//   host   start; files are there                          SendAll_BattleEntrySequence        to all
//   guest  files are there                                 SendMaster_GuestPlayerBattleEntryReady
//   host   all are ready: enters at the game server, then  SendOthers_BattleEntry
//   guest  enters at the game server, then                 SendMaster_GuestPlayerBattleEntryComplete
//   host   all have entered                                SendAll_BattleStart                to all

#include "api/master/Quest.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "engine/frame/Time.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/requests/BattleAssets.h"
#include "scenes/quest_rooms/Connect.h"
#include "scenes/quest_rooms/room/Scene.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room {

using IVKT::Scene::UI::Indicator;
using Constants = MultiplayManager::Constants;
using Status = MultiplayManager::PlayerStatus;
using TextTable = ZLKIT::Text::Manager;

// Members' own data.

void Control::SendPlayerData() {
    if (const UserProperty* me = Me()) room_->SyncPlayerData(*me, true);
}

// Everybody tells of himself alone, and from his own seat; only the host may say that another one is out.
void Control::ReceiveSyncPlayerData(const Battle::PlayerReplicationInfo& info) {
    const bool isOwn = info.roomUserNo == room_->Speaker();
    const auto seated = room_->Players().find(info.index);
    const bool isTaken = seated != room_->Players().end() && seated->second->roomUserNo != info.roomUserNo;
    if (info.isKicked && room_->IsHostSpeaking() && info.roomUserNo == room_->myInfo().roomUserNo)
        return PutOut(KickType::HostKick);
    if (!isOwn || info.isKicked || isTaken || info.index < 1 || info.index > MultiplayManager::PlayerNum) return;
    room_->SetPlayerData(info)->isMaster = room_->IsHostSpeaking();
    ShowMembers();
}

// Releasing the ready state.

void Control::SendMaster_AcceptReleaseBattleReady() {
    if (IsHost() && !IsIn(State::BattleEntry)) Call(Constants::TARGET_ALL, "SendAll_ReleaseBattleReady");
}

void Control::SendAll_ReleaseBattleReady() {
    if (!IsIn(State::BattleReadyRelease) || !room_->IsHostSpeaking()) return;
    isReleaseAsked_ = false;
    mode_->set(State::BattleReadyYet);
}

// The way into the battle.

void Control::OnClickBattleStart() {
    std::vector<std::shared_ptr<UserProperty>> late;
    for (const auto& [seat, member] : room_->Players()) {
        if (member->status != static_cast<int32_t>(Status::READY)) late.push_back(member);
    }
    if (late.empty()) return mode_->set(State::BattleEntry);
    OpenDialog(TextTable::GetText("multi_room_info"), TextTable::GetText("multi_room_start_without"),
               Common::Dialog::Buttons{Common::Dialog::Button::OkCancel()}, [this](int32_t index) {
                   if (index != 1 || !IsIn(State::None)) return;
                   // Only those who still aren't: some got ready while the host was reading.
                   for (const auto& member : room_->PlayerProperties()) {
                       if (member->status == static_cast<int32_t>(Status::READY)) continue;
                       room_->Kick(member->index);
                       room_->Players().erase(member->index);
                   }
                   ShowMembers();
                   mode_->set(State::BattleEntry);
               });
}

void Control::BattleEntry_Init() {
    if (!CheckBattleEntry()) return;
    Indicator::Start(true);
    Shown().btnBattleStart->EnableButton(false);
    if (IsHost()) room_->RefuseJoin();
    CheckAssetBattleStart([self = Engine::Ref<Control>(this)] {
        if (!self || !self->IsIn(State::BattleEntry)) return;
        if (!self->IsHost()) return self->Call(Constants::TARGET_MASTER, "SendMaster_GuestPlayerBattleEntryReady");
        self->Call(Constants::TARGET_ALL, "SendAll_BattleEntrySequence");
        self->readyMembers_.insert(self->room_->myInfo().roomUserNo);
        self->StartWhenAllAre(self->readyMembers_, [control = self.Get()] { control->RequestBattleEntry(); });
    });
}

void Control::CheckAssetBattleStart(std::function<void()> done) {
    const auto* quest = Own<Model>().Quest();
    std::vector<std::string> names;
    if (quest) names = Common::BattleAssets(*quest);
    for (const auto& member : room_->PlayerProperties()) {
        if (!member->deck) continue;
        for (const auto& card : member->deck->cards) {
            if (!card) continue;
            const auto files = card->GetUseAssetPathList(false);
            names.insert(names.end(), files.begin(), files.end());
        }
    }
    Util::SceneResourceContainer::DownloadNotExistAsset(names, std::move(done));
}

// Goes on once, when each member of the room is among these.
void Control::StartWhenAllAre(const std::set<int32_t>& members, const std::function<void()>& next) {
    for (const auto& [seat, member] : room_->Players()) {
        if (!members.contains(member->roomUserNo)) return;
    }
    next();
}

void Control::SendAll_BattleEntrySequence() {
    const UserProperty* me = Me();
    if (!me || IsIn(State::BattleEntry) || !room_->IsHostSpeaking()) return;
    if (me->status != static_cast<int32_t>(Status::READY)) return PutOut(KickType::BattleEntry);
    mode_->set(State::BattleEntry);
}

void Control::SendMaster_GuestPlayerBattleEntryReady() {
    if (!IsHost()) return;
    readyMembers_.insert(room_->Speaker());
    if (!isBattleEntryRequest && IsIn(State::BattleEntry))
        StartWhenAllAre(readyMembers_, [this] { RequestBattleEntry(); });
}

void Control::RequestBattleEntry() {
    const auto* quest = Own<Model>().Quest();
    const auto deck = repository->selectedUserDeck();
    if (!quest || !deck || isBattleEntryRequest) return;
    isBattleEntryRequest = connectingEntryRequest = true;
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
        if (!self) return;
        self->connectingEntryRequest = false;
        // The player knows why, and the others have been left.
        if (!answer) return self->Close();
        self->isBattleEntryComplete = true;
        self->OnEntered();
    };
    Connect::RequestBattleEntry({.quest_id = quest->master->quest_id,
                                 .deck_no = deck->deckNo,
                                 .is_multi = true,
                                 .room_id = room_->roomInfo().roomId,
                                 .h3_index = room_->h3_index},
                                answered);
}

void Control::OnEntered() {
    Indicator::Start(true);
    if (IsHost()) {
        enteredMembers_.insert(room_->myInfo().roomUserNo);
        Call(Constants::TARGET_OTHERS, "SendOthers_BattleEntry");
        return StartWhenAllAre(enteredMembers_, [this] { Call(Constants::TARGET_ALL, "SendAll_BattleStart"); });
    }
    if (const auto& progress = repository->GetQuestProgress()) progress->isMultiGuest = true;
    if (const auto& battle = repository->selectedBattleData) {
        battle->extraEncountQuestId = 0;  // an intruder comes to the host alone
        battle->extraEncountBanner.clear();
    }
    Call(Constants::TARGET_MASTER, "SendMaster_GuestPlayerBattleEntryComplete");
}

void Control::SendOthers_BattleEntry() {
    if (!room_->IsHostSpeaking()) return;
    if (!IsIn(State::BattleEntry)) return PutOut(KickType::BattleEntry);
    RequestBattleEntry();
}

void Control::SendMaster_GuestPlayerBattleEntryComplete() {
    if (!IsHost() || !IsIn(State::BattleEntry)) return;
    enteredMembers_.insert(room_->Speaker());
    StartWhenAllAre(enteredMembers_, [this] { Call(Constants::TARGET_ALL, "SendAll_BattleStart"); });
}

void Control::SendAll_BattleStart() {
    if (room_->IsHostSpeaking()) StartBattle();
}

void Control::StartBattle() {
    Indicator::Stop(true);
    if (!IsIn(State::BattleEntry) || !isBattleEntryComplete) return;
    isBattleEntryComplete = false;  // once
    repository->SetSelectedDeckNo(repository->selectedUserDeck()->deckNo);
    scene_->OnNextScene("Battle", nullptr);
}

// Nobody waits for a lost member or message without an end.
void Control::BattleEntry_Proc() {
    if (connectingEntryRequest || errorbattleEntry < 0) return;
    errorbattleEntry -= Engine::Time::Delta();
    if (errorbattleEntry >= 0) return;
    if (!isBattleEntryComplete) return Fail(0);
    LeaveSession();
    StartBattle();
}

// Leaving.

void Control::SendMaster_OrderLeaveRoom() {
    if (IsHost() && !IsIn(State::BattleEntry)) Call(Constants::TARGET_ALL, "SendAll_LeaveRoom");
}

void Control::SendAll_LeaveRoom() {
    if (!IsIn(State::LeaveRoom) || !room_->IsHostSpeaking()) return;
    LeaveSession();
    if (const auto& progress = repository->GetQuestProgress()) progress->isMultiGuest = false;
    Close();
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
