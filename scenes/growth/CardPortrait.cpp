#include "scenes/growth/CardPortrait.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::BringUp {

void CardPortrait::Show(const std::shared_ptr<Common::CardData>& card, std::function<void()> shown) {
    constexpr Engine::Color kFull{0.24f, 0.61f, 0.37f, 1}, kUsual{0.17f, 0.16f, 0.2f, 1};
    const Http::Card::CardBase& row = *card->master();
    const int32_t level = card->individual ? card->individual->lv : 1;
    txtName->SetText(row.name);
    for (size_t i = 0; i < imgRarities.size(); ++i) {
        imgRarities[i]->gameObject->SetActive(static_cast<int32_t>(i) < row.rarity);
    }
    kanaframe->SetKana(card, !card->individual);
    if (imgRaceIcon) {
        Util::ImageResourceManager::LoadFromAB(
            Util::ItemUtil::GetRaceIconPath(row.species, Util::ItemUtil::IconSize::LARGE), imgRaceIcon);
    }
    if (txtLv && txtLvMax) {
        txtLv->SetText(std::to_string(level));
        txtLvMax->SetText("/" + std::to_string(row.max_lv));
        for (const auto& text : {txtLv, txtLvMax}) text->SetColor(level >= row.max_lv ? kFull : kUsual);
    }
    stage->Show(*card, card->baseId(), std::move(shown));
}

}  // namespace Ivra::Scenes::BringUp

REGISTER_COMPONENT(Ivra::Scenes::BringUp::CardPortrait)
