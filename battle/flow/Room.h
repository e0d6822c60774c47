#pragma once

#include <cstdint>

#include "battle/flow/GameManager.h"

namespace Ivra::Scenes::Battle {

class Control;
class Player;

// The room in which the members of a shared battle meet, as far as a battle asks for it. Nothing is sent in a battle
// alone.
class Room {
public:
    // More than one member is ready.
    static bool IsMultiplay();
    static bool IsMasterClient();
    static int64_t Id();

    // The controller hears what happens to the room and to its members, until it leaves.
    static void Enter(Control& control);
    static void Leave(Control& control, bool wasShared);
    static void Disconnect();
    // Nobody hears of the room any more, but it is not left yet.
    static void StopEvents();

    // While a call from another member is received: who calls can't be forged.
    static bool IsHostSpeaking();
    static bool IsSpeaker(const Player& player);
    // The call comes from whoever moves the player: himself, or the host for somebody who has left. No player: false.
    static bool MaySpeakFor(const Player* player);

    // The others use the active player's equipment, too.
    static void SyncActivateEquipAbility();
    // The music of a live battle has ended here.
    static void SendEndBgm(int32_t playerIndex);
    // What the active player does is seen by all: where he aims, which card he holds over a slot, which one he places.
    static void SyncTargetEnemy(int32_t enemyIndex);
    static void SyncSelectedGhost(const SelectedGhostReplicationInfo& info);
    static void SyncSelectedCard(const SelectedCardReplicationInfo& info);
    // The others see this player's stamp: a fixed one, or that of the id.
    static void SendStamp(int32_t stampId, int32_t tabIndex, bool isGreeting, bool isThanks);
    static void SendTargetChange(int32_t tabIndex);
    // The host has paid to go on after a defeat, or has given up.
    static void SendContinue(bool isHostContinue);
    // Tells the others that this member is still there. Nothing waits for it.
    static void SyncCheckConnect(GameManager::BattleSyncIndex index);
};

}  // namespace Ivra::Scenes::Battle
