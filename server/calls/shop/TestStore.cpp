#include <algorithm>
#include <sstream>

#include "api/store/StoreCalls.h"
#include "engine/base/Format.h"
#include "framework/net/http/ResCode.h"
#include "server/calls/shop/Offers.h"
#include "server/calls/shop/TestStore.h"
#include "server/rules/Clock.h"
#include "server/rules/Receipts.h"
#include "server/rules/Secrets.h"

// The store that belongs to this server. It takes no money. The game's own calls know nothing of it but its signature.

namespace StoreApi = Ivra::Http::Store;

namespace {

using StoreApi::BillingResponseCode;
using StoreApi::PurchaseState;

constexpr int64_t kApprovalTime = Clock::kMinute;

Json StoreProducts(PlayerCall& call) {
    StoreApi::ProductsResponse answer;
    std::istringstream ids(call.form.Text("product_ids"));
    for (std::string id; std::getline(ids, id, ',');) {
        const auto* const product = Offers::FindProduct(call.world, id);
        if (!product) continue;
        const auto told = std::make_shared<StoreApi::StoreProduct>();
        told->product_id = id;
        told->name = product->item_name;
        told->price = Engine::Format("¥{0:#,0}", {product->price});
        told->amount = product->price;
        told->currency_code = "JPY";
        answer.detail.push_back(told);
    }
    return ToAnswer(answer);
}
ANSWER("store/Products.do", StoreProducts)

Json StoreBuy(PlayerCall& call) {
    const std::string id = call.form.Text("product_id");
    const auto payment = static_cast<StoreApi::Payment>(call.form.Number("payment"));
    auto& purchases = call.Mine<Customer>().purchases;
    const auto say = [](BillingResponseCode code, const char* message = "") {
        StoreApi::BuyResponse answer;
        answer.response_code = code;
        answer.debug_message = message;
        return ToAnswer(answer);
    };
    if (!Offers::FindProduct(call.world, id)) return say(BillingResponseCode::ITEM_UNAVAILABLE, "no such product");
    if (std::ranges::any_of(purchases,
                            [&](const SoldProduct& sold) { return !sold.is_consumed && sold.product_id == id; }))
        return say(BillingResponseCode::ITEM_ALREADY_OWNED, "not delivered yet");
    if (payment == StoreApi::Payment::Refuse) return say(BillingResponseCode::ERROR, "the payment was refused");
    const int64_t now = Clock::Now();
    purchases.push_back({std::to_string(call.player.user_id) + '-' + Secrets::Make(16), id, call.form.Text("payload"),
                         now, payment == StoreApi::Payment::Wait ? now + kApprovalTime : now});
    if (payment == StoreApi::Payment::BreakOff)
        return say(BillingResponseCode::SERVICE_DISCONNECTED, "the connection broke off");
    return say(BillingResponseCode::OK);
}
ANSWER("store/Buy.do", StoreBuy)

Json StorePurchases(PlayerCall& call) {
    StoreApi::PurchasesResponse answer;
    for (SoldProduct& sold : call.Mine<Customer>().purchases) {
        if (sold.is_consumed) continue;
        const bool isPaid = sold.paid_ts <= Clock::Now();
        // Former versions didn't store it.
        if (sold.ordered_ts == 0) sold.ordered_ts = isPaid ? sold.paid_ts : sold.paid_ts - kApprovalTime;
        const auto* const product = Offers::FindProduct(call.world, sold.product_id);
        const auto told = std::make_shared<StoreApi::StorePurchase>();
        told->product_id = sold.product_id;
        told->purchase_token = sold.token;
        told->payload = sold.payload;
        told->purchase_state = isPaid ? PurchaseState::PURCHASED : PurchaseState::PENDING;
        if (isPaid) {
            const Json data = {{"packageName", "jp.orikotoba.client"},
                               {"productId", sold.product_id},
                               {"title", product ? product->item_name : ""},
                               {"purchaseToken", sold.token},
                               {"purchaseTime", sold.ordered_ts},
                               {"customer", call.player.user_id}};
            told->original_json = data.dump();
            told->signature = Receipts::Sign(call.records, told->original_json);
        }
        answer.purchases.push_back(told);
    }
    return ToAnswer(answer);
}
ANSWER("store/Purchases.do", StorePurchases)

Json StoreConsume(PlayerCall& call) {
    const std::string token = call.form.Text("purchase_token");
    for (SoldProduct& sold : call.Mine<Customer>().purchases) {
        if (sold.token == token && sold.paid_ts <= Clock::Now()) sold.is_consumed = true;
    }
    return Json::object();
}
ANSWER("store/Consume.do", StoreConsume)

}  // namespace
