/*
 * Serves the lottery screens with what surrounds a draw: the files of the drawn cards before it is
 * shown, and the dialogs that follow the prizes. The dialogs read the last draw from the data
 * store, so its result must be there before they are asked for. They run as a chain in which each
 * closing callback opens the next, and a step with nothing to show is passed over at once.
 */
#include "scenes/lottery/GachaUtil.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/card/Card.h"
#include "api/gacha/Gacha.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/GachaData.h"
#include "data/cards/ItemData.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "framework/core/scene/Manager.h"
#include "scenes/common/ReviewPopup.h"
#include "scenes/lottery/result/ThingLists.h"

namespace Ivra::Scenes::Gacha {

// The first special character ends the search, so several in one draw still bring one popup.
// Without a draw in the store, or without such a character, the callback runs straight away.
void GachaUtil::ReviewPopupView(Util::IDataRepository& store, std::function<void()> callback) {
    if (const auto& draw = store.GachaRepository().GachaData) {
        for (const auto& prize : draw->GetPrizeItem(Server::Define::Game::PRIZE_TYPE_CHARACTER)) {
            const auto card = store.GetCardDataByBaseId(prize->item_id);
            if (!card || !card->master()->gacha_special_notice) continue;
            return Common::ReviewPopup::CreateReviewPopUp(std::move(callback), true, false);
        }
    }
    if (callback) callback();
}

// Needs a draw in the store. Things keep the order in which they first appear, and amounts of the
// same item are added up: 10 and 5 of one id become a single entry of 15. Prizes without an
// amount, or with an item the store doesn't know, are left out.
std::vector<Common::RewardData> GachaUtil::Duplications(Util::IDataRepository& store) {
    std::vector<Common::RewardData> things;
    for (const auto& prize : store.GachaRepository().GachaData->prizes) {
        const int32_t id = prize->duplication_item_base_id, num = prize->duplication_item_num;
        if (num < 1 || !store.GetItemData(id)) continue;
        const auto known = std::ranges::find(things, id, &Common::RewardData::item_id);
        if (known != things.end()) {
            known->AddNum(num);
        } else {
            things.emplace_back(Server::Define::Game::PRIZE_TYPE_ITEM, id, num);
        }
    }
    return things;
}

void GachaUtil::ShowExtras(Util::IDataRepository& store, std::function<void()> callback) {
    using ZLKIT::Scene::Manager;
    // The chain is built from its end, because each step must hold the one after it. The unused
    // number only fits the dialogs' callback, hence the 0 in direct calls. The store is held by
    // reference and has to outlive the dialogs.
    const auto review = [&store, callback = std::move(callback)](int32_t) { ReviewPopupView(store, callback); };
    const auto bonuses = [&store, review](int32_t) {
        const auto& list = store.GachaRepository().GachaData->bonuses;
        if (list.empty()) return review(0);
        Manager::AddScene("Gacha.ResultBonusList", std::make_shared<ResultBonusList::Argument>(list, review));
    };
    auto duplications = Duplications(store);
    if (duplications.empty()) return bonuses(0);
    Manager::AddScene("Gacha.DuplicationItemList",
                      std::make_shared<DuplicationItemList::Argument>(std::move(duplications), bonuses));
}

// Appends three names and keeps what the list already has, so one list can gather many cards.
void GachaUtil::AddCardFiles(int32_t baseId, std::vector<std::string>& names) {
    names.push_back(std::to_string(baseId) + ".png");
    names.push_back(Util::ItemUtil::GetVoicePath(baseId));
    names.push_back(Util::ItemUtil::GetCharaIconPath(baseId));
}

void GachaUtil::DownloadCards(const std::vector<std::shared_ptr<Http::Card::CardInfo>>& cards,
                              std::function<void()> callback) {
    std::vector<std::string> names;
    for (const auto& card : cards) AddCardFiles(card->base_id, names);
    Util::SceneResourceContainer::DownloadNotExistAsset(names, std::move(callback));
}

}  // namespace Ivra::Scenes::Gacha
