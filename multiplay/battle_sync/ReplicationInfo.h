#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "api/card/Card.h"
#include "api/master/Wave.h"
#include "data/cards/BuffList.h"
#include "data/cards/CharaData.h"
#include "data/cards/HitPoint.h"
#include "data/store/BattleResumeData.h"
#include "engine/reflect/Record.h"
#include "words/kana/Kana.h"

// What the members of a shared battle tell each other. The names and the order of the fields are those on the wire.
namespace Ivra::Scenes::Battle {

struct PlayerReplicationHpInfo {
    HitPoint hp;
    RECORD(PlayerReplicationHpInfo, hp)
};

// The hands of all players, by their places.
struct PlayerReplicationDecksInfo {
    std::vector<std::vector<Util::CharaResumeData>> hands;
    RECORD(PlayerReplicationDecksInfo, hands)
};

struct EnemyReplicationInfo {
    int32_t enemyIndex = 0;
    HitPoint hp;
    bool isAlive = false;
    std::vector<Common::BuffStatus> buffStatus;  // without ShieldBlock
    RECORD(EnemyReplicationInfo, enemyIndex, hp, isAlive, buffStatus)
};

struct EnemyReplicationHpInfo {
    std::vector<EnemyReplicationInfo> eInfos;
    RECORD(EnemyReplicationHpInfo, eInfos)
};

// The host's battle at a GameManager::BattleSyncIndex. The last two come from the first turn on.
struct BattleSyncReplicationInfo {
    int32_t syncIndex = 0;
    int32_t multiSeed = 0;
    int32_t randomCount = 0;
    int32_t changeCnt = 0;
    std::shared_ptr<PlayerReplicationHpInfo> pInfo;
    std::shared_ptr<EnemyReplicationHpInfo> eInfo;
    std::shared_ptr<PlayerReplicationDecksInfo> decksInfo;
    RECORD(BattleSyncReplicationInfo, syncIndex, multiSeed, randomCount, changeCnt, pInfo, eInfo, decksInfo)
};

struct BattleStartReplicationInfo {
    bool isEnableContinue = false;
    BattleSyncReplicationInfo syncInfo;
    RECORD(BattleStartReplicationInfo, isEnableContinue, syncInfo)
};

struct StartTurnReplicationInfo {
    std::string dungeonWord;
    int32_t wordsIndex = 0;
    int32_t wordsGroupIndex = 0;
    int32_t wordTurnCnt = 0;
    int32_t dungeonWordsId = 0;
    BattleSyncReplicationInfo syncInfo;
    RECORD(StartTurnReplicationInfo, dungeonWord, wordsIndex, wordsGroupIndex, wordTurnCnt, dungeonWordsId, syncInfo)
};

struct StartTurnQuizReplicationInfo : StartTurnReplicationInfo {
    std::shared_ptr<Http::Battle::QuizBase> quizBase;
    DERIVED_RECORD(StartTurnQuizReplicationInfo, StartTurnReplicationInfo, quizBase)
};

struct EnemyReplicationTargetInfo {
    int32_t targetIndex = -1;
    BattleSyncReplicationInfo syncInfo;
    RECORD(EnemyReplicationTargetInfo, targetIndex, syncInfo)
};
struct CheckWordReplicationTargetInfo : EnemyReplicationTargetInfo {
    DERIVED_RECORD(CheckWordReplicationTargetInfo, EnemyReplicationTargetInfo)
};

struct EndTurnReplicationInfo {
    BattleSyncReplicationInfo syncInfo;
    RECORD(EndTurnReplicationInfo, syncInfo)
};

struct EndTurnLiveReplicationInfo {
    bool isEndBgm = false;  // at the host
    BattleSyncReplicationInfo syncInfo;
    RECORD(EndTurnLiveReplicationInfo, isEndBgm, syncInfo)
};

struct BattleEndReplicationInfo {
    BattleSyncReplicationInfo syncInfo;
    RECORD(BattleEndReplicationInfo, syncInfo)
};

// A member's answer to the host.
struct BattleReceivedReplicationInfo {
    int32_t playerIndex = 0;
    int32_t syncIndex = 0;
    bool syncLost = false;  // it had differed, and is repaired
    RECORD(BattleReceivedReplicationInfo, playerIndex, syncIndex, syncLost)
};

struct KanaReplicationInfo {
    char16_t c = 0;
    std::string str;
    int32_t id = 0;
    int32_t option = 0;
    int32_t idx = 0;
    int32_t element = 0;
    RECORD(KanaReplicationInfo, c, str, id, option, idx, element)
};

// A card that a member has placed.
struct SelectedCardReplicationInfo {
    int32_t playerIndex = 0;
    int32_t cardIndex = 0;
    int32_t wordIndex = 0;
    std::shared_ptr<Http::Card::CardInfo> unit;
    KanaReplicationInfo kana;
    RECORD(SelectedCardReplicationInfo, playerIndex, cardIndex, wordIndex, unit, kana)

    void SetCard(const Common::CharaData& card) {
        unit = card.param->individual;
        const Ivra::Kana& letter = card.Kana;
        kana = {letter.Char(), letter.String(), letter.Id(), letter.Option(), letter.Idx(), letter.Element()};
    }
    Ivra::Kana GetKana() const { return {kana.c, kana.element}; }
};

// A card that a member holds over a slot.
struct SelectedGhostReplicationInfo : SelectedCardReplicationInfo {
    int32_t prewordIndex = -1;  // the slot before
    int32_t balloonMode = 0;    // a GhostBalloonView::BalloonDispMode
    DERIVED_RECORD(SelectedGhostReplicationInfo, SelectedCardReplicationInfo, prewordIndex, balloonMode)
};

}  // namespace Ivra::Scenes::Battle
