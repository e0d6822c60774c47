// What the members of a shared battle tell each other about it: made by the host, adopted by the others.

#include "battle/damage/Surroundings.h"
#include "battle/enemy/EnemyManager.h"
#include "battle/flow/BattleServices.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/util/Random.h"
#include "engine/base/Utf.h"
#include "multiplay/battle_sync/ReplicationInfo.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Util::Random;

namespace {

constexpr int32_t IndexOf(GameManager::BattleSyncIndex point) { return static_cast<int32_t>(point); }

}  // namespace

// Seeds the random numbers from the battle's own seed. The snapshots made afterwards carry the
// resulting MultiSeed, and the setters further down pass that to InitState with the same flag,
// true for the battle's start and false for a turn's, so both sides draw from the same beginning.
void GameManager::ThrowDice(bool isBattleStart) { Random::InitState(BattleServices::current.seed(), isBattleStart); }

// A snapshot of the random state and the hit points at one point. It is used in two ways: the host
// sends it, and GameMultiplay::IsSame makes one of the local state for the same syncIndex to
// compare with the host's.
BattleSyncReplicationInfo GameManager::CreateBattleSyncReplicationInfo(int32_t syncIndex) {
    BattleSyncReplicationInfo info;
    info.syncIndex = syncIndex;
    info.multiSeed = Random::MultiSeed();
    info.randomCount = Random::random_cnt();
    info.changeCnt = Random::ChangeCnt();
    info.pInfo = std::make_shared<PlayerReplicationHpInfo>(playerManager->CreateHitPointReplicationInfo());
    // Only the points after WaveStart carry enemies and hands. Up to and including WaveStart,
    // eInfo and decksInfo stay null, so a reader has to test them before use. The test goes by
    // order, so a point added to the enum falls on one side or the other by its place there.
    if (syncIndex > IndexOf(BattleSyncIndex::WaveStart)) {
        info.eInfo = std::make_shared<EnemyReplicationHpInfo>(enemyManager->CreateHitPointReplicationInfo());
        info.decksInfo = std::make_shared<PlayerReplicationDecksInfo>(playerManager->CreateDecksReplicationInfo());
    }
    return info;
}

BattleSyncReplicationInfo GameManager::CreateFirstBattleReplicationInfo() {
    return CreateBattleSyncReplicationInfo(IndexOf(BattleSyncIndex::First));
}

BattleStartReplicationInfo GameManager::CreateBattleStartReplicationInfo() {
    // The seeding has to come before the snapshot, which reads the seed and counters back from
    // Random. Taken the other way round, the message would hold the state from before the dice
    // were thrown.
    ThrowDice(true);
    const auto& quest = BattleData->questData->master;
    // Without a quest, IsEnableContinue keeps the value it had, and that value is sent.
    if (quest) IsEnableContinue = quest->is_enable_continue;
    return {IsEnableContinue, CreateBattleSyncReplicationInfo(IndexOf(BattleSyncIndex::BattleStart))};
}

StartTurnReplicationInfo GameManager::CreateStartTurnReplicationInfo() {
    // As at the battle's start, the dice are thrown first so that the snapshot below holds this
    // turn's seed.
    ThrowDice(false);
    return {
        DungeonWord(), DungeonWordsIdx(),        WordsGroupIndex(),
        WordTurnCnt(), SelectedDungeonWordsId(), CreateBattleSyncReplicationInfo(IndexOf(BattleSyncIndex::TurnStart))};
}

StartTurnQuizReplicationInfo GameManager::CreateStartTurnQuizReplicationInfo() {
    StartTurnQuizReplicationInfo info{CreateStartTurnReplicationInfo(), nullptr};
    // The message gets its own copy of the quiz. Without a current quiz the pointer stays null,
    // and the receiver then keeps the quiz it has.
    if (const auto& quiz = BattleData->quizData->CurrentQuiz)
        info.quizBase = std::make_shared<Http::Battle::QuizBase>(*quiz);
    return info;
}

EnemyReplicationTargetInfo GameManager::CreateTargetReplicationInfo(int32_t targetIndex, int32_t syncIndex) {
    return {targetIndex, CreateBattleSyncReplicationInfo(syncIndex)};
}

CheckWordReplicationTargetInfo GameManager::CreateCheckWordReplicationInfo(int32_t targetIndex, int32_t syncIndex) {
    return {CreateTargetReplicationInfo(targetIndex, syncIndex)};
}

EndTurnReplicationInfo GameManager::CreateEndTurnReplicationInfo() {
    return {CreateBattleSyncReplicationInfo(IndexOf(BattleSyncIndex::TurnEnd))};
}

EndTurnLiveReplicationInfo GameManager::CreateEndTurnLiveReplicationInfo(bool isEndBgm) {
    return {isEndBgm, CreateBattleSyncReplicationInfo(IndexOf(BattleSyncIndex::TurnEnd))};
}

BattleEndReplicationInfo GameManager::CreateEndBattleReplicationInfo() {
    return {CreateBattleSyncReplicationInfo(IndexOf(BattleSyncIndex::BattleEnd))};
}

BattleReceivedReplicationInfo GameManager::CreateRecieveBattleReplicationInfo(int32_t syncIndex, bool isSyncLost) {
    return {playerManager->LocalPlayerIndex(), syncIndex, isSyncLost};
}

// Adopts without comparing: the seed and the players' hit points are simply overwritten.
void GameManager::SetReplicationInfo(const BattleStartReplicationInfo& info) {
    Random::InitState(info.syncInfo.multiSeed, true);
    if (info.syncInfo.pInfo) playerManager->SetHitPointReplicationInfo(*info.syncInfo.pInfo);
    IsEnableContinue = info.isEnableContinue;
}

void GameManager::SetStartTurnReplicationInfo(const StartTurnReplicationInfo& info) {
    Random::InitState(info.syncInfo.multiSeed, false);
    // Letters that no row has, as a changed client may send them, leave this device's own.
    const auto letters = static_cast<int32_t>(Engine::Utf16Length(info.dungeonWord));
    if (letters >= WordManager::WordMin && letters <= WordManager::WordMax)
        dungeonWordControl.WordStr = info.dungeonWord;
    dungeonWordControl.WordsIdx = info.wordsIndex;
    dungeonWordControl.WordsGroupIndex = info.wordsGroupIndex;
    dungeonWordControl.WordTurnCount = info.wordTurnCnt;
    dungeonWordControl.SelectedDungeonWordsId = info.dungeonWordsId;
}

void GameManager::SetStartTurnQuizReplicationInfo(const StartTurnQuizReplicationInfo& info) {
    // Outside a quiz the whole message is dropped, its seed and words included.
    if (!BattleData->IsQuiz()) return;
    if (info.quizBase) BattleData->quizData->SetCurrentQuiz(info.quizBase);
    SetStartTurnReplicationInfo(info);
}

void GameManager::SetSelectedGhostReplicationInfo(const SelectedGhostReplicationInfo& info) {
    battleUIManager->Word()->OnSetGhostMultiplay(info);
}

}  // namespace Ivra::Scenes::Battle
