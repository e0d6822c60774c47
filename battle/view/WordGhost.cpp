/*
 * Shows a half-transparent preview of a card with its kana in a balloon, as a recommendation or as
 * a hint. Show loads the card's picture and picks the kana's frame by rarity and element; Hide
 * switches the parts off but keeps the object for the next Show.
 */
#include "battle/view/WordGhost.h"

#include "battle/flow/GameManager.h"
#include "battle/hand/CardManager.h"
#include "battle/view/KanaText.h"
#include "data/cards/CharaData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void WordGhost::Show(const Common::CharaData& card, const Kana& kana, BalloonDispMode mode) {
    btlGhostFukidashi_->SetActive(true);
    // Both marks are set each time, so the one of an earlier mode goes away; any other mode shows
    // neither.
    recommendImg->SetActive(mode == BalloonDispMode::Request);
    hintImg->SetActive(mode == BalloonDispMode::Hint);
    const Engine::Color shade{1, 1, 1, 0.5f};
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(card.modelId()), ghostIcon_);
    ghostIcon_->SetColor(shade);
    ghostKanaFrameSprite_->SetSprite(GameManager::Instance()->cardManager->GetKanaFrameSpriteM(card.Rarity(), kana.Element()));
    ghostKanaFrameSprite_->SetColor(shade);
    // Hide disabled the frame and the text one by one, so opening the balloon alone would not
    // bring them back.
    ghostKanaFrameSprite_->SetEnabled(true);
    KanaText::Write(*ghostKanaText_, kana, KanaText::OnSlots);
    ghostKanaText_->SetColor(shade);
    ghostKanaText_->SetEnabled(true);
}

void WordGhost::Hide() {
    btlGhostFukidashi_->SetActive(false);
    ghostIcon_->SetEnabled(false);
    ghostKanaFrameSprite_->SetEnabled(false);
    ghostKanaText_->SetEnabled(false);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::WordGhost)
