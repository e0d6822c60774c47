#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "api/store/StoreCalls.h"
#include "engine/object/Component.h"

namespace ZLKIT::InAppPurchase {

// The store in which players pay, as the manager of the purchases sees it: its prices, its sheet, and the payments that
// it keeps until they are consumed. It tells the manager of these whenever there may be new ones: after the login,
// after a sale, when the player comes back to the game, and from time to time while some are left.
//
// Behind it is the test store of the local server. On a phone, the platform's would take its place.
class NativePlugin : public Engine::Component {
public:
    using BillingResponseCode = Ivra::Http::Store::BillingResponseCode;
    using PurchaseState = Ivra::Http::Store::PurchaseState;
    using ProductInfo = Ivra::Http::Store::StoreProduct;

    // A payment, and what the game server wants to see of it.
    struct TransactionInfo {
        std::string transactionID;  // the store's name for it
        std::string productID;
        std::string payload;  // what the game has noted on it
        std::string receipt;

        bool isValid() const { return !transactionID.empty(); }
    };

    // Connects with the store, which is asked for the prices of these products.
    void Create(const std::vector<std::string>& productIds);
    bool IsProductsDownloaded() const { return isProductItemListChecked_; }
    // nullptr: the store doesn't know it.
    const ProductInfo* GetProductInfo(const std::string& productID) const;

    // Opens the store's sheet.
    void SelectProduct(const std::string& productID, const std::string& payload);
    // None: the store doesn't keep it any more.
    std::optional<TransactionInfo> GetTransactionInfo(const std::string& purchaseToken) const;
    // The goods have been booked: the store forgets the payment, and sells the product again.
    void FinishTransaction(const std::string& purchaseToken);

    // During a sale nobody looks for older payments.
    void SetResumeStop(bool isStopped) { isResumeStop_ = isStopped; }
    // Looks for payments, and for the prices if they are missing, without waiting for its time.
    void OnAndroidResume() { isResumed_ = true; }

protected:
    void OnPause(bool isPaused) override;

private:
    using PurchaseData = Ivra::Http::Store::StorePurchase;
    using Purchases = std::vector<std::shared_ptr<PurchaseData>>;

    Engine::Routine Work();
    Engine::Routine RequestProductsData();
    Engine::Routine RequestPurchases(bool isAsked);
    Engine::Routine ExecPurchase(std::string productID, std::string payload);
    Engine::Routine Consume(std::string purchaseToken);
    void ExecPurchaseCheck(const Purchases& purchases, bool tellsPending);
    void TellPending(const Purchases& pending, bool isOnlyOne);
    // Whether the store agrees. The manager hears of anything else.
    bool CheckBillingResult(BillingResponseCode code, const std::string& message = "");

    std::string productIds_;  // with commas between them
    std::vector<std::shared_ptr<ProductInfo>> productItemTable_;
    Purchases purchases_;  // that are paid
    bool isProductItemListChecked_ = false;
    bool hasOpenPurchase_ = false;  // as far as is known
    bool isResumeStop_ = false, isResumed_ = false;
    bool isTelling_ = false;  // that a payment waits for its approval; the sheet doesn't open over it
    std::string awaited_;     // the product that the player has just paid for
};

}  // namespace ZLKIT::InAppPurchase
