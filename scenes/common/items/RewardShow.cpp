#include "scenes/common/items/RewardShow.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/result/Result.h"
#include "data/cards/CardData.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "scenes/result/Arguments.h"

namespace Ivra::Scenes::Common {

using Http::Result::RewardItem;
using Util::Context;

namespace {

using Kind = Server::Define::Game;

void Announce(std::shared_ptr<ItemData> item, std::shared_ptr<RewardItem> reward, bool isRandom,
              std::function<void()> closed) {
    using Argument = Scenes::Result::Mission::Item::Argument;
    ZLKIT::Scene::Manager::AddScene(
        "Result.Mission.Item",
        std::make_shared<Argument>(std::move(item), std::move(closed), isRandom, std::move(reward)));
}

}  // namespace

std::optional<CardGet::Gift> RewardShow::GiftOf(const RewardItem& reward) {
    const bool isCard = reward.type == Kind::PRIZE_TYPE_CHARACTER || reward.type == Kind::PRIZE_TYPE_RANDOM;
    if (!isCard || Util::IvraCommon::isEvolvePartsChara(reward.item_id)) return std::nullopt;
    const auto card = Context::data().GetCardDataByBaseId(reward.item_id);
    if (!card || !card->master()) return std::nullopt;
    const auto owned = Context::data().GetCardDataByEvolveId(card->Family());
    const int32_t luck = owned && owned->individual ? owned->individual->luk : reward.num;
    return CardGet::Gift{.card = card,
                         .isNewBadge = reward.is_new,
                         .before_luk_num = std::max(luck - reward.num, 0),
                         .after_luk_num = luck};
}

void RewardShow::Open(const RewardItem& reward, std::function<void()> closed) {
    if (auto gift = GiftOf(reward)) {
        gift->callback = std::move(closed);
        return ZLKIT::Scene::Manager::AddScene("Common.CardGet", std::make_shared<CardGet::Argument>(*std::move(gift)));
    }
    const bool isItem = reward.type == Kind::PRIZE_TYPE_ITEM || reward.type == Kind::PRIZE_TYPE_CP ||
                        reward.type == Kind::PRIZE_TYPE_RANDOM;
    if (!isItem) return Announce(nullptr, std::make_shared<RewardItem>(reward), false, std::move(closed));
    const auto known = Context::data().GetItemData(reward.item_id);
    if (!known) return closed();
    // The store's own counts what the player has.
    const auto item = std::make_shared<ItemData>(known->master);
    item->num = reward.num;
    Announce(item, nullptr, reward.type == Kind::PRIZE_TYPE_RANDOM, std::move(closed));
}

}  // namespace Ivra::Scenes::Common
