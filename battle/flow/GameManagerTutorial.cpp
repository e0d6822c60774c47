// Scripted battles leave the player one move at a time, and point it out.

#include "battle/damage/Surroundings.h"
#include "battle/dialogs/BattleTutrialFinger.h"
#include "battle/dialogs/BattleTutrialSequenceControler.h"
#include "battle/flow/TutorialDialogArgument.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/row/DispKanaOptionController.h"
#include "battle/row/KanaOptionFrame.h"
#include "engine/input/Physics.h"
#include "framework/core/scene/Manager.h"
#include "framework/core/scene/SceneClass.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

namespace {

// Neither value can be an element's index, as these count from 0. None therefore matches nothing
// and closes all, while All is tested for by name in IsOpen and, matching no index either, leaves
// every mark off.
constexpr int32_t None = -1, All = -2;

// Whether fingers reach the element, and whether it is marked as the one to touch.
void Guide(const Engine::Component& element, Engine::SceneObject* mark, bool isOpen, bool isMarked) {
    // Touch and mark are set separately: every collider below the element is switched, while the
    // mark follows isMarked alone. An element without a mark only has its colliders switched.
    for (auto* area : element.gameObject->GetComponentsInChildren<Engine::Collider>(true)) area->SetEnabled(isOpen);
    if (mark) mark->SetActive(isMarked);
}

// Opens and marks one element, or opens all of them without a mark, or closes all.
bool IsOpen(int32_t index, int32_t opened) { return opened == All || index == opened; }

// With opened at 2, card 2 can be touched and is marked, and the others are closed and unmarked. A
// hand place without a card is passed over, and before there is a card manager nothing happens.
void GuideCards(int32_t opened) {
    if (!Game().cardManager) return;
    for (int32_t hand = 0; hand < CardManager::SingleHands; ++hand) {
        if (CardView* card = Game().cardManager->GetCardView(hand)) {
            Guide(*card, card->tutorialEffect, IsOpen(hand, opened), hand == opened);
        }
    }
}

void GuideWords(int32_t opened) {
    const auto words = Game().Words();
    // Each slot below wordLength must hold a word here, since the slots are used without a test.
    for (int32_t slot = 0; slot < Game().wordManager->wordLength; ++slot) {
        Guide(*words[slot], words[slot]->tutorialEffect, IsOpen(slot, opened), slot == opened);
    }
}

void GuideOptions(int32_t opened) {
    // An option's index is its place in optionObjs(), so the order of that list decides which
    // frame a lesson opens.
    int32_t index = 0;
    for (KanaOptionFrame* frame : Game().battleUIManager->KanaOption->optionObjs()) {
        Guide(*frame, frame->TutorialEffect(), IsOpen(index, opened), index == opened);
        ++index;
    }
}

}  // namespace

void GameManager::OpenTutorialPopup(int32_t tutorialId, int32_t stepId, std::function<void(int32_t)> callback,
                                    bool isIngame, bool isComplete) {
    // A battle goes on without a lesson that can't be shown.
    if (!ZLKIT::Scene::SceneClass::Find("Ivra.Scenes.Tutorial.Dialog.Scene")) {
        // The callback runs before this method returns, unlike the usual way, where it is handed
        // to the dialog as closed. A caller must have its own state ready before it opens the
        // popup.
        callback(0);
        return;
    }
    auto argument = std::make_shared<Tutorial::Dialog::Argument>();
    argument->tutorial_id = tutorialId;
    argument->step_id = stepId;
    argument->isIngameTutorial = isIngame;
    argument->isComplete = isComplete;
    argument->closed = std::move(callback);
    ZLKIT::Scene::Manager::AddScene("Tutorial.Dialog", argument);
}

void GameManager::SaveTutorialCallback(std::function<void(int32_t)> callback) {
    // Without a running sequence the callback is dropped and will not be called from here.
    if (BattleTutorialSequence) BattleTutorialSequence->PrevCallBack = std::move(callback);
}

// Chooses one of three moves, and isTap wins over isChange when both are set. A tap opens one card
// and closes the words. A change reads handIndex as the index of a kana option and closes cards
// and words. Otherwise one card and the word slot at wordIndex are opened, and only this case uses
// wordIndex. The options are touched only by a change, so the other two leave them as they were.
void GameManager::CreateTutorialFinger(int32_t handIndex, int32_t wordIndex, bool isChange, bool isTap) {
    Engine::Transform* parent = view->gameCanvas->transform;
    if (isTap) {
        TutorialCardDragEnable(handIndex);
        TutorialWordDisableAll();
        finger = BattleTutrialFinger::CreateTap(parent, handIndex);
    } else if (isChange) {
        TutorialKanaOptionDragEnable(handIndex);
        TutorialCardDragDisableAll();
        TutorialWordDisableAll();
        finger = BattleTutrialFinger::CreateChange(parent, handIndex);
    } else {
        TutorialCardDragEnable(handIndex);
        TutorialWordEnable(wordIndex);
        finger = BattleTutrialFinger::Create(parent, handIndex, wordIndex);
    }
}

void GameManager::DeleteTutorialFinger() {
    if (finger) finger->Delete();
    // Cleared so that a second call finds nothing to delete.
    finger = nullptr;
}

void GameManager::TutorialCardDragEnable(int32_t handIndex) { GuideCards(handIndex); }
void GameManager::TutorialCardDragDisableAll() { GuideCards(None); }
void GameManager::TutorialCardDragEnableAll() { GuideCards(All); }
void GameManager::TutorialWordEnable(int32_t wordIndex) { GuideWords(wordIndex); }
void GameManager::TutorialWordDisableAll() { GuideWords(None); }
void GameManager::TutorialWordEnableAll() { GuideWords(All); }
void GameManager::TutorialKanaOptionDragEnable(int32_t optionIndex) { GuideOptions(optionIndex); }
void GameManager::TutorialKanaOptionDragEnableAll() { GuideOptions(All); }

// Hides the marks only. What can be touched stays as the last Enable or Disable call left it, so
// this doesn't give the player free play again; the EnableAll methods do that.
void GameManager::TutorialHighlightDisableAll() {
    const auto hide = [](Engine::SceneObject* mark) {
        if (mark) mark->SetActive(false);
    };
    for (int32_t hand = 0; hand < CardManager::SingleHands; ++hand) {
        if (CardView* card = cardManager->GetCardView(hand)) hide(card->tutorialEffect);
    }
    for (const Word* word : Words()) {
        if (word) hide(word->tutorialEffect);
    }
    for (KanaOptionFrame* frame : battleUIManager->KanaOption->optionObjs()) hide(frame->TutorialEffect());
}

}  // namespace Ivra::Scenes::Battle
