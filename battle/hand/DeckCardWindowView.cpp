#include "battle/hand/DeckCardWindowView.h"

#include <algorithm>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/CharaData.h"
#include "data/cards/CharaLuck.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::DeckCardWindowView)

namespace Ivra::Scenes::Battle {

void DeckCardWindowView::Setup() {
    for (size_t i = 0; i < icons_.size(); ++i) {
        icons_[i] = Common::CharaIconView::Create(deckPanel.iconObject[i]->transform, "",
                                                  Common::CharaIconView::DisplayType::DISPLAY_TYPE_Z);
        icons_[i]->SetIconCharaRaycastTarget(false);
    }
    gameObject->SetActive(false);
}

void DeckCardWindowView::ClickButton() {
    if (IsOpenWindow()) {
        CloseWindow();
    } else {
        OpenWindow();
    }
}

void DeckCardWindowView::Fill() {
    const Player* player = Party().GetPlayer(UiView().NowLookingTabNum());
    if (!player) return;
    const PlayerDeck& deck = player->Deck();
    const auto& leader = deck.leader;
    leaderAbilityText->SetText(
        leader && leader->leaderAbility
            ? Common::CharaLuck::ChangeLuckBoostText(leader->param.get(), leader->leaderAbility.get(), true)
            : ZLKIT::Text::Manager::GetText("quest_entry.no_leader_ability"));
    deckPanel.root->SetActive(true);
    const auto cards = deck.AllCards();
    for (size_t i = 0; i < std::min(cards.size(), icons_.size()); ++i) icons_[i]->SetCharaData(cards[i]);
}

}  // namespace Ivra::Scenes::Battle
