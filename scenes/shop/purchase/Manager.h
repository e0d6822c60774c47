#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "api/gacha/Gacha.h"
#include "api/iap/ProductCalls.h"
#include "api/shop/ShopCalls.h"
#include "api/store/StoreCalls.h"
#include "framework/core/state/Singleton.h"

namespace ZLKIT::InAppPurchase {

// How a purchase ended for the player who is waiting for it.
struct Outcome {
    enum class Kind : int32_t {
        Delivered,  // paid, and the goods are his
        Aborted,    // he thought better of it
        Pending,    // somebody else has still to approve the payment
        Failed,     // see `code`; if he has paid after all, the goods come later
    };
    Kind kind = Kind::Failed;
    int32_t code = 0;
    std::string message;  // the server's, when it refused
    std::shared_ptr<Ivra::Http::Shop::ShopBuyResponse> goods;
    std::vector<std::shared_ptr<Ivra::Http::Gacha::GachaResult>> draws;  // that came with the product
};

// Carries purchases from the store to the player's goods. It lives as long as the client and belongs to no screen.
//
// A payment stays with the store until the server has booked the goods for it; only then is it consumed. Whatever
// breaks off on the way (the game, the connection, an answer) is therefore found again, at the next start or a little
// later, and every step on the way may be repeated. One payment is on its way at a time.
class Manager : public Common::Singleton<Manager> {
public:
    using Products = std::vector<std::shared_ptr<HttpRequest::InAppPurchase::IapProductData>>;
    using Done = std::function<void(const Outcome&)>;

    // Begins anew with the server's list of products, after each login.
    static void StartInitialize(Products products);
    // The store has told its prices.
    static bool IsPrepared() { return Instance() && Instance()->isPrepared_; }
    static bool IsWaitingForPurchase() { return Instance() && Instance()->isBuying_; }
    // Sells an offer of the catalogue. False, and `done` won't be called, while another purchase is under way or the
    // prices aren't known.
    static bool SelectProduct(int32_t catalogId, const std::string& productId, Done done);
    // Looks for open payments, and for the prices if they are missing, without waiting for its time.
    static void Hurry();
    // Goods for which nobody was waiting any more.
    static inline std::function<void(int32_t catalogId, const Outcome&)> onTakenUp;

private:
    using StorePurchase = Ivra::Http::Store::StorePurchase;

    Engine::Routine Work();
    Engine::Routine FetchPrices();
    Engine::Routine TakeUp();
    Engine::Routine Buy(int32_t catalogId, std::string productId, Done done);
    Engine::Routine Pay(int32_t catalogId, std::string productId, std::shared_ptr<Outcome> outcome);
    static Engine::Routine Redeem(std::shared_ptr<StorePurchase> purchase, std::shared_ptr<Outcome> outcome);

    Products products_;
    bool isPrepared_ = false, isBuying_ = false, isTakingUp_ = false;
    bool isHurried_ = false;
    bool hasOpenPayment_ = false;  // as far as is known
};

}  // namespace ZLKIT::InAppPurchase
