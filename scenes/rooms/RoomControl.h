#pragma once

#include "multiplay/session/MultiplayManager.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Scenes::Common {

class CardData;

// A room in which players meet, for a quest or for a lottery. This is what both kinds share: the dialogs above the
// room, and the ways out of it. Whoever is put out reads why, and then sees the screen below again.
class RoomControl : public Dialog::Control, public IVKT::Reflector::Receiver {
public:
    // The menu's news of the guild rest while the player is in a room, or making one.
    static void SetAutoUpdateChat(bool isOn);
    // A member's card, as it is.
    static void OpenCharaDetail(const std::shared_ptr<CardData>& card);
    // A member's name at his place. The player's own place says that it is his, and glows.
    static void ShowName(const UserProperty& member, Engine::Text& name);

protected:
    enum ErrorResCode : int32_t { MastarRoomClose = 32763, RoomIsGone = 32764 };
    // Seconds that a guest may take to get ready: first his button flashes, in the end he is asked.
    static constexpr float kAttention = MultiplayManager::WarningOver / 1000.f;
    static constexpr float kPatience = MultiplayManager::TimeOver / 1000.f;

    void OnCreate() override { room_ = &MultiplayManager::Instance(); }
    void OnDisable() override { room_->RemoveRecieverInstance(*this); }

    // `closed` only runs while the room is there.
    void OpenDialog(const std::string& title, const std::string& message, Dialog::Buttons buttons,
                    Dialog::Closed closed);
    // A question with two buttons; their labels are keys of the text table.
    void Ask(const std::string& title, const std::string& message, const char* no, const char* yes,
             std::function<void()> agreed);
    // Asks the host, without whom there is no room.
    void AskToCloseRoom(std::function<void()> agreed);
    // Asks the host whether others may come, too.
    void AskToOpenRoom(std::function<void()> agreed);
    void CopyPassword(const std::string& password);

    void RemoveSyncEvent();
    void LeaveSession();
    // Tells the player why he is out, and closes the room.
    void SayOut(const char* titleKey, const char* messageKey);
    // Tells what is wrong, and closes the room. `message` is the server's own, for codes that have no text here.
    void ShowError(int32_t code, const std::string& message);
    // Goes back to the screen below as soon as no dialog lies above the room any more.
    void Close();

    bool IsHost() const { return room_->IsMasterClient(); }
    // The host says that this member is out.
    bool IsPutOut(const Battle::PlayerReplicationInfo& told) const {
        return told.isKicked && room_->IsHostSpeaking() && told.roomUserNo == room_->myInfo().roomUserNo;
    }

    MultiplayManager* room_ = nullptr;
    bool isClosing_ = false;  // the room's last dialog is open, or was

private:
    void ShowError(int32_t code, const std::string& title, const std::string& message);
    // Whatever the player has opened from the room is of no use without it.
    void CloseWhatIsAbove();
};

}  // namespace Ivra::Scenes::Common
