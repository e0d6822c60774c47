#pragma once

#include "api/base/Record.h"

// The store in which players pay. This one is for tests: it belongs to the local server, sells everything for nothing,
// and signs its receipts like any other. Its customers are the players.

namespace Ivra::Http::Store {

// The codes of the store's own answers.
enum class BillingResponseCode : int32_t {
    SERVICE_TIMEOUT = -3,
    FEATURE_NOT_SUPPORTED = -2,
    SERVICE_DISCONNECTED = -1,
    OK = 0,
    USER_CANCELED = 1,
    SERVICE_UNAVAILABLE = 2,
    BILLING_UNAVAILABLE = 3,
    ITEM_UNAVAILABLE = 4,
    DEVELOPER_ERROR = 5,
    ERROR = 6,
    ITEM_ALREADY_OWNED = 7,  // and not consumed yet
    ITEM_NOT_OWNED = 8,
};

// Pending: somebody has still to approve the payment.
enum class PurchaseState : int32_t { UNSPECIFIED_STATE, PURCHASED, PENDING };

struct StoreProduct {
    std::string product_id;
    std::string name;
    std::string price;  // with its currency
    double amount{};
    std::string currency_code;
    RECORD(StoreProduct, product_id, name, price, amount, currency_code)
};

struct ProductsResponse : Response {
    std::vector<std::shared_ptr<StoreProduct>> detail;
    RECORD(ProductsResponse, detail)
};

struct ProductsRequest : Call<ProductsRequest, ProductsResponse> {
    static constexpr CallSettings call{.path = "store/Products.do"};
    std::string product_ids;  // with commas between them
    FORM_FIELDS(product_ids)
};

// A purchase that hasn't been consumed yet.
struct StorePurchase {
    std::string product_id;
    std::string purchase_token;
    PurchaseState purchase_state{};
    std::string payload;        // what the game has noted on it
    std::string original_json;  // what the signature is for
    std::string signature;
    RECORD(StorePurchase, product_id, purchase_token, purchase_state, payload, original_json, signature)
};

struct PurchasesResponse : Response {
    std::vector<std::shared_ptr<StorePurchase>> purchases;
    RECORD(PurchasesResponse, purchases)
};

struct PurchasesRequest : Call<PurchasesRequest, PurchasesResponse> {
    static constexpr CallSettings call{.path = "store/Purchases.do"};
};

// How the customer pays: like everybody, not at all, with his parents' leave, or so that nobody hears of it.
enum class Payment : int32_t { Pay, Refuse, Wait, BreakOff };

struct BuyResponse : Response {
    BillingResponseCode response_code{};  // OK: the purchase is among those that the store tells of
    std::string debug_message;
    RECORD(BuyResponse, response_code, debug_message)
};

struct BuyRequest : Call<BuyRequest, BuyResponse> {
    static constexpr CallSettings call{.path = "store/Buy.do"};
    std::string product_id;
    std::string payload;
    int32_t payment{};
    FORM_FIELDS(product_id, payload, payment)
};

struct ConsumeResponse : Response {};

// The goods have been delivered: the store forgets the purchase, and sells the product again.
struct ConsumeRequest : Call<ConsumeRequest, ConsumeResponse> {
    static constexpr CallSettings call{.path = "store/Consume.do"};
    std::string purchase_token;
    FORM_FIELDS(purchase_token)
};

}  // namespace Ivra::Http::Store
