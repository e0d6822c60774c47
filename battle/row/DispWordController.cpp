#include "battle/row/DispWordController.h"

#include <algorithm>

#include "battle/damage/Surroundings.h"
#include "battle/dialogs/SkillWindowView.h"
#include "battle/enemy/Enemy.h"
#include "battle/gimmick/SlotGimmickController.h"
#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/row/KanaText.h"
#include "battle/row/SkillTextView.h"
#include "battle/view/BattleEquipWindow.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/CharaData.h"
#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/touch/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Engine::NextFrame;
using Engine::Routine;
using TouchManager = ZLKIT::Touch::Manager;

namespace {

constexpr float kPitch = 88;   // from slot to slot
constexpr float kFigure = 54;  // so much of a figure is seen above its letter

}  // namespace

void DispWordController::OnFirstFrame() {
    Engine::Animator::SetMissingEvents("makimono_anim", {2});
    Engine::Animator::SetMissingEvents("makimono_anim_rev", {1});
    animEventReceivers->onEvent = [this](int32_t id) { OnMakimonoCloseFinished(id); };
    StartRoutine(Setup());
}

void DispWordController::OnEnable() {
    if (isReady_) Listen();
}

void DispWordController::Listen() {
    TouchManager::RegisterStart(this, [this](const ZLKIT::Touch::Info& info) { OnTouchStart(info); });
    TouchManager::RegisterRelease(this, [this](const ZLKIT::Touch::Info&) { OnTouchEnd(); });
}

void DispWordController::OnDisable() {
    TouchManager::UnRegisterStart(this);
    TouchManager::UnRegisterRelease(this);
}

Routine DispWordController::Setup() {
    while (!Game().wordManager) co_await NextFrame{};
    for (int32_t slot = 0; slot < SlotNum; ++slot) co_await CreateSlot(slot);
    Game().wordManager->wordPredict()->battle = this;
    isReady_ = true;
    Listen();  // after the hand, which closes all windows when a touch isn't meant for it
}

Routine DispWordController::CreateSlot(int32_t slot) {
    using ZLKIT::GUI::Manager;
    Word* word = Manager::Create<Word>("Prefabs/Battle/Word", wordBgPos_[slot], "Battle");
    skillTextViews_[slot] = Manager::Create<SkillTextView>("Prefabs/Battle/SkillText", skillTextBgPos_[slot], "Battle");
    word->index = slot;
    Game().wordManager->SetWord(slot, word);
    for (Engine::Image* icon : {word->wordChara->charaIcon.Get(), word->wordChara->skillIcon.Get()})
        icon->SetEnabled(false);
    ActiveCharaImage(slot, false);
    word->gameObject->SetActive(false);
    ++Game().WordCreateCnt;
    ++Game().SkillTextCreateCnt;
    co_await NextFrame{};
}

WordChara& DispWordController::GetWordChara(int32_t wordIndex) const { return *Game().Words()[wordIndex]->wordChara; }
CardStateView& DispWordController::GetStateView(int32_t wordIndex) const { return *GetWordChara(wordIndex).StateView; }

void DispWordController::HideSkillTextAll() {
    for (SkillTextView* text : skillTextViews_) text->Hide();
}

void DispWordController::MoveTo(int32_t wordIndex, const Places& places) {
    if (wordIndex < 0 || wordIndex >= SlotNum) return;
    Game().Words()[wordIndex]->transform->SetParent(places[wordIndex], false);
    places[wordIndex]->SetAsLastSibling();
}

// The row.

void DispWordController::SetWordLength(int32_t len) {
    const int32_t length = std::clamp(len, WordManager::WordMin, WordManager::WordMax);
    Game().wordManager->wordLength = length;
    for (int32_t slot = 0; slot < SlotNum; ++slot) {
        const bool isUsed = slot < length;
        Game().Words()[slot]->gameObject->SetActive(isUsed);
        const float x = (static_cast<float>(slot) - static_cast<float>(std::min(len, length) - 1) / 2) * kPitch;
        for (Engine::Transform* place : {wordBgPos_[slot].Get(), wordFgPos_[slot].Get(), skillTextBgPos_[slot].Get()}) {
            place->gameObject->SetActive(isUsed);
            place->SetAnchoredPosition({x, place->AnchoredPosition().y});
        }
        skillTextViews_[slot]->transform->SetLocalPosition({0, IsHighQuality() ? 0 : -kFigure, 0});
    }
}

