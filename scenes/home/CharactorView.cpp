#include "scenes/home/CharactorView.h"

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Home {

void CharactorView::SetCardData(std::shared_ptr<Common::CardData> card) {
    const bool isSame = card_data && card_data->modelId() == card->modelId() && card_data->baseId() == card->baseId();
    card_data = std::move(card);
    if (isSame) return;
    charaIllust->SetTexture(Engine::Resources::LoadTexture("chara/" + std::to_string(card_data->modelId())));
    const int32_t rarity = card_data->BaseMaster ? card_data->BaseMaster->rarity : 1;
    imgCharaBase->SetSprite(
        Engine::Resources::LoadSprite(Engine::Format("Sprites/Pedestal/spr_chara_bgrare_{0:000000}", {rarity - 1})));
    SetFukidashi("");
}

void CharactorView::SetFukidashi(const std::string& text) {
    objFukidashi->SetActive(false);  // so that it springs up anew
    txtFukidashi->SetText(text);
    objFukidashi->SetActive(!text.empty());
}

void CharactorView::StopLipSync() {
    if (anim->IsInState("talk")) anim->Play("breathe");
}

}  // namespace Ivra::Scenes::Home

REGISTER_COMPONENT(Ivra::Scenes::Home::CharactorView)
