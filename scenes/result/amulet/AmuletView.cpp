/*
 * Fills the display of one amulet and finds out which one the leader of the selected deck is
 * wearing. WornAmulet builds on Leader, which prefers the player's own card to the copy in the
 * deck, and its result can go straight into Show, null included.
 */
#include "scenes/result/amulet/AmuletView.h"

#include "api/card/Card.h"
#include "api/master/Item.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Result::Amulet {

using Util::Context;

// Texts are emptied and the icon hidden for null, so a view can be shown again with another amulet
// or none.
void AmuletView::Show(const Common::AmuletData* amulet) {
    const auto ability = amulet ? Context::data().GetAbilityData(amulet->master->ability_id) : nullptr;
    iconImg->gameObject->SetActive(amulet != nullptr);
    nameTxt->SetText(ability ? ability->name : "");
    detailTxt->SetText(ability ? ability->text : "");
    if (objNoneTxt) objNoneTxt->SetActive(!amulet);
    if (amulet) {
        Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetAmuletIconPath(amulet->master->rarity), iconImg);
    }
}

// The deck holds copies, which don't change with the player's cards.
std::shared_ptr<Common::CardData> Leader() {
    const auto& store = Context::data();
    const auto deck = store.selectedUserDeck();
    const auto leader = deck && deck->leader() ? deck->leader()->param : nullptr;
    // A leader without individual can't be looked up by card_id and is returned as the deck has
    // it. The copy also serves when the lookup finds nothing.
    if (!leader || !leader->individual) return leader;
    const auto own = store.GetCardDataByCardId(leader->individual->card_id);
    return own ? own : leader;
}

std::shared_ptr<Common::AmuletData> WornAmulet() {
    const auto leader = Leader();
    // Only the first amulet counts, even if the card lists more.
    if (!leader || !leader->individual || leader->individual->amulet.empty()) return nullptr;
    return Context::data().GetAmuletData(leader->individual->amulet.front());
}

}  // namespace Ivra::Scenes::Result::Amulet

REGISTER_COMPONENT(Ivra::Scenes::Result::Amulet::AmuletView)
