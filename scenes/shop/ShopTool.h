#pragma once

#include <functional>
#include <memory>

#include "data/cards/ShopData.h"
#include "engine/object/SceneObject.h"
#include "scenes/shop/purchase/InAppPurchase.h"

namespace Ivra::Scenes::Shop {

// Buys one of the shop's offers, from the player's yes to the word of thanks, for whichever screen offers it.
class ShopTool {
public:
    using CatalogPtr = std::shared_ptr<const Common::CatalogData>;
    using Goods = IVKT::Common::InAppPurchase::Goods;
    using GachaResults = IVKT::Common::InAppPurchase::GachaResults;
    // After the last dialog, if the player has bought it.
    using Callback = std::function<void(const Http::Shop::ShopBuyResponse& res, const GachaResults& gachaResults)>;

    // The indicator, if there is one, is shown as long as the purchase takes. `refused` runs once the player has read
    // that this isn't sold any more.
    static void BuyProduct(const CatalogPtr& catalog, Engine::Ref<Engine::SceneObject> objIndicator, Callback callback,
                           std::function<void()> refused);
    // Goods that came after all.
    static void TellLate(int32_t catalogId, const Goods& goods, const GachaResults& gachaResults);
    // Plays what was drawn with a product, and comes back to the shop; after a battle, if one is on. False when nothing
    // is played now.
    static bool EvalZavuveriGacha(const GachaResults& gachaResults);

private:
    static void TellFailure(std::string reason, std::function<void()> closed);
    static void CallbackRequestBuy(const Http::Shop::ShopBuyResponse& res);
    // Other answers may be on their way meanwhile. Those that the server gave before the goods don't know of them, but
    // replace all that the player has.
    static Engine::Routine CountLate(Goods goods);
    static void ViewCompleteDialog(const Common::CatalogData& catalog,
                                   const std::vector<std::shared_ptr<Http::Result::RewardItem>>& buyItemList,
                                   std::function<void()> closed);
    static void CallbackCompleteDialog(std::function<void()> callback);
    static void ViewPurchaseThanks(std::function<void()> closed);
};

}  // namespace Ivra::Scenes::Shop
