#pragma once

#include "scenes/shop/purchase/Manager.h"

namespace IVKT::Common {

// Buying with real money, as the screens see it: whoever hasn't told his age yet is asked for it first, and whatever
// breaks the connection while he waits leads to a new start of the game, which finds the payment again. Of payments
// that arrive later the player hears when their goods are there.
class InAppPurchase {
public:
    using Manager = ZLKIT::InAppPurchase::Manager;
    using Goods = Manager::Goods;
    using GachaResults = Manager::GachaResults;
    struct Outcome {
        bool isDone = false;  // the goods are his
        Goods goods;
        GachaResults gachaResults;
        // Otherwise what went wrong; 0 when there is nothing left to tell.
        int32_t code = 0;
        std::string refusal;  // why the server doesn't sell this now, in its own words
    };
    using PurchaseDoneCallback = std::function<void(const Outcome& outcome)>;

    // `onNextAction` runs once the products are known.
    static void InitializeIAP(std::function<void()> onNextAction);
    // Buys an offer of the catalogue with its product.
    static void SelectProduct(int32_t catalogId, const std::string& product_id, PurchaseDoneCallback done_callback);
    // The connection is lost, or the server has ended the session, and says why: the game starts anew.
    static void CreateErrorDialog(int32_t code = 0, const std::string& message = "");

private:
    static void CallBackHttpRequest(
        const std::shared_ptr<ZLKIT::Http::Request>& req,
        std::function<void(std::shared_ptr<ZLKIT::Http::Response>, int32_t, const std::string&)> finished,
        bool no_cmn_dlg);
    static void TellRefusal(int32_t code, const std::string& message);
    static void AskForAge();
    static void PurchaseSuccessCallback(const Manager::TransactionInfo& tinfo, const Goods& goods,
                                        const GachaResults& gachaResults);
    static void PurchaseFailedCallback(int32_t error_code, const Manager::InAppPurchaseException& exception);
    static void End(const Outcome& outcome);

    static inline std::function<void()> onStartInitializeCallBack;
    // Of the purchase that the player waits for.
    static inline std::string productId;
    static inline PurchaseDoneCallback doneCallback;
};

}  // namespace IVKT::Common
