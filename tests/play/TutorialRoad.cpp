#include "tests/play/TutorialRoad.h"

#include "battle/flow/GameManager.h"
#include "battle/hand/CardManager.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/row/DispKanaOptionController.h"
#include "battle/row/KanaOptionFrame.h"
#include "battle/view/BattleUIManager.h"
#include "engine/ui/EventSystem.h"
#include "scenes/deck/editor/Scene.h"
#include "words/logic/WordManager.h"

using namespace Ivra::Scenes::Battle;
using Engine::EventSystem;
using Engine::SceneObject;

namespace {

bool IsMarked(const SceneObject* mark) { return mark && mark->IsActive(); }

}  // namespace

void TutorialRoad::MoveAsShown() {
    GameManager& game = *GameManager::Instance();
    for (KanaOptionFrame* option : game.battleUIManager->KanaOption->optionObjs()) {
        if (IsMarked(option->TutorialEffect())) return Drag(*option->gameObject, *option->gameObject);
    }
    const SceneObject *card = nullptr, *slot = nullptr;
    for (int32_t hand = 0; hand < CardManager::SingleHands; ++hand) {
        const CardView* const view = game.cardManager->GetCardView(hand);
        if (view && (!card || IsMarked(view->tutorialEffect))) card = view->gameObject;
    }
    bool isMarked = false;
    for (int32_t i = 0; i < game.wordManager->wordLength; ++i) {
        const Word& word = *game.Words()[i];
        isMarked |= IsMarked(word.tutorialEffect);
        if (word.IsEmpty() && (!slot || IsMarked(word.tutorialEffect))) slot = word.gameObject;
    }
    const bool isTap = !isMarked && card && IsMarked(card->GetComponent<CardView>()->tutorialEffect);
    if (card && slot) Drag(*card, isTap ? *card : *slot);
}

void TutorialRoad::GoToTheFirstLesson() {
    Play(R"(scene TitleSafety
            tap btnStart
            scene Title
            tap btnTermsOfServiceAgree
            scene AssetBundle.TutorialStart
            scene Common.Dialog
            tap btn_m_blue
            scene PerformanceCheck.PerformanceDialog
            tap btnClose
            scene AssetBundle.TutorialStart
            tap btnNextScene
            scene Common.Drama)");
    // The first battle has voices, if the player wants them.
    TapUntil("AssetBundle.Downloader", {"btnNext"});
    Play("tap btnVoiceAttension\nscene Battle");
}

void TutorialRoad::GoHomeFromTheLastTalk() {
    Play("scene Common.Drama");
    // What the tutorial didn't need is fetched now, with the player's consent.
    TapUntil("Common.Dialog", {"btnNext"});
    Play(R"(tap btn_m_blue
            scene AssetBundle.TutorialEnd
            picture t19.png
            tap btnNextScene
            scene Home)");
}

void TutorialRoad::FightAsShown() {
    const auto isOver = [] { return SceneName().starts_with("Result"); };
    for (int moves = 0; moves < 400 && !isOver(); ++moves) {
        if (SceneName() == "Tutorial.Dialog") {
            if (EventSystem::Find("tapObj")) TakePicture(std::to_string(battle_) + "_" + std::to_string(++pages_));
            EventSystem::Tap("closeBtn");
        } else if (SceneName() == "Common.PictureDialog") {
            TakePicture("guide");
            EventSystem::Tap("_button");
        } else if (IsOwnMove()) {
            MoveAsShown();
        }
        Until(isOver, 0.5);
    }
    ASSERT_TRUE(isOver()) << SceneName();
    ++battle_;
}

void TutorialRoad::GoFromTheSecondBattleToTheFirstDraw() {
    FightAsShown();
    LeaveResult("Common.Drama");
    TapUntil("Tutorial.Dialog", {"btnNext"});
    ChangePartyAsShown();
    TapUntil("Battle", {"closeBtn", "btnEntry"});
    FightAsShown();
    DrawAsShown();
}

void TutorialRoad::ChangePartyAsShown() {
    TapUntil("Map.Quest.Entry", {"closeBtn"});
    Play("wait 0.5\npicture party_1.png\ntap btnDeckEditor\nscene Tutorial.Dialog");
    TapUntil("Common.DeckEdit", {"closeBtn"});
    Play("wait 1\npicture party_2.png\ntap objDeckIconFrameList1\nwait 0.5\npicture party_3.png");
    const auto& editor = *Ivra::Scenes::Common::DeckEdit::View::Open();
    const SceneObject* const card = editor.FreeIcon();
    ASSERT_TRUE(card);
    Drag(*card, *card);
    Play("wait 0.5\npicture party_4.png\ntap btnUpdate\nwait 2\npicture party_5.png");
}

void TutorialRoad::DrawAsShown() {
    LeaveResult("Tutorial.Dialog");
    TapUntil("GachaList", {"closeBtn"});
    Play(R"(wait 0.5
            picture draw_1.png
            tap lottery0
            wait 1
            picture draw_2.png
            tap btnGachaSp
            scene Common.PopupItemUseCommon
            wait 0.5
            picture draw_3.png
            tap btnExecute
            scene Gacha.Summon
            wait 1)");
}
