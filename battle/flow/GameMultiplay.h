#pragma once

#include <cstdint>
#include <string>

#include "battle/flow/GameManager.h"
#include "engine/object/Component.h"
#include "multiplay/battle_sync/ReplicationInfo.h"
#include "multiplay/session/RemoteCall.h"

namespace Ivra::Scenes::Battle {

class Control;

// What the host says where all wait: the method that the guests receive it with, and a packed record.
struct SyncMessage {
    SyncMessage() = default;
    template <class Record>
    SyncMessage(std::string method, const Record& record)
        : methName(std::move(method)), sendDataBytes(MultiplayPacker::Pack(record)) {}
    std::string methName;
    MultiplayPacker::Bytes sendDataBytes;
};

// Keeps the members of a shared battle in step.
//
// Every device plays the whole battle by itself, with the same dice. At fixed points all wait for each other: the host
// tells what his battle looks like, the guests compare, take over what differs, and answer; when all have answered, the
// host lets them go on. Who doesn't answer in time is sent away, and a guest who hears nothing leaves by himself, so
// nobody waits for ever. Without a room, or when it is lost, every such point ends at once.
//
// Calls from others are believed only from whom they can come: the host's from the host, a player's moves from whoever
// moves him.
class GameMultiplay : public Engine::Component, public IVKT::Reflector::Receiver {
public:
    using SyncIndex = GameManager::BattleSyncIndex;

    static constexpr const char* ClassName = "Ivra.Scenes.Battle.GameMultiplay";

    // Ends when all have reached the point at which the player of this device stands. Guests have no message.
    Engine::Routine StartSync(SyncMessage message);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    REMOTE_METHODS(Ivra::Scenes::Battle::GameMultiplay, RpcAllPlayerSync, RpcReceivedSync, RpcSyncFirst, RpcSyncPlayer,
                   RpcSyncTurn, RpcSyncTurnQuiz, RpcSyncSelectCard, RpcSyncWaitCheckWord, RpcSyncPreEnemyAttack,
                   RpcSyncEnemyAttack, RpcSyncWaitTurnEnd, RpcSyncWaitTurnEndLive, RpcSyncWaitBattleEnd,
                   RpcSyncSelectedCard, RpcSyncSelectedGhost, RpcTargetMarker, RpcCheckConnect, RpcEndBgm)

    // The host has heard from everybody.
    void RpcAllPlayerSync();
    // A guest has reached a point.
    void RpcReceivedSync(const BattleReceivedReplicationInfo& info);
    // The host's battle at each point.
    void RpcSyncFirst(const BattleSyncReplicationInfo& info) { Receive(info.syncIndex, {}); }
    void RpcSyncPlayer(const BattleStartReplicationInfo& info) {
        Receive(info.syncInfo.syncIndex, ReceiveSyncPlayer(info));
    }
    void RpcSyncTurn(const StartTurnReplicationInfo& info) { Receive(info.syncInfo.syncIndex, ReceiveSyncTurn(info)); }
    void RpcSyncTurnQuiz(const StartTurnQuizReplicationInfo& info) {
        Receive(info.syncInfo.syncIndex, ReceiveSyncTurnQuiz(info));
    }
    void RpcSyncSelectCard(const BattleSyncReplicationInfo& info) { Receive(info.syncIndex, {}); }
    void RpcSyncWaitCheckWord(const EnemyReplicationTargetInfo& info) {
        Receive(info.syncInfo.syncIndex, ReceiveSyncWaitCheckWord(info));
    }
    void RpcSyncPreEnemyAttack(const BattleSyncReplicationInfo& info) { Receive(info.syncIndex, CheckSyncLost(info)); }
    void RpcSyncEnemyAttack(const BattleSyncReplicationInfo& info) { Receive(info.syncIndex, CheckSyncLost(info)); }
    void RpcSyncWaitTurnEnd(const EndTurnReplicationInfo& info) {
        Receive(info.syncInfo.syncIndex, CheckSyncLost(info.syncInfo));
    }
    void RpcSyncWaitTurnEndLive(const EndTurnLiveReplicationInfo& info) {
        Receive(info.syncInfo.syncIndex, ReceiveSyncWaitTurnEndLive(info));
    }
    void RpcSyncWaitBattleEnd(const BattleEndReplicationInfo& info) {
        Receive(info.syncInfo.syncIndex, CheckSyncLost(info.syncInfo));
    }
    // What members do meanwhile.
    void RpcSyncSelectedCard(const SelectedCardReplicationInfo& info);
    void RpcSyncSelectedGhost(const SelectedGhostReplicationInfo& info);
    void RpcTargetMarker(const EnemyReplicationTargetInfo& info);
    void RpcCheckConnect(const BattleSyncReplicationInfo&) {}
    void RpcEndBgm(int32_t playerIndex);

    // What a guest does with a message, one at a time, once he has reached the point himself.
    void Receive(int32_t syncIndex, Engine::Routine adopt);
    Engine::Routine Answer(int32_t syncIndex, Engine::Routine adopt);
    bool IsReadyFor(int32_t syncIndex) const;
    void ReceiveSync(int32_t syncIndex) const;
    Engine::Routine ReceiveSyncPlayer(BattleStartReplicationInfo info);
    Engine::Routine ReceiveSyncTurn(StartTurnReplicationInfo info);
    Engine::Routine ReceiveSyncTurnQuiz(StartTurnQuizReplicationInfo info);
    Engine::Routine ReceiveSyncWaitCheckWord(EnemyReplicationTargetInfo info);
    Engine::Routine ReceiveSyncWaitTurnEndLive(EndTurnLiveReplicationInfo info);

    // Compares the own battle with the host's, and repairs it where they differ.
    Engine::Routine CheckSyncLost(BattleSyncReplicationInfo info);
    bool IsSame(const BattleSyncReplicationInfo& info) const;
    void Repair(const BattleSyncReplicationInfo& info);

    static void Send(const SyncMessage& message);
    void SetLimits();
    void RemoveMissingMembers();
    void ShowWaiting(double elapsed) const;
    void FinishSync();
    Control& control() const;

    float waitHostLimitTime = 60;  // seconds; a quiz has its own for some points, which last until the next of them
    float waitGuestLimitTime = 70;
    bool isEnableSync = false;  // a guest listens to the host
    bool isProcessing = false;  // he works on a message
    int32_t heardIndex = -1;    // about this point
    Engine::RoutineHandle answer;
    bool isSyncLost = false;  // his battle differed at this point
};

}  // namespace Ivra::Scenes::Battle
