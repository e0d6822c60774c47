#include "scenes/growth/CardStatus.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::BringUp {

namespace {

constexpr const char *FULL_01_STAY = "full_01_stay", *FULL_02_STAY = "full_02_stay";

// A value below its limit, or the limit in the colour of what is complete.
std::string Progress(int32_t value, int32_t limit) {
    return value < limit ? std::to_string(value) : Engine::Format("<color=#00FF00FF>{0}</color>", {limit});
}

void ShowMark(Engine::Animator& mark, bool isFull, const char* trigger) {
    mark.gameObject->SetActive(isFull);
    if (isFull) mark.SetTrigger(trigger);
}

}  // namespace

void CardStatus::SetCardStatus(const std::shared_ptr<Common::CardData>& card) {
    gameObject->SetActive(card != nullptr);
    if (!card) return;
    const Http::Card::CardBase& row = *card->master();
    txtCharaNumber->SetText("No." + std::to_string(row.card_no));
    txtCharaName->SetText(row.name);
    for (size_t i = 0; i < imgRarities.size(); ++i) {
        imgRarities[i]->gameObject->SetActive(static_cast<int32_t>(i) < row.rarity);
    }
    kanaframe->SetKana(card, false);
    if (!card->individual) return;
    ShowLevel(*card);
    ShowLuck(*card);
    constexpr int32_t kMostPoints = 999;
    const int32_t points = card->individual->bonus_pt;
    rootLB->SetActive(card->ExistLimitbonus());
    txtLB->SetText(points > kMostPoints ? std::to_string(kMostPoints) + "+" : std::to_string(points));
}

void CardStatus::ShowLevel(const Common::CardData& card) {
    const int32_t limit = card.BaseMaster->max_lv;
    const bool isFull = card.IsMaxLevel();
    ShowMark(*animLvFull, isFull, card.IsMaxParam(0) ? FULL_02_STAY : FULL_01_STAY);
    txtLv->gameObject->SetActive(!isFull);
    txtLv->SetText(Progress(card.individual->lv, limit));
    txtLvMax->SetText("/" + std::to_string(limit));
}

void CardStatus::ShowLuck(const Common::CardData& card) {
    const int32_t luck = card.Luck(), limit = card.BaseMaster->max_luk;
    const bool isFull = card.IsMaxLuk();
    ShowMark(*animLuckFull, isFull, FULL_01_STAY);
    txtLuck->gameObject->SetActive(!isFull);
    txtLuck->SetText(Progress(luck, limit));
    txtLuckMax->SetText("/" + std::to_string(limit));
    txtLuckPlus->SetText(luck > limit ? Engine::Format("(+{0})", {luck - limit}) : "");
}

}  // namespace Ivra::Scenes::BringUp

REGISTER_COMPONENT(Ivra::Scenes::BringUp::CardStatus)
