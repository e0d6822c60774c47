/*
 * Keeps the battles of a room's members in step at numbered points. The host sends its state, the
 * guests adopt or compare it, repair what differs and answer, and the host releases them once all
 * are ready or the time is up. StartSync does the waiting on host and guest alike, while arriving
 * messages set the ready flags it waits for. A guest's answer is held until its own StartSync has
 * set isEnableSync at the same MultiSyncIndex, so that index must be set before StartSync begins.
 * Between the points, smaller messages carry cards, ghosts and targets.
 */
#include "battle/flow/GameMultiplay.h"

#include <algorithm>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/BattlePopups.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyImage.h"
#include "battle/flow/Control.h"
#include "battle/flow/Room.h"
#include "battle/party/PlayerHPGaugeView.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/store/IDataRepository.h"
#include "data/util/Random.h"
#include "engine/base/Log.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "multiplay/session/MultiplayManager.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::GameMultiplay)

namespace Ivra::Scenes::Battle {

using Constants = MultiplayManager::Constants;
using UserInfo = RoomRelay::WebSocket::Define::UserInfo;
using Util::Random;

namespace {

constexpr float kResendSeconds = 8;  // the first call may come before a guest's battle is there
// How long a guest holds back its answer at the points named by IsAfterMuchMotion; at the others
// it doesn't hold back.
constexpr float kSettleSeconds = 0.9f;
constexpr float kWaitingMarkSeconds = 1;
// How long the popup stays after a repair, which also delays the guest's answer by as much.
constexpr float kRepairSeconds = 2;

GameMultiplay::SyncIndex PointOf(const Player& player) {
    return static_cast<GameMultiplay::SyncIndex>(player.MultiSyncIndex);
}

// Where much still moves when a member gets there: he listens a little later.
bool IsAfterMuchMotion(GameMultiplay::SyncIndex point) {
    using enum GameMultiplay::SyncIndex;
    return point == TurnStart || point == EnemyAttack || point == TurnEnd || point == BattleEnd;
}

// When the music of a live battle ends for all while somebody still places a card, the others don't come to where he
// would wait for them.
bool IsMusicOver(GameMultiplay::SyncIndex point) {
    using enum GameMultiplay::SyncIndex;
    // A test by range, so whatever stands between SelectCard1 and SelectCard4 in the enum counts
    // as placing a card.
    return point >= SelectCard1 && point <= SelectCard4 && Game().BattleData->IsLive() && Control::IsEndBgmPlayers();
}

// From the check of the words to the turn's end the target stays as the host had it there.
bool IsTargetOpen() {
    const Player* player = Party().LocalPlayer();
    // The comparison is strict: at CheckWord itself the target is already closed. Without a local
    // player it counts as closed too.
    return player && PointOf(*player) < GameMultiplay::SyncIndex::CheckWord;
}

bool IsTarget(int32_t index) {
    const Enemy* enemy = Enemies().GetEnemyByIndex(index);
    return enemy && enemy->IsAlive();
}

}  // namespace

// Control must be a component of the same object, since the result is used without a test.
Control& GameMultiplay::control() const { return *GetComponent<Control>(); }

void GameMultiplay::OnEnable() { MultiplayManager::Instance().AddRecieverInstance(*this); }
void GameMultiplay::OnDisable() {
    StopAllRoutines();
    // A stopped Answer can't reset isProcessing itself. Left true, it would make Receive ignore
    // the next message for the same point.
    isEnableSync = isProcessing = false;
    MultiplayManager::Instance().RemoveRecieverInstance(*this);
}

// The points.

void GameMultiplay::Send(const SyncMessage& message) {
    // Goes to the others only, which is why the host marks itself ready in StartSync instead of
    // answering its own message.
    MultiplayManager::Instance().SendGameData(Constants::TARGET_OTHERS, ClassName, message.methName,
                                              message.sendDataBytes);
}

// The message is taken by value because the routine may send it again many frames later, when the
// caller's object could be gone.
Engine::Routine GameMultiplay::StartSync(SyncMessage message) {
    if (Control::IsRoomGone()) co_return;
    Player& self = *Party().LocalPlayer();
    const SyncIndex point = PointOf(self);
    const bool isHost = Game().isMasterClient;
    const double start = Engine::Time::Now();
    isSyncLost = false;
    Party().ClearReadyAll();  // a member may have answered the last point twice
    for (Player* player : Party().Players()) {
        // Each point judges anew who lost sync. Disconnected members keep their old mark, which
        // FinishSync doesn't look at.
        if (!player->IsDisconnected) player->IsSyncLost = false;
    }
    SetLimits();
    // The flags are cleared above before anything is sent, so an answer to this message can't be
    // wiped by that clearing.
    if (isHost) {
        Send(message);
        self.Ready = true;
    }

    float sinceSent = 0;
    // On the host the flags come one by one from RpcReceivedSync; on a guest RpcAllPlayerSync sets
    // them all at once. The other two conditions end the wait when no more answers would matter.
    while (!Party().IsReadyAll() && !Control::IsRoomGone() && !IsMusicOver(point)) {
        const double elapsed = Engine::Time::Now() - start;
        if (isHost) {
            if (elapsed >= waitHostLimitTime) {
                RemoveMissingMembers();
                break;
            }
            sinceSent += Engine::Time::UnscaledDelta();
            // Only the first point is sent again, about every 8 seconds, so some seven times
            // within a limit of 60. A guest still busy with the first copy ignores the repeats in
            // Receive.
            if (point == SyncIndex::First && sinceSent > kResendSeconds) {
                sinceSent = 0;
                Send(message);
            }
        } else {
            if (elapsed >= waitGuestLimitTime) {
                control().LeaveRoom();
                break;
            }
            // From here on Answer may go ahead. A message that came earlier has been waiting in it
            // until now.
            if (elapsed > (IsAfterMuchMotion(point) ? kSettleSeconds : 0)) isEnableSync = true;
        }
        ShowWaiting(elapsed);
        co_await Engine::NextFrame{};
    }
    FinishSync();
}

// Runs however the wait ended: all ready, time up, music over or room gone.
void GameMultiplay::FinishSync() {
    GameManager& game = Game();
    isEnableSync = false;
    if (Control::IsRoomGone()) {
        // Answer takes this as its sign to give up waiting; otherwise it would go on looking for a
        // point that no longer comes.
        isProcessing = false;
    } else if (game.isMasterClient) {
        // Sent even after a timeout, so the guests that did answer are released as well.
        MultiplayManager::Instance().SendGameData(Constants::TARGET_OTHERS, ClassName, "RpcAllPlayerSync");
    }
    if (game.IsWin) Room::StopEvents();  // nothing that happens to the room matters any more

    const auto isGuest = [](const Player* player) { return !player->IsMasterPlayer && !player->IsDisconnected; };
    const auto& players = Party().Players();
    // all_of alone would also be true with no guest left, so any_of first asks for at least one
    // connected guest. With two guests of whom one lost sync the flag isn't set; with both it is.
    if (std::ranges::any_of(players, isGuest) &&
        std::ranges::all_of(players, [&](const Player* player) { return !isGuest(player) || player->IsSyncLost; })) {
        game.AllPlayerSyncLost = true;
    }
    Party().ClearReadyAll();
    game.view->foreView->ActiveWaiting(false);
}

// The guest's limit is always the longer one, such as 70 against 60, so that the host can remove a
// missing member and release the rest before the guests give up on it. In a quiz, points other
// than these two keep the last limits: the 90 and 100 of SelectCard1 hold until the next
// TurnStart.
void GameMultiplay::SetLimits() {
    const Player& self = *Party().LocalPlayer();
    if (!Game().BattleData->IsQuiz()) {
        waitHostLimitTime = 60;
        waitGuestLimitTime = 70;
    } else if (PointOf(self) == SyncIndex::TurnStart) {
        waitHostLimitTime = 20;
        waitGuestLimitTime = 25;
    } else if (PointOf(self) == SyncIndex::SelectCard1) {
        waitHostLimitTime = 90;
        waitGuestLimitTime = 100;
    }
}

// Called when the host's time is up. With one guest ready and another silent, the silent one is
// removed and the battle goes on. If no connected guest is ready, isAlone stays true and the host
// leaves the room itself.
void GameMultiplay::RemoveMissingMembers() {
    MultiplayManager& room = MultiplayManager::Instance();
    bool isAlone = true;
    for (Player* player : Party().Players()) {
        if (player->IsLocalPlayer || player->IsDisconnected) continue;
        if (player->Ready) {
            isAlone = false;
            continue;
        }
        // Marked at once, without waiting for the room to report the member as gone, so that
        // FinishSync already leaves him out.
        player->IsDisconnected = true;
        // If the kick doesn't succeed, a message to Control on all devices announces the departure
        // instead.
        if (!room.Kick(player->multiplayIndex)) {
            const UserInfo member{player->userId, 0, player->multiplayIndex, false};
            room.SendGameData(Constants::TARGET_ALL, Control::ClassName, "AddLeaveEventKick", member);
        }
    }
    if (isAlone) control().LeaveRoom();
}

void GameMultiplay::ShowWaiting(double elapsed) const {
    BattleForeView& fore = *Game().view->foreView;
    // Waiting is normal while others choose their cards, so no mark is shown at SelectCard1.
    // Elsewhere it appears after a second, and FinishSync takes it away.
    const bool isExpected = PointOf(*Party().LocalPlayer()) == SyncIndex::SelectCard1;
    if (!isExpected && elapsed > kWaitingMarkSeconds && !fore.IsWaiting()) fore.ActiveWaiting(true);
}

void GameMultiplay::RpcReceivedSync(const BattleReceivedReplicationInfo& info) {
    Player* player = Control::HasParty() ? Party().GetPlayer(info.playerIndex) : nullptr;
    const Player* self = player ? Party().LocalPlayer() : nullptr;
    if (!self || !Room::IsSpeaker(*player)) return;
    // The member's point is noted even if it isn't this device's. Only an answer for the same
    // point makes him ready: with this device at point 5, an answer for 4 updates his index and
    // leaves Ready alone.
    player->MultiSyncIndex = info.syncIndex;
    if (info.syncIndex != self->MultiSyncIndex) return;
    player->Ready = true;
    player->IsSyncLost = info.syncLost;
}

// Guests.

void GameMultiplay::RpcAllPlayerSync() {
    // Outside a wait isEnableSync is false, so a release that comes late can't mark anybody ready
    // for the next point.
    if (!isEnableSync || !Room::IsHostSpeaking()) return;
    isEnableSync = false;
    for (Player* player : Party().Players()) {
        player->Ready = true;
        player->MultiSyncIndex = Party().LocalPlayer()->MultiSyncIndex;
    }
}

// Takes one message for a point together with the routine that adopts it. A repeat for the point
// still being worked on is dropped; a message for another point stops the old answer and takes its
// place.
void GameMultiplay::Receive(int32_t syncIndex, Engine::Routine adopt) {
    if (!Room::IsHostSpeaking() || (isProcessing && syncIndex == heardIndex)) return;
    // Once the host speaks of another point, nobody waits for an answer at the last one.
    answer.Stop();
    // Set before the routine starts, because Answer ends at once when it finds this false while
    // waiting.
    isProcessing = true;
    heardIndex = syncIndex;
    answer = StartRoutine(Answer(syncIndex, std::move(adopt)));
}

bool GameMultiplay::IsReadyFor(int32_t syncIndex) const {
    // Both are needed: a guest may be listening, but still at an earlier point than the one the
    // host speaks of.
    return isEnableSync && Party().LocalPlayer()->MultiSyncIndex == syncIndex;
}

// The order is wait, adopt, answer. As the answer goes out last, it carries the isSyncLost that
// adopting has found, and the host doesn't count this guest as ready while a repair is still
// running.
Engine::Routine GameMultiplay::Answer(int32_t syncIndex, Engine::Routine adopt) {
    while (!IsReadyFor(syncIndex)) {
        if (!isProcessing) co_return;  // the room is gone
        co_await Engine::NextFrame{};
    }
    if (adopt.IsRunning()) co_await std::move(adopt);
    ReceiveSync(syncIndex);
    isProcessing = false;
}

void GameMultiplay::ReceiveSync(int32_t syncIndex) const {
    MultiplayManager::Instance().SendGameData(Constants::TARGET_MASTER, ClassName, "RpcReceivedSync",
                                              Game().CreateRecieveBattleReplicationInfo(syncIndex, isSyncLost));
}

// Nothing here waits; it is a routine so that it has the type Receive takes for adopt.
Engine::Routine GameMultiplay::ReceiveSyncPlayer(BattleStartReplicationInfo info) {
    Game().SetReplicationInfo(info);
    co_return;
}

// Waits for the first enemy, because IsSame passes over enemies it can't find and would miss their
// differences. The host's seed is adopted before the check, which compares seeds as well.
Engine::Routine GameMultiplay::ReceiveSyncTurn(StartTurnReplicationInfo info) {
    while (Enemies().EnemyNum() < 1) co_await Engine::NextFrame{};
    Game().SetStartTurnReplicationInfo(info);
    co_await CheckSyncLost(info.syncInfo);
}

Engine::Routine GameMultiplay::ReceiveSyncTurnQuiz(StartTurnQuizReplicationInfo info) {
    while (Enemies().EnemyNum() < 1) co_await Engine::NextFrame{};
    Game().SetStartTurnQuizReplicationInfo(info);
    co_await CheckSyncLost(info.syncInfo);
}

Engine::Routine GameMultiplay::ReceiveSyncWaitCheckWord(EnemyReplicationTargetInfo info) {
    // A target that is dead or unknown here is not taken over, but the rest of the state is still
    // compared.
    if (IsTarget(info.targetIndex)) Enemies().SetTargetReplicationInfo(info);
    co_await CheckSyncLost(info.syncInfo);
}

Engine::Routine GameMultiplay::ReceiveSyncWaitTurnEndLive(EndTurnLiveReplicationInfo info) {
    co_await CheckSyncLost(info.syncInfo);
    // Reached only after a repair has finished. The end of the music then counts for all players,
    // the local one included.
    if (!info.isEndBgm) co_return;
    for (Player* player : Party().Players()) player->IsEndBgm = true;
}

// Differences.

bool GameMultiplay::IsSame(const BattleSyncReplicationInfo& info) const {
    // Made for the same point as the host's, so both leave out the same parts. All differences are
    // logged instead of stopping at the first.
    const BattleSyncReplicationInfo own = Game().CreateBattleSyncReplicationInfo(info.syncIndex);
    bool isSame = true;
    const auto compare = [&](const char* what, const auto& here, const auto& there) {
        if (here == there) return;
        isSame = false;
        Engine::Log::Warning(std::string("SyncLost! : ") + what + " syncIndex:" + std::to_string(info.syncIndex));
    };
    const auto pointsOf = [](const HitPoint& hp) { return std::array{hp.Hp(), hp.MaxHp(), hp.DebilitationVal}; };
    compare("MultiSeed", own.multiSeed, info.multiSeed);
    compare("RandomCount", own.randomCount, info.randomCount);
    compare("ChangeCount", own.changeCnt, info.changeCnt);
    if (info.pInfo) compare("PInfo", pointsOf(own.pInfo->hp), pointsOf(info.pInfo->hp));
    if (info.eInfo) {
        for (const EnemyReplicationInfo& there : info.eInfo->eInfos.Items()) {
            const Enemy* enemy = Enemies().GetEnemyByIndex(there.enemyIndex);
            if (!enemy) continue;
            // Only current and maximum hit points count for an enemy; for the players
            // DebilitationVal is compared as well.
            compare("EInfo", std::pair(enemy->Hp().Hp(), enemy->Hp().MaxHp()),
                    std::pair(there.hp.Hp(), there.hp.MaxHp()));
        }
    }
    // In a quiz without a fight each device only draws its own player's cards.
    const auto& battle = *Game().BattleData;
    if (!own.decksInfo || !info.decksInfo || (battle.IsQuiz() && battle.QuizType == QuizQuestType::Normal))
        return isSame;
    const auto here = own.decksInfo->hands.Items();
    const auto there = info.decksInfo->hands.Items();
    // Compares the places both sides have: hands of 5 and 4 cards are judged by the first 4.
    for (size_t i = 0; i < std::min(here.size(), there.size()); ++i) {
        for (size_t slot = 0; slot < std::min(here[i].size(), there[i].size()); ++slot) {
            compare("HandInfo", here[i][slot].id, there[i][slot].id);
        }
    }
    return isSame;
}

Engine::Routine GameMultiplay::CheckSyncLost(BattleSyncReplicationInfo info) {
    // The music may have ended amidst somebody's move, and nothing depends on that any more.
    if (Game().IsWin && Game().BattleData->IsLive()) co_return;
    // All place their cards at the same time in a quiz, so the letters that these change into by chance may be drawn in
    // another order, or not at all.
    if (Game().BattleData->IsQuiz())
        Util::Random::InitState(Util::Random::MultiSeed(), Util::Random::random_cnt(), info.changeCnt);
    // In a quiz the host's changeCnt has just been taken over, so it can't count as a difference
    // here; the seed and the random count still can.
    if (IsSame(info)) co_return;
    // Two marks for two readers: the member goes to the host with the answer, and the player's is
    // read by FinishSync on this device.
    isSyncLost = Party().LocalPlayer()->IsSyncLost = true;
    const Engine::Ref<SyncLostPopup> popup = SyncLostPopup::Create(Game().view->transform);
    Repair(info);
    co_await Engine::Seconds{kRepairSeconds};
    for (const Enemy* enemy : Enemies().AllEnemies()) {
        if (enemy->image) enemy->image->EndAnimation();
    }
    // The popup may have gone during the pause, so it is tested again.
    if (popup) popup->Close();
}

// Overwrites everything the message carries, not just what differed. Parts that are null, such as
// the enemies at an early point, stay as they are.
void GameMultiplay::Repair(const BattleSyncReplicationInfo& info) {
    Random::InitState(info.multiSeed, info.randomCount, info.changeCnt);
    if (info.pInfo) {
        Party().SetHitPointReplicationInfo(*info.pInfo);
        Party().UpdateHpBar();
    }
    if (info.eInfo) {
        for (const EnemyReplicationInfo& there : info.eInfo->eInfos.Items()) {
            Enemy* enemy = Enemies().GetEnemyByIndex(there.enemyIndex);
            if (!enemy) continue;
            // Must be read before SetReplicationInfo changes it. For an enemy alive here but dead
            // on the host, UpdateEnemyCondition gets true while IsAlive already says false.
            const bool wasAlive = enemy->IsAlive();
            enemy->SetReplicationInfo(there.hp, there.isAlive, there.buffStatus);
            StartRoutine(enemy->UpdateEnemyCondition(wasAlive));
        }
        // After the loop, when every enemy found has its new state.
        Enemies().UpdateAliveEnemies();
    }
    UiView().OnClickPlayerInfo(Control::ActivePlayerIdx, false, true, true);
    if (info.decksInfo) Party().SetDecksReplicationInfo(*info.decksInfo);
}

// What members do between the points.

void GameMultiplay::RpcSyncSelectedCard(const SelectedCardReplicationInfo& info) {
    if (Control::HasParty() && Room::MaySpeakFor(Party().GetPlayer(info.playerIndex))) {
        Game().SetSelectedCardReplicationInfo(info);
    }
}

void GameMultiplay::RpcSyncSelectedGhost(const SelectedGhostReplicationInfo& info) {
    if (Control::HasParty() && Game().isMultiplay) Game().SetSelectedGhostReplicationInfo(info);
}

void GameMultiplay::RpcTargetMarker(const EnemyReplicationTargetInfo& info) {
    if (!Control::HasParty() || !IsTarget(info.targetIndex)) return;
    for (Player* player : Party().Players()) {
        // Each player the sender may speak for remembers the target, even when it comes too late
        // for this turn. The shown target moves only while IsTargetOpen, so a message arriving at
        // CheckWord changes TargetIndex and nothing else.
        if (Room::MaySpeakFor(player)) player->TargetIndex = info.targetIndex;
    }
    if (IsTargetOpen()) Enemies().SetTargetReplicationInfo(info);
}

void GameMultiplay::RpcEndBgm(int32_t playerIndex) {
    Player* player = Control::HasParty() ? Party().GetPlayer(playerIndex) : nullptr;
    if (!player || !Room::IsSpeaker(*player)) return;
    Game().repository->BattleLogRepository().CheckLengthMergeZero(Game().TotalElapsedTurn);
    // The log is checked for any accepted speaker, but a disconnected member's mark isn't touched.
    if (!player->IsDisconnected) player->IsEndBgm = true;
}

}  // namespace Ivra::Scenes::Battle
