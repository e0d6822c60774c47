// A turn begins: whose it is, which letters are given, and who strikes before the player.

#include <algorithm>

#include "battle/damage/EquipActivateButton.h"
#include "battle/damage/EquipEnergy.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/BattleTutrialSequenceControler.h"
#include "battle/enemy/Enemy.h"
#include "battle/flow/Control.h"
#include "battle/flow/Reply.h"
#include "battle/hand/CardView.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleHeaderView.h"
#include "data/cards/BattleData.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Battle {

void Control::TurnStart_Init() {
    GameManager& game = Game();
    game.DisableSkillWindow = game.DisableBackKey = false;
    game.NextTurn();
    view_->foreView->BattleHeaderUIView->UpdateTurnCount();
    Party().SetActivetPlayer(ActivePlayerIdx);
    BeginState();
}

void Control::TurnStart_Proc() {
    if (phaseStep_ == end)
        EndState();
    else if (phaseStep_ == start)
        StartRoutine(ProcTurnStart());
}

void Control::TurnStart_Term() {
    ActiveCount = 0;
    SetModeDirect(Enemies().AliveEnemyNum() < 1 ? State::TurnEnd : State::EnemyFirst);
}

Engine::Routine Control::ProcTurnStart() {
    const Phase phase(*this);
    GameManager& game = Game();
    PlayerManager& party = Party();
    if (!game.isSoloDeck) game.SetAuto(false);  // also when the room is gone

    if (Enemies().AliveEnemyNum() > 0) {
        const bool isLive = game.BattleData->IsLive();
        if (!isLive && std::exchange(isFieldCheck, false)) co_await CheckFieldDisplay();
        co_await ShowActiveHand();
        party.SetActivetPlayer(ActivePlayerIdx);
        if (!isLive) PrepareEquipment();
        co_await BeginPlayersTurn();
    }
    party.ClearAttacker();
    SaveSnapshot(State::TurnStart);
    phase.Go(end);
}

void Control::PrepareEquipment() {
    const Battle::Player& player = *Party().ActivePlayer();
    EquipActivateButton& button = *UiView().EquipActivateButton;
    EquipEnergy& energy = Party().EquipEnergy();
    button.SetEquipItem(player.EquipData);
    energy.InitializeTurnStart();
    button.PlayHasEnoughEnergyAnimation(player.EquipData, energy.NowEnergy(), energy.LastTurnChargedEnergy(),
                                        energy.HasActivated());
}

// The cards of the player whose turn it is, if another one's are shown.
Engine::Routine Control::ShowActiveHand() {
    GameManager& game = Game();
    Battle::Player& player = *Party().ActivePlayer();
    if (player.orderIndex == UiView().NowLookingTabNum()) co_return;
    game.cardManager->StartActiveCardsRoutine(&player);
    while (game.cardManager->CardsLoadedCnt < CardManager::SingleHands) co_await Engine::NextFrame{};
}

// What turns of normal and of live battles share.
Engine::Routine Control::BeginPlayersTurn() {
    GameManager& game = Game();
    Battle::Player& player = *Party().ActivePlayer();
    for (CardView* card : game.cardManager->cardViews()) {
        if (card) card->UpdateBuffVisualAll(player.IsLocalPlayer, false, true);
    }
    game.battleUIManager->ActivePlayer = &player;
    if (game.isMultiplay) player.Deck().ResetAssistUsedFlg();
    UiView().ActiveThinking(ActivePlayerIdx);
    if (isAfkPopupOpened && player.IsLocalPlayer) PutOut();

    game.SetDungeon(false);
    co_await StartSyncTurn();
    if (game.isMultiplay && !game.isMasterClient) co_await Engine::Seconds{0.5f};
    CheckDisconnectAction();
    SlotRow().SetDungeonWord(true);
    game.cardManager->ResetDragArea();
    if (game.TutorialScript()) co_await TutorialTurnStart();
    Enemies().OnTurnStart();
}

Engine::Routine Control::TutorialTurnStart() {
    GameManager& game = Game();
    const int32_t sequence = game.BattleTutorialSequence->GetSequenceIndex();
    if (sequence >= 100 && sequence < 400) {
        co_await Game().StartTutorialActionAsync(GameManager::TutorialTiming::TurnStart);
        co_return;
    }
    const int32_t lesson = sequence == 400 ? 52 : sequence == 900 ? 2 : sequence == 910 ? 50 : 0;
    if (lesson == 0) co_return;

    game.TutorialCardDragDisableAll();
    Reply isClosed;
    game.OpenTutorialPopup(
        lesson, 0, [closed = isClosed.Callback()](int32_t) { closed(); }, true, true);
    co_await isClosed.Wait();
    game.BattleTutorialSequence->IncrementSequenceIndex();
    game.TutorialCardDragEnableAll();
    game.IsTutorial = false;
    view_->foreView->MenuBtnView->HandsBtn->SetInteractable(true);
    SetFooterButtonsEvent(sequence == 400 || game.isSoloDeck);
}

bool Control::DoEnemiesStrikeFirst() {
    const auto isDue = [](const Enemy* enemy) { return enemy->RemainTurn < 2; };
    return !Game().BattleData->IsLive() && std::ranges::any_of(Enemies().AliveEnemies(), isDue);
}

void Control::EnemyFirst_Init() { BeginState(DoEnemiesStrikeFirst() ? start : end); }

void Control::EnemyFirst_Proc() {
    if (phaseStep_ == end)
        EndState();
    else if (phaseStep_ == start)
        StartRoutine(ProcEnemyFirst());
}

Engine::Routine Control::ProcEnemyFirst() {
    const Phase phase(*this);
    co_await Enemies().PlayEnemyBgm();
    co_await Enemies().OnEnemyFirst(false, false);
    phase.Go(end);
}

void Control::EnemyFirst_Term() { SetMode(Party().IsAlive() ? State::Player : State::BattleEnd); }

}  // namespace Ivra::Scenes::Battle
