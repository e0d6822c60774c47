#include <algorithm>
#include <cmath>

#include "assets/sound/SePlayer.h"
#include "battle/damage/AttackParam.h"
#include "battle/damage/EquipActivateButton.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/BattleTutorialActionFacade.h"
#include "battle/dialogs/QuizSelectKanaView.h"
#include "battle/dialogs/SkillWindowView.h"
#include "battle/flow/Control.h"
#include "battle/flow/TutorialActionTiming.h"
#include "battle/hand/CardManager.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/row/DispKanaOptionController.h"
#include "battle/row/KanaOptionFrame.h"
#include "battle/view/BattleEquipWindow.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "engine/input/Input.h"
#include "engine/input/Physics.h"
#include "engine/ui/EventSystem.h"
#include "framework/core/touch/Manager.h"

// What fingers do to the hand.
namespace Ivra::Scenes::Battle {

using Finger = ZLKIT::Touch::Info;

namespace {

// A card floats above the finger that carries it; when it is picked up, it rises a little.
constexpr float kFloat = 100, kLift = 40;

BattleForeView& ForeView() { return *Game().view->foreView; }
DispKanaOptionController& KanaOption() { return *Game().battleUIManager->KanaOption; }

// Another member's card is still seen in the hand while it comes to lie on the row.
bool IsPlaced(const CardView& card) {
    return std::ranges::any_of(Game().Words(), [&card](const Word* word) {
        return word && word->Attacker() && word->Attacker()->charaData == card.charaData;
    });
}

}  // namespace

bool CardManager::IsOpenOtherWindow() {
    const GameManager& game = Game();
    return game.OpenComboWindow || game.OpenMenuWindow || game.OpenStampWindow;
}

// Something covers the hand, or moves it.
bool CardManager::IsLocked() {
    return UiView().GetYourTurnDisp() || Game().DisableSkillWindow || IsOpenOtherWindow() || CheckRunAwayMoving();
}

Engine::Vector3 CardManager::WorldPoint(const Finger& finger) {
    return Engine::Physics::ScreenRay(*Engine::Camera::Main(), finger.currentPosition).origin;
}

bool CardManager::IsHit(const Finger& finger, const Engine::SceneObject* object) {
    return object &&
           ZLKIT::Touch::Manager::IsSelected(finger.currentPosition, object->transform, Engine::Camera::Main());
}

bool CardManager::IsSelectEquipIcon(const Finger& finger) {
    const EquipActivateButton* button = UiView().EquipActivateButton;
    return button && IsHit(finger, button->ItemIconBase());
}

Player* CardManager::ShownPlayer() {
    const GameManager& game = Game();
    return game.isMultiplay ? Party().GetPlayer(UiView().NowLookingTabNum()) : game.battleUIManager->ActivePlayer.Get();
}

void CardManager::PutHandBack(int32_t exceptIndex) {
    EachCard([exceptIndex](CardView& card) {
        card.ResetPosition();
        if (card.handIndex != exceptIndex) card.OnResetAnime();
    });
}

void CardManager::RememberEarlyTouch(const Finger& finger) {
    earlyTouch_.reset();
    if (Game().IsInputTerm() || Game().IsTutorial) return;
    EachCard([&](const CardView& card) {
        if (card.IsAppearanceAnime || !IsHit(finger, card.gameObject)) return;
        earlyTouch_ = {card.charaData, Game().TotalElapsedTurn, finger, std::nullopt};
    });
}

// A finger that is gone because another window has come to the front has not let go of anything.
void CardManager::PutBackIfLost() {
    const auto isLost = [](const Engine::Touch& touch) { return touch.phase == Engine::Touch::Phase::Cancelled; };
    if (std::ranges::none_of(Engine::Input::Touches(), isLost)) return;
    earlyTouch_.reset();
    const CardView* card = GetCardView(selectedCardIndex);
    if (card && card->IsCarried()) ResetCollision(true, false);
}

// What a finger did too early happens as soon as the row is open.
void CardManager::OnFrame() {
    PutBackIfLost();
    if (!earlyTouch_ || !Game().IsInputTerm() || !SlotRow().isEnableInput || IsLocked()) return;
    const EarlyTouch touch = *std::exchange(earlyTouch_, std::nullopt);
    const auto isTouched = [&](const CardView* card) { return card && card->charaData == touch.card; };
    if (touch.turn != Game().TotalElapsedTurn || std::ranges::none_of(cardViews_, isTouched)) return;
    OnTouchStart(touch.start);
    if (!touch.end) return;
    OnTouchMove(*touch.end);
    OnTouchEnd(*touch.end);
}

void CardManager::OnTouchStart(const Finger& finger) {
    RememberEarlyTouch(finger);
    if (IsLocked() || !Game().battleUIManager->ActivePlayer || isQuizKanaSelectOpen) return;
    if (KanaOption().IsActiveTab()) return TouchKanaOption(finger);
    if (const CardView* held = GetCardView(selectedCardIndex); held && held->IsCarried()) return;
    if (!UiView().ActiveTabGhostOperationEnable) return InspectOnly(finger);

    selectedCardIndex = -1;
    bool isFigure = false;
    for (int32_t i = 0; i < HandCardNum && selectedCardIndex < 0; ++i) {
        const CardView* card = GetCardView(i);
        if (!card || card->IsAppearanceAnime) continue;
        isFigure = IsHit(finger, card->DetailColliderArea);
        if (isFigure || IsHit(finger, card->gameObject)) selectedCardIndex = i;
    }
    if (selectedCardIndex >= 0) {
        if (isFigure) {
            SelectChara();
        } else {
            SelectKana(finger);
        }
    } else if (IsSelectEquipIcon(finger)) {
        SelectEquip();
    } else {
        ForeView().CloseDetailWindow();
        PutHandBack();
    }
}

// The hand of somebody whose turn it isn't can be looked at.
void CardManager::InspectOnly(const Finger& finger) {
    SkillWindowView& window = *ForeView().SkillWindowView;
    int32_t figure = 0;
    const auto isFigure = [&](const CardView* card) { return card && IsHit(finger, card->DetailColliderArea); };
    while (figure < HandCardNum && !isFigure(GetCardView(figure))) ++figure;
    if (figure < HandCardNum) {
        if (window.IsOpenSelectWindow(figure)) {
            window.CloseWindow();
        } else {
            window.OpenWindow(figure);
        }
        ForeView().EquipWindow->CloseWindow();
    } else if (IsSelectEquipIcon(finger)) {
        SelectEquip();
        window.CloseWindow();
    } else {
        ForeView().CloseDetailWindow();
    }
    ResetCollision(true, false);
}

void CardManager::SelectKana(const Finger& finger) {
    ForeView().CloseDetailWindow();
    PutHandBack(selectedCardIndex);
    PickUp(*GetCardView(selectedCardIndex), finger);
}

void CardManager::PickUp(CardView& card, const Finger& finger) {
    card.OnTouchStart();
    const Engine::Vector3 place = WorldPoint(finger);
    card.OnTouchMove(place.x, place.y + kLift, place.z);
}

void CardManager::SelectChara() {
    KanaOption().ActiveOptionRoot(false);
    GetCardView(selectedCardIndex)->SetTopPriority();
    OptionCardId = selectedCardIndex;
    if (ShownPlayer()) {
        SkillWindowView& window = *ForeView().SkillWindowView;
        if (window.IsOpenSelectWindow(selectedCardIndex)) {
            window.CloseWindow();
        } else {
            ForeView().CloseDetailWindow();
            window.OpenWindow(selectedCardIndex);
        }
    }
    ResetCollision(true, false);
}

void CardManager::SelectEquip() {
    BattleEquipWindow& window = *ForeView().EquipWindow;
    const auto equipment = UiView().EquipActivateButton->CurrentEquipData();
    const bool isOpen = window.gameObject->IsActive();
    if (!isOpen) ForeView().CloseDetailWindow();
    if (!isOpen && !equipment) return;
    SePlayer::Play(Sound::BATTLE::SE_CARD_RELEASE);
    if (isOpen) {
        window.CloseWindow();
    } else {
        window.OpenWindow(equipment);
    }
}

void CardManager::OnTouchMove(const Finger& finger) {
    CardView* card = GetCardView(selectedCardIndex);
    if (!card || IsLocked() || !Game().IsInputTerm() || isKanaOptionOperate || card->IsAppearanceAnime ||
        !UiView().ActiveTabGhostOperationEnable) {
        return;
    }
    if (Game().IsTutorial && card->tutorialEffect) card->tutorialEffect->SetActive(false);
    if (!SlotRow().isEnableInput) return ResetCollision(true, false);
    const Engine::Vector3 place = WorldPoint(finger);
    card->OnTouchMove(std::clamp(place.x, dragAreaRect.x, dragAreaRect.Right()),
                      std::clamp(place.y + kFloat, dragAreaRect.y, dragAreaRect.Top()), place.z);
}

void CardManager::OnTouchEnd(const Finger& finger) {
    if (earlyTouch_) earlyTouch_->end = finger;
    const bool belongsToWindow = std::exchange(isKanaOptionOperate, false);
    const bool isFromWindow = std::exchange(isDragKanaOption, false);
    CardView* card = GetCardView(selectedCardIndex);
    if (belongsToWindow || !card) return;
    if (IsLocked() || ForeView().SkillWindowView->gameObject->IsActive()) {
        if (card->IsCarried()) ResetCollision(true, false);  // nobody else would put it back
        return;
    }
    const Engine::Vector2 way = finger.currentPosition - finger.initPosition;
    const bool isTap = std::abs(way.x) < MoveStartRange && std::abs(way.y) < MoveStartRange;
    if (isTap && !isFromWindow) return Tap(*card);

    OnTouchMove(finger);  // the last bit of a fast throw, or all of it when the row opened under a finger at rest
    if (selectedCardIndex < 0) return;
    // The window lies so close to the row that a card picked up there reaches a slot: whoever only taps a letter keeps
    // it.
    if (Game().IsInputTerm() && currentWord && !isTap) {
        Drop(*card);
    } else {
        ShowTutorialHighlight(*card);
        ResetCollision(true, false);
    }
}

void CardManager::Tap(CardView& card) {
    ShowTutorialHighlight(card);
    if (auto* tutorial = Game().TutorialScript()) tutorial->CompleteCardTapAction();
    if (KanaOption().IsActiveTab()) return;
    const bool isOpened = OpenKanaOptionWindow(selectedCardIndex);
    ResetCollision(!isOpened, false);
}

void CardManager::ShowTutorialHighlight(CardView& card) {
    const auto* tutorial = Game().TutorialScript();
    if (tutorial && card.tutorialEffect) {
        card.tutorialEffect->SetActive(tutorial->HasAction(BattleTutorial::TutorialActionTiming::CardChoice));
    }
}

void CardManager::Drop(CardView& card) {
    const int32_t index = selectedCardIndex;
    Game().OnSetCard(index);
    if (Control::isGhost) {  // it was only proposed, and the proposal stays on the slot
        currentWord = nullptr;
        return ResetCollision(true, false);
    }
    // The row closes the input with the very call that takes the card.
    if (Game().IsInputTerm()) return ResetCollision(true, false);
    UiView().EnableTab = false;
    card.ResetBuffVisualAll();
    card.EnableCardMask(true);
    RemoveFriendStateAll(index);
    if (index >= SingleHands) AssistSkillTriggerEnable(false);
    card.OnTouchEnd(true);
    currentWord = nullptr;
    ResetCollision(true, true);
}

void CardManager::OnSetCard(int32_t index) {
    if (const Word* word = std::exchange(currentWord, nullptr)) CancelReservations(*word);
    OptionCardId = -1;
    KanaOption().ActiveOptionRoot(false);
    const Player* player = Game().battleUIManager->ActivePlayer;
    CardView* card = GetCardView(index);
    if (player && player->IsLocalPlayer && card && card->IsShown()) card->DestroyCardBuffEffectAll();
    SetDefaultPriorityAll();
}

void CardManager::ResetCollision(bool isClearSelect, bool isSetCard) {
    CardView* card = GetCardView(selectedCardIndex);
    if (isClearSelect) selectedCardIndex = -1;
    if (!card) return;
    DragCancel();
    card->ResetPosition();
    if (!isSetCard) card->OnTouchEnd(false);
}

void CardManager::DragCancel() {
    if (const Word* word = std::exchange(currentWord, nullptr)) {
        CancelReservations(*word);
        SlotRow().InitCurrentWord();
    }
    if (!KanaOption().IsActiveTab()) SetDefaultPriorityAll();
}

void CardManager::CancelReservations(const Word& word) {
    SlotRow().CancelReserveTargetWord(word.index);
    SlotRow().CancelReserveGhostTargetWord(word.index);
}

// The cards lie over each other in the order of the hand.
void CardManager::SetDefaultPriorityAll() {
    for (int32_t i = 0; i < HandCardNum; ++i) projectedCardPositions_[i]->transform->SetSiblingIndex(i);
}

void CardManager::ResetDragArea() {
    const Engine::Transform& area = *DragAreaObject->transform;
    const Engine::Vector2 centre = area.Position(), size = area.Size();
    dragAreaRect = {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
}

// The window with a card's other letters.

bool CardManager::CanOpenKanaWindow() const {
    const auto* tutorial = Game().TutorialScript();
    return !tutorial || tutorial->Setting.CanOpenKanaWindow;
}

void CardManager::TutorialWordSetChack() {
    if (auto* tutorial = Game().TutorialScript()) tutorial->CompleteKanaChangeAction();
}

bool CardManager::CheckOptionCollision(Engine::Vector2 screenPoint) const {
    return OptionCardId >= 0 && Engine::IsInside(*DragOptionAreaObject->transform, screenPoint, Engine::Camera::Main());
}

bool CardManager::OpenKanaOptionWindow(int32_t index) {
    const GameManager& game = Game();
    CardView* card = GetCardView(index);
    if (!card || !card->charaData || UiView().GetYourTurnDisp() || game.DisableSkillWindow || game.OpenComboWindow ||
        game.OpenStampWindow || !game.IsInputTerm() || !CanOpenKanaWindow() || IsPlaced(*card)) {
        return false;
    }
    ForeView().CloseDetailWindow();
    KanaOption().ActiveOptionRoot(false);
    card->SetTopPriority();
    OptionCardId = index;
    if (!ShownPlayer()) return false;
    if (!game.BattleData->IsQuiz()) return KanaOption().SetOption(card->charaData);
    if (!game.isAutoPlay) OpenQuizKanaSelect(*card);
    return false;
}

void CardManager::OpenQuizKanaSelect(CardView& card) {
    isQuizKanaSelectOpen = true;
    const auto choose = [manager = Engine::Ref<CardManager>(this),
                         chosen = Engine::Ref<CardView>(&card)](const Kana* kana) {
        if (manager) manager->isQuizKanaSelectOpen = false;
        if (chosen && kana) chosen->ChangeKana(*kana);
    };
    Quiz::QuizSelectKanaView::Create(choose);
    ResetCollision(true, false);
}

void CardManager::TouchKanaOption(const Finger& finger) {
    isKanaOptionOperate = CheckOptionCollision(finger.currentPosition);
    if (isKanaOptionOperate) {
        CardView* card = GetCardView(selectedCardIndex);
        if (!card || card->IsAppearanceAnime || !UiView().ActiveTabGhostOperationEnable) return;
        const auto& options = KanaOption().optionObjs();
        const auto isHit = [&](const KanaOptionFrame* option) {
            return option && IsHit(finger, option->HitArea()->gameObject);
        };
        const auto option = std::ranges::find_if(options, isHit);
        if (option != options.end()) ChooseKana(static_cast<int32_t>(option - options.begin()), *card, finger);
        return;
    }
    const auto* tutorial = Game().TutorialScript();
    if (tutorial && !tutorial->Setting.CanCloseKanaWindow) {
        isKanaOptionOperate = true;
        return;
    }
    PutHandBack();
    KanaOption().ActiveOptionRoot(false);
    ForeView().CloseDetailWindow();
    selectedCardIndex = -1;
}

// The card takes the letter and follows the finger at once.
void CardManager::ChooseKana(int32_t option, CardView& card, const Finger& finger) {
    isKanaOptionOperate = false;
    PutHandBack(selectedCardIndex);
    ForeView().CloseDetailWindow();
    KanaOption().OnClickOption(option);
    KanaOption().ActiveOptionRoot(false);
    PickUp(card, finger);
    isDragKanaOption = true;
}

}  // namespace Ivra::Scenes::Battle
