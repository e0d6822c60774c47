#pragma once

#include <map>
#include <set>

#include "api/multigacha/MultiGachaCalls.h"
#include "scenes/lottery_rooms/MultiGachaUtil.h"
#include "scenes/lottery_rooms/room/Argument.h"
#include "scenes/lottery_rooms/room/MultiGachaManager.h"
#include "scenes/lottery_rooms/room/View.h"
#include "scenes/rooms/RoomControl.h"

// The scene "Gacha.Multi.Room": two to four players meet here before they draw together. Guests say that they are
// ready, the host starts, all pay at once, and everybody goes on to a draw of his own.
namespace Ivra::Scenes::Gacha::Multi::Room {

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;

    bool IsOwner() const { return argument->_actRoom == nullptr; }
    int32_t GachaId() const { return argument->_gachaId; }
    const std::string& Password() const { return argument->_password; }
};

// Runs the player's own part of the room. Members call the methods that REMOTE_METHODS names; what only the host may
// order is dropped when another one says it, and nobody speaks for another. See Handshake.cpp.
class Control : public Common::RoomControl {
    REMOTE_METHODS(Ivra::Scenes::Gacha::Multi::Room::Control, SendPlayerData, ReceiveSyncPlayerData,
                   ReceiveGachaSessionId, ReceiveGuestJoined, ReceivePlayGacha, ReceiveGuestDone,
                   ReceivePlayerChangeGachaScene)
public:
    STATES(State, None, Entry, Matching, EntryHost, EntryGuest, Confirm, Leave, Kick, Error)

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;
    void OnClickClose() override;

protected:
    void OnCreate() override;

private:
    enum class KickType { HostKick, AutoKick };

    void SetUIEvent(bool isOn);

    // Entering and leaving.
    void Entry_Init();
    void SetEvent();
    void CallbackRequestCreateOrJoinRoom(const MultiplayManager::UserInfo& me, int32_t code,
                                         const std::string& message);
    void JoinEvent(const MultiplayManager::UserInfo& joiner);
    void LeaveEvent(const MultiplayManager::UserInfo& leaver);
    void OnRoomLost(int32_t code);
    void Leave_Init();
    void Kick_Init();
    void Fail(int32_t code, const std::string& message = "");
    void Error_Init();

    // Getting ready.
    void Matching_Init();
    void Matching_Proc();
    void OnClickGuestReady();
    void OnClickGuestRelease();
    void SetOwnStatus(MultiplayManager::PlayerStatus status);
    void OnClickGachaStart();
    void CheckLessMember();
    void CheckNoReadyMember();
    void CheckLessTicket();
    // Members by their numbers at the relay, each with his status.
    std::map<int32_t, int32_t> CopyMatchingPlayers() const;

    // The host's tools.
    void OnClickMemberView(const RoomMemberView& seat);
    void OnToggle();
    void OnClickCopy();
    void OnClickRoomOpen();
    void UpdateOpenRoom();

    // The common draw.
    void EntryHost_Init();
    void CallbackStartMultiGachaSession(const Http::MultiGacha::StartMultiGachaSessionResponse& answer);
    void EntryHost_Proc();
    void LeaveSilentBehind();
    void EntryGuest_Init();
    void CallbackJoinMultiGachaSession(const Http::MultiGacha::JoinMultiGachaSessionResponse& answer);
    void Confirm_Init();
    void CallbackConfirmMultiGacha();
    void Confirm_Proc();
    bool HaveAll(const std::set<int32_t>& members) const;
    bool IsSpeaking(int64_t userId) const;
    void AskWhetherPaid(int32_t code);
    void EnterDraw();

    // What members call.
    void SendPlayerData() { MultiGachaManager::SyncMyPlayerData(); }
    void ReceiveSyncPlayerData(const Battle::PlayerReplicationInfo& info);
    void ReceiveGachaSessionId(int32_t gachaSessionId);
    void ReceiveGuestJoined(int64_t userId);
    void ReceivePlayGacha();
    void ReceiveGuestDone(int64_t userId);
    void ReceivePlayerChangeGachaScene(int64_t userId);

    void ShowItemUseDialog(const char* title, const char* message, const char* button, std::function<void()> execute);
    void ShowCommonYesNoDialog(const char* title, const char* message, std::function<void()> yes);
    void ShowMember(const MultiGachaManager::Member& member);
    bool IsIn(State state) const { return mode_->isState(state); }
    bool IsPlayGachaSequence() const;
    View& Shown() const { return *OwnView<View>(); }

    bool isRoomEntryComplete = false;  // asked for
    int32_t _errorCode = 0;
    std::string _errorMessage;
    KickType _kickType = KickType::HostKick;
    float _readyAttentionTime = 0;

    bool _isPassLock = false, _isNearLock = false;  // the host has lifted it, for good
    bool _isOpenRoomConnect = false;                // the server is being told

    std::map<int32_t, int32_t> _saveMatchingPlayers;  // as the host saw them when he started
    std::set<int32_t> joined_, done_;                 // at the host: guests by their numbers at the relay
    int32_t _gachaSessionId = 0;
    MultiGachaUtil::Lineups _multiGachaLineups;
    float _waitTimer = 0;
    bool isPaid_ = false;      // nothing keeps this player from his draw any more
    bool isRoomLost_ = false;  // meanwhile
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Gacha::Multi::Room
