// The player fills the free slots, one card a round: ready, input, finish.

#include <algorithm>

#include "battle/damage/AbilityController.h"
#include "battle/damage/FieldUtil.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/BattleTutorialActionFacade.h"
#include "battle/dialogs/SkillWindowView.h"
#include "battle/dialogs/StampWindowView.h"
#include "battle/flow/Control.h"
#include "battle/flow/TurnEffects.h"
#include "battle/hand/CardView.h"
#include "battle/hand/DeckCardWindowView.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleHeaderView.h"
#include "battle/view/DispTimerController.h"
#include "data/cards/BattleData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/frame/Time.h"
#include "engine/input/Vibration.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/battle_sync/ReplicationInfo.h"
#include "widgets/BattlePlayerChangeView.h"
#include "widgets/InfoScrollView.h"
#include "words/logic/WordManager.h"
#include "words/logic/WordPrediction.h"

namespace Ivra::Scenes::Battle {

namespace {

using TimerText = DispTimerController::TurnState;

// The party has a place for the attackers of so many cards a turn, however many slots the row leaves free.
constexpr int32_t MaxPlacements = PlayerManager::AttackerNum;

constexpr float kPatience = 10;  // seconds

}  // namespace

bool Control::CanPlaceCard() const { return ActiveCount < MaxPlacements && Game().wordManager->CheckEmptyWords(); }

void Control::Player_Init() {
    GameManager& game = Game();
    SaveSnapshot(GetState(State::Player));
    const bool canChooseTarget = !game.BattleData->IsQuiz();
    Enemies().EnableChangeTarget = canChooseTarget;
    if (canChooseTarget) Enemies().SetTargetIndex();
    UiView().ActivePlayerWindow(true);
    CheckDisconnectAction();
    isAllEnemyKilled = false;
    view_->foreView->BattleHeaderUIView->SetEnableFieldButton(true);
    turnPlaces_ = OpenSlots() + ActiveCount;
    BeginState();
}

void Control::Player_Proc() {
    if (isDisconnectActionChecking || Game().IsOpenDisconnectDialog) return;
    switch (phaseStep_) {
        case 0:
            if (CanPlaceCard()) {
                Game().SetIsInputTerm(false);
                phaseStep_ = 1;
            } else {
                StartInputRoutine(ProcWaitEffectEnd());
            }
            break;
        case 1:
            if (CanPlaceCard())
                StartInputRoutine(ProcReady());
            else
                phaseStep_ = end;
            break;
        case 2:
            if (CanPlaceCard())
                StartInputRoutine(ProcInput());
            else
                phaseStep_ = end;
            break;
        case 3:
            StartInputRoutine(ProcFinish());
            break;
        case end:
            EndState();
            return;
    }
    CheckDisconnectAction();
}

void Control::Player_Term() {
    const GameManager& game = Game();
    ActiveCount = 0;
    othersMoves_.clear();
    if (auto* timer = game.battleUIManager->TimerController.Get()) timer->StopTimer();
    view_->foreView->CloseDetailWindow();
    view_->foreView->BattleHeaderUIView->SetEnableFieldButton(false);
    SlotRow().ClearGhosts();
    if (!Party().IsAlive())
        SetMode(State::BattleEnd);
    else
        SetMode(isAllEnemyKilled ? State::TurnEnd : State::CheckWord);
}

void Control::StartInputRoutine(Engine::Routine routine) {
    inputRoutine_.Stop();
    isWaitingForCard_ = false;
    inputRoutine_ = StartRoutine(std::move(routine));
}

void Control::RestartInput() {
    // A card that is on its way to its slot gets there first; its round then goes on by itself.
    if (!isWaitingForCard_ || !Game().IsInputTerm()) return;
    inputRoutine_.Stop();
    isWaitingForCard_ = false;
    phaseStep_ = 1;
}

Engine::Routine Control::ProcReady() {
    const Phase phase(*this);
    GameManager& game = Game();
    if (game.isSoloDeck) co_await CheckTutorialPopup(game.BattleData->waveDatas()[waveIndex_]->master->uniq_id);

    Party().SetActivetPlayer(ActivePlayerIdx);
    const Engine::Ref<Battle::Player> player = Party().ActivePlayer();
    game.battleUIManager->ActivePlayer = player;
    while (!game.cardManager->AppearanceAnimeEnd()) co_await Engine::NextFrame{};
    if (game.isMultiplay) co_await Engine::Seconds{0.3f};

    view_->foreView->ActiveWaiting(false);
    // Once a turn, however often its first card is asked for anew.
    const bool isFirst = ActiveCount == 0 && !game.isTurnOpened;
    const bool isLive = game.BattleData->IsLive();
    if (!game.isSoloDeck && isFirst) player->Deck().ResetAssistUsedFlg();
    UiView().ActiveThinking(ActivePlayerIdx);
    if (isFirst) {
        if (!game.isSoloDeck) {
            game.cardManager->AssistCardEnable(true);
            co_await player->Deck().EntryAssistCard(usedWordIdList);
            if (!isLive) FieldUtil::SetFieldBuffIcon(player->Deck().AssistCard().get(), true);
        }
        if (!isLive) co_await game.AbilityController->TurnStartPlayerAbility();
        game.isTurnOpened = true;
    }
    if (!game.isSoloDeck) {
        SlotRow().ClearGhosts();
        if (!player->IsLocalPlayerMove) {
            isGhost = true;
            UiView().ShowGhostMessageBoard(ActivePlayerIdx);
        }
    }
    game.cardManager->UpdateCardViewParts();
    phase.Go(2);
}

Engine::Routine Control::ProcInput() {
    const Phase phase(*this);
    GameManager& game = Game();
    UiView().ActivePlayerWindow(true);
    game.DisableSkillWindow = false;

    const bool isLive = game.BattleData->IsLive();
    if (!isLive) co_await TurnEffects::ExecBadStatus();
    if (!Party().IsAlive()) {
        phase.Go(end);
        co_return;
    }
    charaDetail->ResetCharaData();
    const Engine::Ref<Battle::Player> player = Party().ActivePlayer();
    co_await StartWaitInput(player, ActiveCount);
    if (isLive ? IsEndBgmPlayers() : isAllEnemyKilled) {
        if (!isLive) game.wordManager->wordPredict()->StopPrediction();
        phase.Go(end);
        co_return;
    }
    if (player->IsLocalPlayer && !game.isAutoPlay) ResetLeftAloneCount();

    if (!game.changePlayer) {
        UiView().DeactivePlayerWindow();
        game.DisableSkillWindow = true;
        if (game.TutorialScript()) {
            TutorialPlayer();
            co_await Engine::NextFrame{};
        }
        co_await DrawNextCard(player);
    }
    view_->foreView->DeckView->UpdateWindow();
    LeaveInput(phase);
}

void Control::LeaveInput(const Phase& phase) {
    GameManager& game = Game();
    if (game.changePlayer && CheckSetCard()) {
        UiView().HideNoDragView();
        game.changePlayer = false;
        phase.Go(1);
    } else {
        game.DisableSkillWindow = false;
        phase.Go(3);
    }
}

Engine::Routine Control::DrawNextCard(Engine::Ref<Battle::Player> player) {
    GameManager& game = Game();
    game.isExecutedEntryCardBadStatus = false;  // it strikes again before the next card
    player->Deck().NextCard();
    player->Deck().ShuffleCard(false);
    if (UiView().NowLookingTabNum() == player->orderIndex) {
        co_await player->Deck().EntryCard(usedWordIdList);
    } else {
        co_await player->Deck().CheckDrawAbility();
        SaveSnapshot(GetState(State::Player));
    }
    game.cardManager->ResetCollision(true, false);
    SlotRow().ClearGhosts();
    game.battleUIManager->ActivePlayer = Party().ActivePlayer();
    game.SetIsInputTerm(false);
}

Engine::Routine Control::StartWaitInput(Engine::Ref<Battle::Player> player, int32_t orderIndex) {
    GameManager& game = Game();
    PlayerManager& party = Party();
    DispWordController& row = SlotRow();
    isWaitingForCard_ = true;
    while (!game.cardManager->AppearanceAnimeEnd()) co_await Engine::NextFrame{};

    party.orderIndex = orderIndex;
    const auto hasBegun = [](const Battle::Player* member) { return member->isFirstActivate; };
    if (std::ranges::none_of(party.Players(), hasBegun)) player->isFirstActivate = true;
    if (game.isHint || game.isAutoPlay) game.wordManager->wordPredict()->StartPrediction();
    TutorialPlayerFingerDisp();
    UiView().SwitchPlayerWindow(ActivePlayerIdx);

    game.changePlayer = false;
    const bool isQuiz = game.BattleData->IsQuiz();
    const bool placesHere = game.isSoloDeck || isQuiz || player->IsLocalPlayerMove;
    if (game.isSoloDeck || isQuiz) {
        game.SetIsInputTerm(true);
        isGhost = false;
        view_->foreView->CloseDetailWindow();
        row.isEnableInput = true;
        if (isQuiz) ShowQuizQuestion();
    } else if (placesHere) {
        co_await OpenOwnMultiplayTurn(player);
    } else {
        row.isEnableInput = false;
        game.SetIsInputTerm(false);
        ShowOthersTurn(*player);
        game.SetIsInputTerm(true);
    }
    UiView().EnableTab = true;

    while (row.isEnableInput && !IsInputOver()) co_await Engine::NextFrame{};
    // From here on the round is played to its end.
    if (placesHere) isWaitingForCard_ = false;
    while (!Enemies().IsGimmickEffectEnd()) co_await Engine::NextFrame{};
    while (!party.IsGimmickEffectEnd()) co_await Engine::NextFrame{};
    if (placesHere) co_return;

    row.isEnableInput = true;
    isGhost = true;
    co_await PlayOthersMoves();
    isWaitingForCard_ = false;
    UiView().EnableTab = false;
}

Engine::Routine Control::PlayOthersMoves() {
    float waited = 0;
    while (!Game().changePlayer && !IsInputOver()) {
        if (othersMoves_.empty()) {
            co_await Engine::NextFrame{};
            const float before = std::exchange(waited, waited + Engine::Time::UnscaledDelta());
            if (before < kPatience && waited >= kPatience) PromiseAnEnd();
            continue;
        }
        const OthersMove move = std::move(othersMoves_.front());
        othersMoves_.pop_front();
        if (!move.placement || IsPossiblePlacement(*move.placement)) {
            isOthersMovePlayed_ = true;
            isWaitingForCard_ = false;
            if (move.placement) {
                co_await WaitOnSetCardMultiplay(move.placement);
            } else {
                co_await ActivateEquipAbility(move.target);
            }
            isOthersMovePlayed_ = false;
            isWaitingForCard_ = true;
            if (move.placement) co_return;
        }
        // He may have left meanwhile, so that this device places the next card.
        if (Party().ActivePlayer()->IsLocalPlayerMove) ChangeMover();
    }
}

// Whoever waits for a slow player reads that it doesn't last for ever. Live battles have no other clock than their
// music.
void Control::PromiseAnEnd() {
    if (Game().BattleData->IsLive()) return;
    Common::InfoScrollView::Instance()->SetText(ZLKIT::Text::Manager::GetText("battle_multi_wait_limit"));
}

bool Control::IsInputOver() { return Game().BattleData->IsLive() ? CheckEndBgm() : isAllEnemyKilled; }

// This device places a card in a shared battle. Only the first card of a turn is announced and timed.
Engine::Routine Control::OpenOwnMultiplayTurn(Engine::Ref<Battle::Player> player) {
    GameManager& game = Game();
    BattleUIView& ui = UiView();
    isGhost = false;
    SlotRow().isEnableInput = true;
    game.SetIsInputTerm(false);
    const auto setTimerText = [&game](TimerText text) {
        if (auto* timer = game.battleUIManager->TimerController.Get()) timer->SetTimerTextMode(text);
    };
    setTimerText(TimerText::MyTurn);
    if (ActiveCount == 0) {
        view_->stampWindowView->CloseWindow();  // it lies over the hand
        if (!Party().IsLocalPlayerOnly() && game.isMultiplay && !game.BattleData->IsLive()) {
            if (auto* timer = game.battleUIManager->TimerController.Get()) {
                timer->StartTimer(player->IsLocalPlayerMove, ActivePlayerIdx, [this] { OnTimeOver(); });
            }
            view_->foreView->CloseDetailWindow();
            ui.ShowGhostMessageBoard(ActivePlayerIdx);
            ui.ActiveYourTurn(true);
            if (Util::Context::VibMultiTurnStart) Engine::Vibrate();
            while (ui.GetYourTurnDisp()) co_await Engine::NextFrame{};
        }
        setTimerText(TimerText::None);
        ui.UpdatePlayerWindow(ActivePlayerIdx);
    }
    game.SetIsInputTerm(true);
}

// Says whose turn it is, and how long it is until the own one.
void Control::ShowOthersTurn(const Battle::Player& player) {
    GameManager& game = Game();
    DispTimerController* timer = game.battleUIManager->TimerController;
    if (!timer) return;
    // The host plays for members who have left.
    const Battle::Player* named = &player;
    if (player.IsDisconnected) {
        const auto& players = Party().Players();
        const auto host =
            std::ranges::find_if(players, [](const Battle::Player* member) { return member->IsMasterPlayer; });
        if (host != players.end()) named = *host;
    }
    timer->SetTurnPlayerName(named->Name);
    if (ActiveCount == 0 && !game.BattleData->IsLive())
        Common::BattlePlayerChangeView::Create(view_->foreView->transform)->Play();
    if (game.IsLocalPlayerActivatedCnt < Party().GetLocalPlayerActiveCount()) {
        timer->SetWaitTurnNumber(calcWaitTurn(ActivePlayerIdx));
        timer->SetTimerTextMode(TimerText::WaitTurn);
    } else {
        timer->SetTimerTextMode(TimerText::OtherTurn);
    }
}

void Control::ShowQuizQuestion() {
    const Common::BattleData& battle = *Game().BattleData;
    if (auto* timer = Game().battleUIManager->TimerController.Get()) timer->StartQuizTimer({}, battle.QuizTimeLimit);
    if (const auto& quiz = battle.quizData->CurrentQuiz) UiView().ShowQuizQuestion(quiz->question, quiz->file_name);
}

Engine::Routine Control::ProcFinish() {
    const Phase phase(*this);
    GameManager& game = Game();
    UiView().HideNoDragView();
    SlotRow().InitCurrentWord();
    co_await Engine::NextFrame{};
    SaveSnapshot(State::Player);
    co_await StartSyncSelectCard();
    ++ActiveCount;
    game.cardManager->UpdateCardViewParts();
    phase.Go(Party().IsAlive() ? start : end);
}

Engine::Routine Control::ProcWaitEffectEnd() {
    const Phase phase(*this);
    while (!Enemies().IsGimmickEffectEnd()) co_await Engine::NextFrame{};
    while (!Party().IsGimmickEffectEnd()) co_await Engine::NextFrame{};
    phase.Go(end);
}

void Control::OnSetCard(int32_t index) {
    DispWordController& row = SlotRow();
    row.StartRoutine(row.OnSetCard(index, [view = view_] {
        if (view && view->foreView) view->foreView->CloseDetailWindow();
    }));
}

// Other devices are not believed blindly: the card must come from the player whose turn it is (all answer at once in a
// quiz), whom this device doesn't move itself. It is placed when this device has come as far as his.
void Control::OnSetCardMultiplay(const SelectedCardReplicationInfo& info) {
    const GameManager& game = Game();
    const Battle::Player* player = Party().GetPlayer(info.playerIndex);
    const bool isHisTurn = game.BattleData->IsQuiz() || info.playerIndex == ActivePlayerIdx;
    if (game.isMultiplay && player && !player->IsLocalPlayerMove && isHisTurn)
        othersMoves_.push_back({std::make_shared<SelectedCardReplicationInfo>(info)});
    else
        Engine::Log::Warning("A placement by somebody whose turn it isn't was ignored");
}

// It must also fit into the hand and the row, which are the same on all devices once they have come equally far.
bool Control::IsPossiblePlacement(const SelectedCardReplicationInfo& info) {
    const bool isPossible = Party().GetPlayer(info.playerIndex)->Deck().GetHandCards(info.cardIndex) &&
                            info.wordIndex >= 0 && info.wordIndex < Game().wordManager->wordLength;
    if (!isPossible) Engine::Log::Warning("A placement that the battle doesn't allow was ignored");
    return isPossible;
}

int32_t Control::OpenSlots() const {
    const WordManager& row = *Game().wordManager;
    const auto isOpen = [](const LetterSlot* slot) { return slot && slot->IsEmpty(); };
    return static_cast<int32_t>(std::count_if(row.words().begin(), row.words().begin() + row.wordLength, isOpen));
}

bool Control::CheckSetCard() const { return OpenSlots() + ActiveCount == turnPlaces_; }

int32_t Control::calcWaitTurn(int32_t activeIndex) {
    const auto& players = GameManager::Instance()->playerManager->Players();
    const auto count = static_cast<int32_t>(players.size());
    if (count == 2) return 1;
    int32_t turns = 3;
    if (count != 3 && count != 4) return turns;
    for (int32_t i = 0; i < count; ++i) {
        if (i != activeIndex && players[i]->IsLocalPlayerMove)
            turns = std::min(turns, (i - activeIndex + count) % count);
    }
    return turns;
}

void Control::OnTimeOver() { WarnIfLeftAlone(); }

void Control::WarnIfLeftAlone() {
    const GameManager& game = Game();
    const Battle::Player* player = game.battleUIManager->ActivePlayer;
    if (!player || !player->IsLocalPlayer || game.isMasterClient || ActiveCount != 0) return;
    LeftAlonePenalty(++_localPlayerLeftAloneCount);
}

void Control::LeftAlonePenalty(int32_t leftAloneCount) {
    if (leftAloneCount < 2)
        OpenAfkPopup();
    else
        PutOut();
}

void Control::PauseTimer() {
    DispTimerController* timer = Game().battleUIManager->TimerController;
    if (Game().isMultiplay && timer) timer->PauseTimer();
}

void Control::ResumeTimer() {
    DispTimerController* timer = Game().battleUIManager->TimerController;
    if (Game().isMultiplay && timer) timer->ResumeTimer();
}

void Control::TutorialPlayerFingerDisp() { Game().StartTutorialAction(GameManager::TutorialTiming::CardChoice); }

void Control::TutorialPlayer() {
    Game().TutorialScript()->CompleteMoveAction();
    Game().TutorialHighlightDisableAll();
}

}  // namespace Ivra::Scenes::Battle
