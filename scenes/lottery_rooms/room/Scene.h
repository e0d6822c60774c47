#pragma once

#include <map>
#include <set>

#include "api/gacha/Gacha.h"
#include "scenes/common/RoomControl.h"
#include "scenes/lottery_rooms/MultiGachaUtil.h"
#include "scenes/lottery_rooms/room/Argument.h"
#include "scenes/lottery_rooms/room/View.h"

// The scene "Gacha.Multi.Room": two to four players meet here before they draw together. Guests say that they are ready,
// the host starts, all pay at once, and everybody goes on to a draw of his own.
namespace Ivra::Scenes::Gacha::Multi::Room {

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;

    bool IsOwner() const { return argument->_actRoom == nullptr; }
};

// Runs the player's own part of the room. Members call the methods that REMOTE_METHODS names; what only the host may
// order is dropped when another one says it, and nobody speaks for another. See Handshake.cpp.
class Control : public Common::RoomControl {
    REMOTE_METHODS(Ivra::Scenes::Gacha::Multi::Room::Control, SendPlayerData, ReceiveSyncPlayerData,
                   ReceiveGachaSessionId, ReceiveGuestJoined, ReceivePlayGacha, ReceiveGuestDone,
                   ReceivePlayerChangeGachaScene)
public:
    STATES(State, None, Entry, Matching, EntryHost, EntryGuest, Confirm, Kick, Error)

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;
    void OnClickClose() override;

protected:
    void OnCreate() override;

private:
    enum class KickType { HostKick, AutoKick };

    // Entering and leaving.
    void Entry_Init();
    void CallbackRequestCreateOrJoinRoom(const MultiplayManager::UserInfo& me, int32_t code, const std::string& message);
    void SetEvents();
    void OnJoined(const MultiplayManager::UserInfo& joiner);
    void OnLeft(const MultiplayManager::UserInfo& leaver);
    void OnRoomLost(int32_t code);
    void Leave();
    void PutOut(KickType type);
    void Fail(int32_t code, const std::string& message = "");
    void Error_Init();

    // Getting ready.
    void Matching_Init();
    void Matching_Proc();
    void OnClickGuestReady();
    void SetOwnStatus(MultiplayManager::PlayerStatus status);
    void OnClickGachaStart();
    void CheckLessMember();
    void CheckNoReadyMember();
    void CheckLessTicket();
    void OnClickMemberView(int32_t seat);
    void ShowConditions();
    void OnClickCopy();
    void OnClickRoomOpen();

    // The common draw.
    void EntryHost_Init();
    void EntryHost_Proc();
    void EntryGuest_Init();
    void Confirm_Init();
    void Confirm_Proc();
    bool HaveAll(const std::set<int32_t>& members) const;
    bool IsSpeaking(int64_t userId) const;
    void AskWhetherPaid(int32_t code);
    void EnterDraw();

    // What members call.
    void SendPlayerData();
    void ReceiveSyncPlayerData(const Battle::PlayerReplicationInfo& info);
    void ReceiveGachaSessionId(int32_t gachaSessionId);
    void ReceiveGuestJoined(int64_t userId);
    void ReceivePlayGacha();
    void ReceiveGuestDone(int64_t userId);
    void ReceivePlayerChangeGachaScene(int64_t userId);

    void ShowItemUseDialog(const char* title, const char* message, const char* button, std::function<void()> execute);
    void Ask(const char* title, const char* message, std::function<void()> agreed);
    void ShowMembers();
    bool IsIn(State state) const { return mode_->isState(state); }
    bool IsPlayGachaSequence() const;
    View& Shown() const { return *OwnView<View>(); }

    std::shared_ptr<Http::Gacha::Resource> cost_;
    bool isRoomEntryComplete = false;  // asked for
    int32_t _errorCode = 0;
    std::string _errorMessage;
    float _readyAttentionTime = 0;

    // Members by their numbers at the relay, each with his status.
    std::map<int32_t, int32_t> _saveMatchingPlayers;  // as the host saw them when he started
    std::set<int32_t> invited_, joined_, done_;       // at the host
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
