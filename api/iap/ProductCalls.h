/*
 * Describes seven calls as pairs of plain structs: a request, whose FORM_FIELDS are what it sends,
 * and the response that Call ties to it. The structs keep no state, so the caller carries the ids
 * from one call to the next. A `product_id` from the list goes into the check and the start of a
 * purchase. The `uniq_id` of a started purchase serves the parents' consent, and the
 * `transaction_id` goes to either completion or abort.
 */
#pragma once

#include "api/base/Record.h"
#include "api/gacha/Gacha.h"

// Paid currency as the platform's store sells it: the products, and what the law asks of young buyers. The purchase
// itself is in Iap.h; the last three calls are those of the other platform's store.

namespace ZLKIT::HttpRequest::InAppPurchase {

using Ivra::Http::Call;
using Ivra::Http::CallSettings;
using Ivra::Http::Response;

struct IapProductData {
    int32_t product_type_id{};
    std::string product_id;
    std::string item_name;
    // A whole number, with no currency named beside it in the record.
    int32_t price{};
    // Two parts and not a sum: 100 here and 20 in `add_cp_free` make 120 in all.
    int32_t add_cp_buy{};  // the currency that it brings: bought, and given on top
    int32_t add_cp_free{};
    int32_t google_promo_flg{};
    // The macro sees only what is named here, so a new field must be added to this list as well;
    // without that it compiles but stays out of the record.
    RECORD(IapProductData, product_type_id, product_id, item_name, price, add_cp_buy, add_cp_free, google_promo_flg)
};

struct CpProductListResponse : Response {
    std::vector<std::shared_ptr<IapProductData>> product_list;
    RECORD(CpProductListResponse, product_list)
};

struct CpProductListRequest : Call<CpProductListRequest, CpProductListResponse> {
    // Each call in this namespace sets this timeout itself, while those of Iap.h keep the default
    // of CallSettings.
    static constexpr CallSettings call{.path = "iap/CpProductList.do", .timeout = 15};
    int32_t lang{};
    int32_t platform{};
    int32_t store{};
    FORM_FIELDS(lang, platform, store)
};

struct CpBuyCheckResponse : Response {
    int32_t is_cpbuy_error{};
    std::string message;
    RECORD(CpBuyCheckResponse, is_cpbuy_error, message)
};

// Asks whether the player's age allows him to buy a product.
struct CpBuyCheckRequest : Call<CpBuyCheckRequest, CpBuyCheckResponse> {
    static constexpr CallSettings call{.path = "iap/CpBuyCheck.do", .timeout = 15};
    int32_t platform{};
    int32_t store{};
    std::string product_id;
    FORM_FIELDS(platform, store, product_id)
};

struct UserAgeChangeExecResponse : Response {
    int32_t limit{};
    RECORD(UserAgeChangeExecResponse, limit)
};

// Tells when the player was born.
struct UserAgeChangeExecRequest : Call<UserAgeChangeExecRequest, UserAgeChangeExecResponse> {
    static constexpr CallSettings call{.path = "iap/UserAgeChangeExec.do", .timeout = 15};
    // All three start at 0, which is no month and no day, so the caller has to fill in each of
    // them.
    int32_t year{};
    int32_t month{};
    int32_t day{};
    FORM_FIELDS(year, month, day)
};

struct ConfirmIapUnderAgeResponse : Response {
    std::string item_id;
    std::string uniq_id;
    RECORD(ConfirmIapUnderAgeResponse, item_id, uniq_id)
};

// Tells that the parents of a young player agree to a purchase.
struct ConfirmIapUnderAgeRequest : Call<ConfirmIapUnderAgeRequest, ConfirmIapUnderAgeResponse> {
    static constexpr CallSettings call{.path = "iap/ConfirmIapUnderAge.do", .timeout = 15};
    std::string uuid;  // the purchase's `uniq_id`
    FORM_FIELDS(uuid)
};

struct StartIapPurchaseAppleResponse : Response {
    // Decides whether ConfirmIapUnderAgeRequest is needed; that call takes the `uniq_id` below as
    // its `uuid`.
    int32_t need_parental_confirm{};
    std::string item_id;
    std::string uniq_id;
    RECORD(StartIapPurchaseAppleResponse, need_parental_confirm, item_id, uniq_id)
};

struct StartIapPurchaseAppleRequest : Call<StartIapPurchaseAppleRequest, StartIapPurchaseAppleResponse> {
    static constexpr CallSettings call{.path = "iap/StartIapPurchaseApple.do", .timeout = 15};
    int32_t lang{};
    int32_t platform{};
    int32_t store{};
    std::string bundle_id;
    std::string product_id;
    FORM_FIELDS(lang, platform, store, bundle_id, product_id)
};

struct CompleteIapPurchaseAppleResponse : Response {
    int32_t cp{};
    int32_t cp_destination{};
    // Spelled out from Ivra on, because this namespace imports only Call, CallSettings and
    // Response.
    std::vector<std::shared_ptr<Ivra::Http::Gacha::GachaResult>> gacha_result;
    RECORD(CompleteIapPurchaseAppleResponse, cp, cp_destination, gacha_result)
};

// Takes the receipt and brings the currency and the draws in one call, where Iap.h has a call to
// verify and another to complete.
struct CompleteIapPurchaseAppleRequest : Call<CompleteIapPurchaseAppleRequest, CompleteIapPurchaseAppleResponse> {
    // Designated initializers must keep the order in which CallSettings declares its members, so
    // `.timeout` has to stay before `.isPost`.
    static constexpr CallSettings call{.path = "iap/CompleteIapPurchaseApple.do", .timeout = 15, .isPost = true};
    int32_t lang{};
    int32_t platform{};
    int32_t store{};
    std::string bundle_id;
    std::string transaction_id;
    std::string receipt_data;
    int32_t presentbox{};
    FORM_FIELDS(lang, platform, store, bundle_id, transaction_id, receipt_data, presentbox)
};

// Adds no field to Response, so it needs no RECORD, and the caller learns only what Response
// itself carries.
struct AbortIapPurchaseAppleResponse : Response {};

// Names the purchase by product and transaction; unlike the completion, it sends no receipt.
struct AbortIapPurchaseAppleRequest : Call<AbortIapPurchaseAppleRequest, AbortIapPurchaseAppleResponse> {
    static constexpr CallSettings call{.path = "iap/AbortIapPurchaseApple.do", .timeout = 15, .isPost = true};
    int32_t lang{};
    int32_t platform{};
    int32_t store{};
    std::string bundle_id;
    std::string product_id;
    std::string transaction_id;
    FORM_FIELDS(lang, platform, store, bundle_id, product_id, transaction_id)
};

}  // namespace ZLKIT::HttpRequest::InAppPurchase
