#pragma once

#include "api/base/Record.h"
#include "api/gacha/Gacha.h"

// A purchase in the platform's store, in these four steps. The store's own part comes after the first.

namespace Ivra::Http::Iap {

struct StartIapPurchaseGoogleResponse : Response {};

// Asks whether the player may buy a product.
struct StartIapPurchaseGoogleRequest : Call<StartIapPurchaseGoogleRequest, StartIapPurchaseGoogleResponse> {
    static constexpr CallSettings call{.path = "iap/StartIapPurchaseGoogle.do"};
    std::string product_id;
    FORM_FIELDS(product_id)
};

struct VerifyIapPurchaseGoogleResponse : Response {};

// Hands in the store's receipt, exactly as the store gave it.
struct VerifyIapPurchaseGoogleRequest : Call<VerifyIapPurchaseGoogleRequest, VerifyIapPurchaseGoogleResponse> {
    static constexpr CallSettings call{.path = "iap/VerifyIapPurchaseGoogle.do", .isPost = true};
    std::string product_id;
    std::string bundle_id;  // of this application
    std::string purchase_token;
    std::string receipt_data;
    int32_t simulate_code{};
    FORM_FIELDS(product_id, bundle_id, purchase_token, receipt_data, simulate_code)
};

struct AcknowledgeIapPurchaseGoogleResponse : Response {};

struct AcknowledgeIapPurchaseGoogleRequest
    : Call<AcknowledgeIapPurchaseGoogleRequest, AcknowledgeIapPurchaseGoogleResponse> {
    static constexpr CallSettings call{.path = "iap/AcknowledgeIapPurchaseGoogle.do"};
    std::string purchase_token;
    int32_t simulate_code{};
    FORM_FIELDS(purchase_token, simulate_code)
};

struct CompleteIapPurchaseGoogleResponse : Response {
    int32_t cp{};
    std::vector<std::shared_ptr<Gacha::GachaResult>> gacha_result;  // the draws that came with the product
    RECORD(CompleteIapPurchaseGoogleResponse, cp, gacha_result)
};

struct CompleteIapPurchaseGoogleRequest : Call<CompleteIapPurchaseGoogleRequest, CompleteIapPurchaseGoogleResponse> {
    static constexpr CallSettings call{.path = "iap/CompleteIapPurchaseGoogle.do"};
    std::string purchase_token;
    FORM_FIELDS(purchase_token)
};

}  // namespace Ivra::Http::Iap
