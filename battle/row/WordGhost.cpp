#include "battle/row/WordGhost.h"

#include "battle/flow/GameManager.h"
#include "battle/hand/CardManager.h"
#include "battle/row/KanaText.h"
#include "data/cards/CharaData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

namespace {

constexpr Engine::Color kLetter{0.17f, 0.165f, 0.2f, 0.75f};  // ink on the pale frame, not quite there yet

}  // namespace

void WordGhost::Show(const Common::CharaData& card, const Kana& kana, BalloonDispMode mode) {
    btlGhostFukidashi_->SetActive(true);
    recommendImg->SetActive(mode == BalloonDispMode::Request);
    hintImg->SetActive(mode == BalloonDispMode::Hint);
    const Engine::Color shade{1, 1, 1, 0.5f};
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(card.modelId()), ghostIcon_);
    ghostIcon_->SetColor(shade);
    const int32_t element = kana.Element() > 0 ? kana.Element() : card.KanaElement();
    ghostKanaFrameSprite_->SetSprite(GameManager::Instance()->cardManager->GetKanaFrameSpriteM(card.Rarity(), element));
    ghostKanaFrameSprite_->SetColor(shade);
    ghostKanaFrameSprite_->SetEnabled(true);
    KanaText::Write(*ghostKanaText_, kana, KanaText::OnSlots);
    ghostKanaText_->SetColor(kLetter);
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
