// Where the members of a shared battle wait for each other. Alone, nobody has to be waited for.

#include <algorithm>
#include <limits>

#include "api/actroom/ActRoomCalls.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/Control.h"
#include "battle/flow/GameMultiplay.h"
#include "battle/flow/Room.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "engine/frame/Time.h"
#include "framework/net/connect/Connect.h"

namespace Ivra::Scenes::Battle {

using Point = GameManager::BattleSyncIndex;

namespace {

constexpr double kAnswerSeconds = 10;

}  // namespace

Engine::Routine Control::StartSync(Point point, std::function<SyncMessage()> describe, float hostDelay) {
    GameManager& game = Game();
    Party().LocalPlayer()->MultiSyncIndex = static_cast<int32_t>(point);
    if (!game.isMultiplay) co_return;
    const bool isHost = game.isMasterClient;
    if (isHost && hostDelay > 0) co_await Engine::Seconds{hostDelay};
    SyncMessage message = isHost ? describe() : SyncMessage();
    co_await sync_->StartSync(std::move(message));
}

Engine::Routine Control::StartSyncFirst() {
    return StartSync(Point::First,
                     [] { return SyncMessage("RpcSyncFirst", Game().CreateFirstBattleReplicationInfo()); });
}

Engine::Routine Control::StartSyncPlayer() {
    // The host's record throws the dice for all.
    if (!Game().isMultiplay) GameManager::ThrowDice(true);
    return StartSync(Point::BattleStart,
                     [] { return SyncMessage("RpcSyncPlayer", Game().CreateBattleStartReplicationInfo()); });
}

Engine::Routine Control::StartSyncTurn() {
    return StartSync(Point::TurnStart,
                     [] { return SyncMessage("RpcSyncTurn", Game().CreateStartTurnReplicationInfo()); });
}

Engine::Routine Control::StartSyncTurn_Quiz() {
    return StartSync(Point::TurnStart,
                     [] { return SyncMessage("RpcSyncTurnQuiz", Game().CreateStartTurnQuizReplicationInfo()); });
}

Engine::Routine Control::StartSyncCard(Point point) {
    return StartSync(point, [point] {
        return SyncMessage("RpcSyncSelectCard", Game().CreateBattleSyncReplicationInfo(static_cast<int32_t>(point)));
    });
}

Engine::Routine Control::StartSyncSelectCard() {
    return StartSyncCard(static_cast<Point>(static_cast<int32_t>(Point::SelectCard1) + ActiveCount));
}

Engine::Routine Control::StartSyncSelectCardMultiQuiz() { return StartSyncCard(Point::SelectCard1); }

Engine::Routine Control::StartSyncCheckWord() {
    return StartSync(Point::CheckWord, [] {
        const auto point = static_cast<int32_t>(Point::CheckWord);
        return SyncMessage("RpcSyncWaitCheckWord",
                           Game().CreateCheckWordReplicationInfo(Enemies().GetTargetIndex(), point));
    });
}

Engine::Routine Control::StartSyncPreEnemyAttack() {
    return StartSync(Point::PreEnemyAttack, [] {
        const auto point = static_cast<int32_t>(Point::PreEnemyAttack);
        return SyncMessage("RpcSyncPreEnemyAttack", Game().CreateBattleSyncReplicationInfo(point));
    });
}

Engine::Routine Control::StartSyncEnemyAttack() {
    return StartSync(Point::EnemyAttack, [] {
        const auto point = static_cast<int32_t>(Point::EnemyAttack);
        return SyncMessage("RpcSyncEnemyAttack", Game().CreateBattleSyncReplicationInfo(point));
    });
}

Engine::Routine Control::StartSyncWaitTurnEnd() {
    return StartSync(
        Point::TurnEnd, [] { return SyncMessage("RpcSyncWaitTurnEnd", Game().CreateEndTurnReplicationInfo()); }, 0.5f);
}

// The music counts as ended for all when it has ended at the host.
Engine::Routine Control::StartSyncWaitTurnEnd_Live() {
    const auto describe = [] {
        const auto info = Game().CreateEndTurnLiveReplicationInfo(Party().LocalPlayer()->IsEndBgm);
        if (info.isEndBgm) {
            for (Battle::Player* player : Party().Players()) player->IsEndBgm = true;
        }
        return SyncMessage("RpcSyncWaitTurnEndLive", info);
    };
    return StartSync(Point::TurnEnd, describe, 0.5f);
}

Engine::Routine Control::StartSyncWaitBattleEnd() {
    return StartSync(
        Point::BattleEnd, [] { return SyncMessage("RpcSyncWaitBattleEnd", Game().CreateEndBattleReplicationInfo()); },
        1);
}

// The host tells the server who has won with him. The victory counts whatever the answer, and the others wait for him.
Engine::Routine Control::UpdateBattleRoomInfo() {
    if (!Game().isMasterClient) co_return;
    const auto& players = Party().Players();
    std::vector<int32_t> ids, leaders, lucks;
    for (const Battle::Player* player : players) {
        if (player->IsDisconnected) continue;
        const auto leader = player->Deck().leader;
        ids.push_back(static_cast<int32_t>(player->userId));
        leaders.push_back(leader ? leader->param->baseId() : 0);
        lucks.push_back(leader && leader->param->individual ? leader->param->individual->luk : 0);
    }
    for (auto* list : {&ids, &leaders, &lucks}) list->resize(players.size());
    const int64_t hp = std::min<int64_t>(Party().Hp().MaxHp(), std::numeric_limits<int32_t>::max());
    const auto request =
        Http::ActRoom::CreateActRoomUserRequest::Create(Room::Id(), ids, leaders, lucks, static_cast<int32_t>(hp));
    const auto isAnswered = std::make_shared<bool>(false);
    IVKT::Common::Connect::Request(
        request, [isAnswered](const auto&...) { *isAnswered = true; }, true);
    const double start = Engine::Time::Now();
    while (!*isAnswered && Engine::Time::Now() - start < kAnswerSeconds) co_await Engine::NextFrame{};
}

// Another member's card comes to lie on the row.
Engine::Routine Control::WaitOnSetCardMultiplay(std::shared_ptr<SelectedCardReplicationInfo> info) {
    const bool isQuiz = Game().BattleData->IsQuiz();
    if (!isQuiz) {
        Game().cardManager->ResetCollision(true, false);
        view_->foreView->CloseDetailWindow();
    }
    const Engine::Ref<Battle::Player> player = Party().GetPlayer(info->playerIndex);
    co_await SlotRow().OnSetCardMultiplay(std::move(info));
    if (!isQuiz) co_return;
    // Nobody's turn ends here, so nobody else deals him the next card.
    player->Deck().NextCard();
    player->Deck().ShuffleCard(false);
    co_await player->Deck().CheckDrawAbility();
}

}  // namespace Ivra::Scenes::Battle
