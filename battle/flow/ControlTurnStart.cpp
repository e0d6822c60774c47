// A turn begins: whose it is, which letters are given, and who strikes before the player.

#include <algorithm>

#include "battle/damage/EquipActivateButton.h"
#include "battle/damage/EquipEnergy.h"
#include "battle/damage/Player.h"
#include "battle/dialogs/BattleTutorialActionFacade.h"
#include "battle/dialogs/BattleTutrialSequenceControler.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyManager.h"
#include "battle/flow/Control.h"
#include "battle/flow/GameManager.h"
#include "battle/flow/Reply.h"
#include "battle/flow/Room.h"
#include "battle/flow/View.h"
#include "battle/party/CardManager.h"
#include "battle/party/CardView.h"
#include "battle/party/PlayerDeck.h"
#include "battle/party/PlayerManager.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleHeaderView.h"
#include "battle/view/BattleUIManager.h"
#include "battle/view/BattleUIView.h"
#include "battle/view/DispWordController.h"
#include "data/cards/BattleData.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Battle {

using BattleTutorial::TutorialActionTiming;

void Control::TurnStart_Init() {
    GameManager& game = Game();
    game.DisableSkillWindow = game.DisableBackKey = false;
    game.NextTurn();
    view_->foreView->BattleHeaderUIView->UpdateTurnCount();
    game.playerManager->SetActivetPlayer(ActivePlayerIdx);
    BeginState();
}

void Control::TurnStart_Proc() {
    if (phaseStep_ == end) EndState();
    else if (phaseStep_ == start) StartRoutine(ProcTurnStart());
}

void Control::TurnStart_Term() {
    ActiveCount = 0;
    SetModeDirect(Game().enemyManager->AliveEnemyNum() < 1 ? State::TurnEnd : State::EnemyFirst);
}

Engine::Routine Control::ProcTurnStart() {
    const Phase phase(*this);
    GameManager& game = Game();
    PlayerManager& party = *game.playerManager;
    if (game.isMultiplay) game.SetAuto(false);

    if (game.enemyManager->AliveEnemyNum() > 0) {
        if (std::exchange(isFieldCheck, false)) co_await CheckFieldDisplay();
        co_await ShowActiveHand();

        party.SetActivetPlayer(ActivePlayerIdx);
        Battle::Player& player = *party.ActivePlayer();
        EquipActivateButton& button = *view_->uiView->EquipActivateButton;
        EquipEnergy& energy = party.EquipEnergy();
        button.SetEquipItem(player.EquipData);
        energy.InitializeTurnStart();
        button.PlayHasEnoughEnergyAnimation(player.EquipData, energy.NowEnergy(), energy.LastTurnChargedEnergy(),
                                            energy.HasActivated());
        co_await BeginPlayersTurn();
    }
    party.ClearAttacker();
    SaveSnapshot(State::TurnStart);
    phase.Go(end);
}

// The cards of the player whose turn it is, if another one's are shown.
Engine::Routine Control::ShowActiveHand() {
    GameManager& game = Game();
    Battle::Player& player = *game.playerManager->ActivePlayer();
    if (player.orderIndex == view_->uiView->NowLookingTabNum()) co_return;
    game.cardManager->StartActiveCardsRoutine(&player);
    while (game.cardManager->CardsLoadedCnt < CardManager::SingleHands) co_await Engine::NextFrame{};
}

// What turns of normal and of live battles share.
Engine::Routine Control::BeginPlayersTurn() {
    GameManager& game = Game();
    Battle::Player& player = *game.playerManager->ActivePlayer();
    for (CardView* card : game.cardManager->cardViews()) {
        if (card) card->UpdateBuffVisualAll(player.IsLocalPlayer, false, true);
    }
    game.battleUIManager->ActivePlayer = &player;
    if (game.isMultiplay) player.Deck->ResetAssistUsedFlg();
    view_->uiView->ActiveThinking(ActivePlayerIdx);
    if (isAfkPopupOpened && player.IsLocalPlayer) Room::Disconnect();

    game.SetDungeon(false);
    co_await StartSyncTurn();
    if (game.isMultiplay && !game.isMasterClient) co_await Engine::Seconds{0.5f};
    CheckDisconnectAction();
    game.battleUIManager->Word->SetDungeonWord(true);
    game.cardManager->ResetDragArea();
    if (game.TutorialScript()) co_await TutorialTurnStart();
    game.enemyManager->OnTurnStart();
}

Engine::Routine Control::TutorialTurnStart() {
    GameManager& game = Game();
    const int32_t sequence = game.BattleTutorialSequence->GetSequenceIndex();
    if (sequence >= 100 && sequence < 400) {
        co_await game.TutorialScript()->StartActionAsync(TutorialActionTiming::TurnStart);
        co_return;
    }
    const int32_t lesson = sequence == 400 ? 52 : sequence == 900 ? 2 : sequence == 910 ? 50 : 0;
    if (lesson == 0) co_return;

    game.TutorialCardDragDisableAll();
    Reply isClosed;
    game.OpenTutorialPopup(lesson, 0, [closed = isClosed.Callback()](int32_t) { closed(); }, true, true);
    co_await isClosed.Wait();
    game.BattleTutorialSequence->IncrementSequenceIndex();
    game.TutorialCardDragEnableAll();
    game.IsTutorial = false;
    SetFooterButtonsEvent(sequence == 400 || game.isSoloDeck);
}

void Control::EnemyFirst_Init() {
    const auto isDue = [](const Enemy* enemy) { return enemy->RemainTurn < 2; };
    const bool strikes = !Game().BattleData->IsLive() && std::ranges::any_of(Game().enemyManager->AliveEnemies(), isDue);
    BeginState(strikes ? start : end);
}

void Control::EnemyFirst_Proc() {
    if (phaseStep_ == end) EndState();
    else if (phaseStep_ == start) StartRoutine(ProcEnemyFirst());
}

Engine::Routine Control::ProcEnemyFirst() {
    const Phase phase(*this);
    co_await Game().enemyManager->PlayEnemyBgm();
    co_await Game().enemyManager->OnEnemyFirst(false, false);
    phase.Go(end);
}

void Control::EnemyFirst_Term() { SetMode(Game().playerManager->IsAlive() ? State::Player : State::BattleEnd); }

}  // namespace Ivra::Scenes::Battle
