#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "api/gacha/Gacha.h"
#include "api/iap/ProductCalls.h"
#include "api/shop/ShopCalls.h"
#include "data/store/model/ProductInfo.h"
#include "framework/core/state/Singleton.h"
#include "scenes/shop/purchase/AwaitedCall.h"
#include "scenes/shop/purchase/NativePlugin.h"

namespace ZLKIT::InAppPurchase {

// Carries purchases from the store to the player's goods. It lives as long as the client, belongs to no screen, and
// knows no dialogs: it sends its calls as it is told at the start, and tells three listeners how things end.
//
// A payment stays with the store until the game server has booked the goods for it; only then is it consumed. Whatever
// breaks off on the way (the game, the connection, an answer) is therefore found again, at the next start or a little
// later, and every step on the way may be repeated. One payment is on its way at a time.
class Manager : public Common::Singleton<Manager> {
public:
    enum class State : int32_t {
        WAIT,  // nobody has logged in yet
        INIT,  // asks the game server for its products
        GET_PRODUCT,
        SETUP,          // waits for the store's prices
        MAIN,           // takes up payments, and then tells of errors
        CHECK_RECEIPT,  // a payment is on its way
        ERROR,          // no products; asks again after a while
    };

    struct PurchaseConfig {
        int32_t language = 0, platform_id = 0, store_id = 0;
        std::string bundle_id;  // of this application
    };
    // A payment that the store has told of.
    struct QueueItem {
        std::string product_id, transaction_id;
        bool operator==(const QueueItem&) const = default;
    };
    // Why a purchase came to nothing. The code beside it is the server's or the store's own.
    struct InAppPurchaseException {
        enum Code : int32_t {
            ERRCODE_IAP_STARTPURCHASE = 2,    // the server doesn't sell this now
            ERRCODE_IAP_FAILEDMESSAGE = 3,    // if the player has paid after all, the goods come later
            ERRCODE_IAP_NEEDCHECKAGE = 6,     // he has still to tell his age
            ERRCODE_IAP_LIMITEDPURCHASE = 7,  // too much for his age
            ERRCODE_IAP_PENDING = 8,          // somebody has still to approve the payment
        };
        Code ErrorCode = ERRCODE_IAP_FAILEDMESSAGE;
        std::string message;
    };

    using TransactionInfo = NativePlugin::TransactionInfo;
    using Goods = std::shared_ptr<Ivra::Http::Shop::ShopBuyResponse>;
    using GachaResults = std::vector<std::shared_ptr<Ivra::Http::Gacha::GachaResult>>;
    using SuccessDelegate =
        std::function<void(const TransactionInfo& tinfo, const Goods& goods, const GachaResults& gachaResults)>;
    using ErrorDelegate = std::function<void(int32_t error_code, const InAppPurchaseException& exception)>;

    // Of every payment that is settled, also of those that nobody waits for any more.
    static inline SuccessDelegate PurchaseSuccessDelegate;
    static inline ErrorDelegate PurchaseErrorDelegate;
    // The player thought better of it.
    static inline std::function<void()> PurchaseAbortedCallback;

    // Begins anew, after each login.
    static void StartInitialize(PurchaseConfig config, HttpRequestDelegate httpRequestFunc);
    // The store has told its prices.
    static bool IsPrepared() { return Instance() && Instance()->isPrepared_; }
    // Nothing can be bought until this purchase has ended.
    static bool IsWaitingForPurchase();
    // Opens the store. The payload is the offer that is bought with the product. False while another purchase is under
    // way or the prices aren't known.
    static bool SelectProduct(const std::string& product_id, const std::string& payload);
    // Tells the server when the player was born; the limit is what he may pay in a month then.
    static void SetAgeRestriction(int32_t year, int32_t month, int32_t day,
                                  std::function<void(bool done, int32_t res_code, int32_t limit)> callback);
    // Goes on at once with what would be tried again later.
    static void Restart();

    // For the store.
    static void OnPurchaseAborted();
    static void OnPurchasePending(const std::string& product_id);
    // Nobody is logged in any more who could pay, and the server has said why.
    static void OnSessionOver(int32_t code, const std::string& message);
    void queuePurchasedReceipt(const QueueItem& item);
    void SetAndroidErrorTransactionInfo(int32_t resCode, const std::string& msg);

protected:
    void OnSingletonAwake() override;
    void OnFrame() override;

private:
    struct AndroidIAPErrorData {
        int32_t errorCode = 0;
        std::string errorMessage;
    };

    Engine::Routine FetchProductList();
    Engine::Routine StartPurchase(std::string payload);
    void checkPurchasedQueue();
    Engine::Routine CheckReceipt();
    // The payment stays with the store, which tells of it again.
    void PurchaseHttpRequestAndroidError(const AwaitedCall& call);
    // Without goods: they had been booked before.
    void Finish(const Goods& goods, const GachaResults& gachaResults);
    // In the server's order; what the store doesn't know isn't sold.
    std::vector<std::shared_ptr<ProductInfo>> GetProductInfo() const;
    // The sale that the player waits for is over.
    void Fail(int32_t code, InAppPurchaseException::Code reason, const std::string& message);

    PurchaseConfig config_;
    HttpRequestDelegate httpRequestFunc_;
    State state_ = State::WAIT;
    float errorTime_ = 0;
    bool isPrepared_ = false;
    Engine::Ref<NativePlugin> plugin_;
    std::vector<std::shared_ptr<HttpRequest::InAppPurchase::IapProductData>> productBaseList_;
    std::string productId_;                    // that the player is buying
    std::deque<QueueItem> purchased_;          // not taken up yet
    TransactionInfo transaction_;              // on its way
    std::vector<AndroidIAPErrorData> errors_;  // since the last report
};

}  // namespace ZLKIT::InAppPurchase
