#include "scenes/deck/view/DeckMemberView.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/CharaData.h"
#include "data/cards/CharaLuck.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Common {

DeckMemberView* DeckMemberView::Create(Engine::Transform* parent) {
    return ZLKIT::GUI::Manager::Create<DeckMemberView>("Prefabs/Map/starting_deck", parent);
}

void DeckMemberView::SetCard(size_t slot, const std::shared_ptr<CardData>& card, bool playsAnimation) {
    auto& icon = iconViews[slot];
    if (!icon) {
        icon = CharaIconView::Create(transIcons[slot]);
        icon->onClick = [this](CharaIconView& tapped) {
            if (const auto callback = onClickIcon) callback(tapped);
        };
        icon->onLongClick = [this](CharaIconView& tapped) {
            if (const auto callback = onLongClickIcon) callback(tapped);
        };
    }
    icon->SetDisplayType(iconDispType);
    if (card) icon->SetParamType(CharaIconView::ParamType::LEVEL_AND_LUK);
    icon->SetCardData(card);
    icon->PlayAnimSetChara(card && playsAnimation);
    SetFrameActive(slot, !card);
}

void DeckMemberView::SetDeckData(const DeckData& deck, bool playsAnimation) {
    ShowHp(Util::IvraCommon::MakeFormatedStringByNum(deck.hpSum()));
    UpdateLeader(deck.leader() ? deck.leader()->param.get() : nullptr);
    for (size_t slot = 0; slot < transIcons.size(); ++slot)
        SetCard(slot, slot < deck.cards.size() ? deck.cards[slot] : nullptr, playsAnimation);
}

void DeckMemberView::SetDeckData(const DeckData& deck, CharaIconView::DisplayType type) {
    iconDispType = type;
    SetDeckData(deck);
}

void DeckMemberView::UpdateLeader(const CardData* card) {
    if (!card) return ShowText("");
    ShowText(card->master()->leader_ability < 1
                 ? ZLKIT::Text::Manager::GetText("quest_entry.no_leader_ability")
                 : CharaLuck::ChangeLuckBoostText(card, card->LeaderAbility().get(), false));
}

void DeckMemberView::Clear() {
    ShowHp("");
    ShowText("");
    for (size_t slot = 0; slot < iconViews.size(); ++slot) {
        if (iconViews[slot]) SetCard(slot, nullptr, false);
    }
}

int32_t DeckMemberView::AddCard(const std::shared_ptr<CardData>& card) {
    for (size_t slot = 0; slot < iconViews.size(); ++slot) {
        if (iconViews[slot] && iconViews[slot]->cardData()) continue;
        SetCard(slot, card, true);
        ShowHp(std::to_string(GetDeckHp()));
        return static_cast<int32_t>(slot) + 1;
    }
    return 0;
}

int32_t DeckMemberView::RemoveCard(const CardData& card) {
    for (size_t slot = 0; slot < iconViews.size(); ++slot) {
        const auto shown = iconViews[slot] ? iconViews[slot]->cardData() : nullptr;
        if (!shown || shown->baseId() != card.baseId()) continue;
        SetCard(slot, nullptr, false);
        ShowHp(std::to_string(GetDeckHp()));
        return static_cast<int32_t>(slot) + 1;
    }
    return 0;
}

int32_t DeckMemberView::GetDeckHp() const {
    int32_t sum = 0;
    for (const auto& card : GetCards()) sum += card && card->individual ? card->individual->hp : 0;
    return sum;
}

std::vector<std::shared_ptr<CardData>> DeckMemberView::GetCards() const {
    std::vector<std::shared_ptr<CardData>> cards;
    for (const auto& icon : iconViews) cards.push_back(icon ? icon->cardData() : nullptr);
    return cards;
}

void DeckMemberView::ShowText(const std::string& text) {
    if (infoView) infoView->SetText(text, InfoScrollView::ColorPattern::PATTERN_5);
}

void DeckMemberView::ShowHp(const std::string& text) {
    if (txtHP) txtHP->SetText(text);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::DeckMemberView)
VIEW_TEMPLATE("Prefabs/Map/starting_deck", Ivra::Scenes::Common::DeckMemberView)
