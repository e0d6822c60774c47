#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <optional>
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

// A list as it travels: its storage, which has places to spare, how many of them count, and how often it was changed.
template <class T>
struct SentList {
    std::vector<std::optional<T>> _items;
    int32_t _size = 0;
    int32_t _version = 0;
    RECORD(SentList, _items, _size, _version)

    void Add(T item) {
        constexpr size_t kFirstPlaces = 4;
        const auto size = static_cast<size_t>(_size);
        if (size == _items.size()) _items.resize(std::max(kFirstPlaces, 2 * size));
        _items[size] = std::move(item);
        ++_size;
        ++_version;
    }
    // Another member may claim to have sent more than there is.
    std::vector<T> Items() const {
        std::vector<T> items(std::clamp<int64_t>(_size, 0, std::ssize(_items)));
        for (size_t i = 0; i < items.size(); ++i) items[i] = _items[i].value_or(T{});
        return items;
    }
};

struct PlayerReplicationHpInfo {
    HitPoint hp;
    RECORD(PlayerReplicationHpInfo, hp)
};

// The hands of all players, by their places.
struct PlayerReplicationDecksInfo {
    SentList<std::vector<Util::CharaResumeData>> hands;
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
    SentList<EnemyReplicationInfo> eInfos;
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

// Why a card hovers over a slot: the player drags it, another player asks for it, or it is a hint.
enum class BalloonDispMode : int32_t { None, Request, Hint };

// A card that a member holds over a slot.
struct SelectedGhostReplicationInfo : SelectedCardReplicationInfo {
    int32_t prewordIndex = -1;  // the slot before
    BalloonDispMode balloonMode = BalloonDispMode::None;
    RECORD(SelectedGhostReplicationInfo, playerIndex, cardIndex, prewordIndex, wordIndex, unit, kana, balloonMode)
};

}  // namespace Ivra::Scenes::Battle