void DispWordController::SetDungeonWord(bool isKanaAction) {
    GameManager& game = Game();
    if (game.DungeonWord().empty()) game.SetDungeon(true);
    const std::u16string letters = Engine::ToUtf16(game.DungeonWord());
    SetWordLength(static_cast<int32_t>(std::min(letters.find(ClosedSlot), letters.size())));
    game.wordManager->ClearText();
    ClearWordImages();
    ClearGhosts();
    for (int32_t slot = 0; slot < std::min<int32_t>(std::ssize(letters), SlotNum); ++slot) {
        Word& word = *game.Words()[slot];
        const Kana kana(letters[slot], 0);
        const bool isClosed = letters[slot] == ClosedSlot;
        word.emptyWord->SetActive(!isClosed);
        word.wordChara->gameObject->SetActive(!isClosed);
        // What lies there stays only where it still suits the slot.
        const auto covered = kana.Empty() ? LetterSlot::Status::CellGimmick : LetterSlot::Status::BlockGimmick;
        if (word.gimmickUnit && word.status != covered) {
            static_cast<SlotGimmickController*>(word.gimmickUnit->Controller())->RemoveFrom(word);
        }
        if (!word.gimmickUnit)
            word.status = kana.Empty() && !isClosed ? LetterSlot::Status::Empty : LetterSlot::Status::Block;
        if (kana.Empty()) continue;
        game.wordManager->SetChar(slot, kana.Char());
        ShowLetter(word, kana, 0, 0);
    }
    if (!isKanaAction) return;
    ShowWordDarkAll(false);
    for (int32_t slot = 0; slot < game.wordManager->wordLength; ++slot) game.Words()[slot]->KanaactionStart();
}

void DispWordController::ShowLetter(Word& word, const Kana& kana, int32_t rarity, int32_t element) {
    WordChara& chara = *word.wordChara;
    KanaText::Write(*chara.kanaText, kana, KanaText::OnSlots);
    chara.wordFrame->SetSprite(Game().cardManager->GetKanaFrameSpriteS(rarity, element));
    chara.wordFrame->gameObject->SetActive(true);
}

void DispWordController::ClearWordImages() {
    for (int32_t slot = 0; slot < Game().wordManager->wordLength; ++slot) {
        Word& word = *Game().Words()[slot];
        WordChara& chara = *word.wordChara;
        HideGhostIconFromDangeon(slot);
        chara.ShowShadow(false);
        chara.charaIcon->SetEnabled(false);
        chara.skillIcon->SetEnabled(false);
        chara.StateView->RemoveStateAll();
        if (word.Attacker()) word.Attacker()->SetCharaData(nullptr);
        word.ResetBuffIcon();
        ActiveCharaImage(slot, false);
        chara.kanaText->SetText("");
        chara.wordFrame->gameObject->SetActive(false);
        word.emptyWord->SetActive(false);
    }
}

void DispWordController::ShowWordDarkAll(bool show) {
    for (Word* word : Game().Words()) word->wordChara->ShowShadow(show);
}

void DispWordController::OnClickWord(int32_t index) {
    if (isEnableInput && Game().wordManager->GetKana(index).Empty() && Game().Words()[index]->IsEmpty())
        currentWordId = index;
}

// The scroll.

void DispWordController::ActiveFrame() {
    makimonoGobj->SetActive(true);
    makimonoAnimator->SetTrigger("makimono_anim");
    IsMakimonoOpenPlaying = true;
}

void DispWordController::DeactiveFrame() {
    ShowWordDarkAll(false);
    if (!makimonoGobj->IsActive()) return;
    makimonoAnimator->SetTrigger("makimono_anim_rev");
    IsMakimonoClosePlaying = true;
}

void DispWordController::OnMakimonoCloseFinished(int32_t id) {
    if (id > 1) {
        IsMakimonoOpenPlaying = false;
    } else {
        makimonoGobj->SetActive(false);
        IsMakimonoClosePlaying = false;
    }
}

// A tap on a card in the row tells about it.

void DispWordController::OnTouchStart(const ZLKIT::Touch::Info& info) {
    GameManager& game = Game();
    if (!isReady_ || game.DisableSkillWindow || game.OpenComboWindow) return;
    BattleForeView& fore = *game.view->foreView;
    if (std::exchange(isDispSkill, false)) return fore.CloseDetailWindow();
    for (const Word* word : game.Words()) {
        if (!TouchManager::IsSelected(info.currentPosition, word->transform, Engine::Camera::Main())) continue;
        const Chara card = word->GhostData    ? word->GhostData->CharaData
                           : word->Attacker() ? word->Attacker()->charaData
                                              : nullptr;
        if (!card) return;
        isDispSkill = true;
        fore.EquipWindow->CloseWindow();
        fore.SkillWindowView->OpenWindow(card, false);
        return;
    }
}

void DispWordController::OnTouchEnd() {
    if (isReady_ && std::exchange(isDispSkill, false)) Game().view->foreView->CloseDetailWindow();
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::DispWordController)
