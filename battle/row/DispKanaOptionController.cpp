#include "battle/row/DispKanaOptionController.h"

#include "battle/damage/Surroundings.h"
#include "battle/hand/CardView.h"
#include "battle/row/KanaText.h"
#include "data/cards/CharaData.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void KanaOptionFrame::Show(const Kana& kana, int32_t rarity, int32_t cardElement, bool isSelected) {
    gameObject->SetActive(true);
    frameImage_->SetSprite(
        Game().cardManager->GetKanaFrameSpriteS(rarity, kana.Element() > 0 ? kana.Element() : cardElement));
    KanaText::Write(*kanaText_, kana, KanaText::InOptions);
    select_->SetActive(isSelected);
}

void DispKanaOptionController::OnCreate() {
    for (int32_t i = 0; i < OptionNum; ++i) {
        optionObjs_.push_back(optionFramePrefab.Instantiate(optionRoot));
        optionObjs_.back()->gameObject->SetActive(false);
    }
    ActiveOptionRoot(false);
}

bool DispKanaOptionController::SetOption(const std::shared_ptr<Common::CharaData>& card) {
    if (!Game().IsInputTerm() || !card) return false;
    std::vector<Kana> options = card->GetChangeKanaList();
    if (options.size() < 2) return false;
    kanaList = std::move(options);
    bool isFound = false;  // only one frame is marked
    for (size_t i = 0; i < optionObjs_.size(); ++i) {
        if (i >= kanaList.size() || kanaList[i].Empty()) {
            optionObjs_[i]->gameObject->SetActive(false);
            continue;
        }
        const bool isSelected = !isFound && KanaEqualityComparer::Equals(kanaList[i], card->Kana);
        isFound |= isSelected;
        optionObjs_[i]->Show(kanaList[i], card->Rarity(), card->param->master()->element, isSelected);
    }
    ActiveOptionRoot(true);
    return true;
}

void DispKanaOptionController::OnClickOption(int32_t index) {
    CardManager& hand = *Game().cardManager;
    if (hand.OptionCardId < 0) return;
    CardView* card = hand.GetCardView(hand.OptionCardId);
    if (card && index >= 0 && index < KanaListCount() && !kanaList[index].Empty()) card->ChangeKana(kanaList[index]);
    ActiveOptionRoot(false);
    hand.OptionCardId = -1;
    if (Game().IsTutorial) hand.TutorialWordSetChack();
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::KanaOptionFrame)
REGISTER_COMPONENT(Ivra::Scenes::Battle::DispKanaOptionController)
