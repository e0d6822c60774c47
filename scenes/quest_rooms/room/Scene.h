#pragma once

#include <set>

#include "scenes/quest_rooms/pos_change/MultiPosChangeData.h"
#include "scenes/quest_rooms/room/Argument.h"
#include "scenes/quest_rooms/room/View.h"
#include "scenes/rooms/RoomControl.h"

namespace Ivra::Http::Chat {
struct ChatResponse;
}

// The scene "Map.Quest.Multi.Room": two to four players meet here before they fight a quest together. Guests say that
// they are ready, the host starts, and everybody enters the battle when all of them can.
namespace Ivra::Scenes::Map::Quest::Multi::Room {

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;

    bool IsOwner() const { return argument->room == nullptr; }
    const Common::QuestData* Quest() const;
};

// Runs the player's own part of the room: the way in and out and getting ready (Scene.cpp), the way into the battle
// (Handshake.cpp), and what can be done meanwhile (Pastime.cpp).
//
// What members tell each other are calls of the methods that REMOTE_METHODS names; their prefixes say who is called.
// Whatever only the host may order is dropped when another one says it.
class Control : public Common::RoomControl {
    REMOTE_METHODS(Ivra::Scenes::Map::Quest::Multi::Room::Control, SendPlayerData, ReceiveSyncPlayerData,
                   RpcDisplayStamp, SendAll_PosChange, SendMaster_AcceptReleaseBattleReady, SendAll_ReleaseBattleReady,
                   SendAll_BattleEntrySequence, SendMaster_GuestPlayerBattleEntryReady, SendOthers_BattleEntry,
                   SendMaster_GuestPlayerBattleEntryComplete, SendAll_BattleStart)
public:
    STATES(State, None, MultiRoomEntry, BattleReadyYet, BattleReadyComplete, BattleReadyRelease, BattleEntry, LeaveRoom,
           KickRoom, Error)

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;
    void OnClickClose() override;
    void Setup() override;

protected:
    void OnCreate() override;

private:
    enum class KickType { None, HostKick, AutoKick, BattleEntry, LeftAlone };

    void SetUIEvent(bool isOn);

    // Entering and leaving.
    void MultiRoomEntry_Init();
    void MultiRoomCreate();
    void MultiRoomJoin();
    MultiplayManager::Finished Finished();
    void SetSyncEvent();
    void CallbackRequestCreateOrJoinRoom(const MultiplayManager::UserInfo& me, int32_t res_code,
                                         const std::string& errMsg);
    static void CallbackRequestChatMulti(const std::shared_ptr<Http::Chat::ChatResponse>& answer, int32_t code,
                                         const std::string& message);
    void SyncEvent_JoinRoom(const MultiplayManager::UserInfo& joiner);
    void SyncEvent_LeaveRoom(const MultiplayManager::UserInfo& leaver);
    void OnRoomLost(int32_t code);  // its host has gone, this member was put out, or the relay is lost
    void LeaveRoom_Init();
    void KickRoom_Init();
    void Error_Init();
    void Fail(int32_t code, const std::string& message = "");
    void PutOut(KickType type);

    // Getting ready.
    void BattleReadyYet_Init();
    void BattleReadyYet_Proc();
    void BattleReadyComplete_Init();
    void BeReady();
    void BattleReadyRelease_Init();
    void BattleReadyRelease_Proc();
    bool CheckBattleEntry();
    void CallbackErrorReadyComplete();
    void OnClickReady() { mode_->set(State::BattleReadyComplete); }
    void OnClickOkay();

    // Entering the battle.
    void OnClickBattleStart();
    static bool IsAskedAboutStart();  // with some who aren't ready
    void ConfirmItem();
    void StartBattleEntry();
    void BattleEntry_Init();
    void BattleEntry_Proc();
    void OnLoaded();
    void CheckAssetBattleStart(std::function<void()> done);
    void RequestBattleEntry();
    void OnEntered();
    void StartWhenAllAre(const std::set<int32_t>& members, const std::function<void()>& next);
    void GoOnWithTheRest();
    bool LeaveSilentBehind();
    void StartBattle();
    void FightAlone();

    // Meanwhile.
    void ShowConditions();
    void OnConditionCheck();
    void OnClickOpenRoom();
    void UpdateOpenRoom();
    void OnClickPassCopy() { CopyPassword(Own<Model>().argument->passWord); }
    void OnClickMissionConditions();
    void OnClickDeckDetail(int32_t seat);
    void OnClickDeckDetailClose();
    void OnClickStamp();
    void SendStamp(int32_t stamp);
    void OnClickPosChange();
    void PosChangeStatusOff();

    // What members call.
    void SendPlayerData();
    void ReceiveSyncPlayerData(const Battle::PlayerReplicationInfo& info);
    void RpcDisplayStamp(int32_t stamp, int32_t seat);
    void SendAll_PosChange(const PosChange::MultiPosChangeData& change);
    void SendMaster_AcceptReleaseBattleReady();
    void SendAll_ReleaseBattleReady();
    void SendAll_BattleEntrySequence();
    void SendMaster_GuestPlayerBattleEntryReady();
    void SendOthers_BattleEntry();
    void SendMaster_GuestPlayerBattleEntryComplete();
    void SendAll_BattleStart();

    void Call(int32_t target, const char* method);
    void ShowMember(const std::shared_ptr<UserProperty>& member);
    std::shared_ptr<UserProperty> Me() const;  // nullptr outside the room
    // Tells the others, too.
    void SetOwnStatus(MultiplayManager::PlayerStatus status, bool withDeck);
    bool IsIn(State state) const { return mode_->isState(state); }
    View& Shown() const { return *OwnView<View>(); }

    bool isRoomEntryComplete = false;             // asked for
    bool isOpenPass = false, isOpenNear = false;  // the host has lifted it: password and guild, or the place
    bool isOpenRoomConnect = false;               // the server is being told of that
    KickType kickType = KickType::None;
    int32_t error_res_code = 0;
    std::string errorMsg;
    float battleReadyAttentionTime = 0;
    float ReAcceptBattleReadyRelease = 0;
    bool isReleaseAsked_ = false;

    void BearSilence();

    float errorbattleEntry = 0;           // seconds of silence that the way into the battle still bears
    float entrySeconds_ = 0;              // that this way has taken so far
    float tellsNext_ = 0;                 // seconds until the others hear that this member's files are still coming
    bool isLoading_ = false;              // they are
    bool connectingEntryRequest = false;  // the server is being asked
    bool isBattleEntryRequest = false;    // it was
    bool isBattleEntryComplete = false;   // and has agreed
    bool isRoomLost_ = false;             // when this member had to enter already
    std::set<int32_t> readyMembers_, enteredMembers_;  // at the host: their numbers at the relay
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
