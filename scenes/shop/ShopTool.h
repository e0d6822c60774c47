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
    using Outcome = ZLKIT::InAppPurchase::Outcome;
    using CatalogPtr = std::shared_ptr<const Common::CatalogData>;
    // Once, after the last dialog.
    using Callback = std::function<void(const Outcome&)>;

    // The indicator, if there is one, is shown as long as the purchase takes.
    static void BuyProduct(const CatalogPtr& catalog, Engine::Ref<Engine::SceneObject> objIndicator, Callback callback);
    // Goods that came after all.
    static void TellLate(int32_t catalogId, const Outcome& outcome);
    // Plays what was drawn with a product, and comes back to the shop; after a battle, if one is on. False when nothing is
    // played now.
    static bool EvalZavuveriGacha(const Outcome& outcome);

private:
    static void TakeOver(const Http::Shop::ShopBuyResponse& goods);
    static void OnEnd(const CatalogPtr& catalog, const Outcome& outcome, const Callback& callback);
    static void ViewCompleteDialog(const Common::CatalogData& catalog, const Outcome& outcome,
                                   std::function<void()> closed);
    static void ViewPurchaseThanks(std::function<void()> closed);
};

}  // namespace Ivra::Scenes::Shop
