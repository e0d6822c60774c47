#include "scenes/shop/purchase/NativePlugin.h"

#include <algorithm>

#include "engine/base/Digest.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "engine/reflect/Json.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/shop/purchase/AwaitedCall.h"
#include "scenes/shop/purchase/Manager.h"
#include "scenes/shop/store_sheet/Scene.h"

namespace ZLKIT::InAppPurchase {

namespace StoreApi = Ivra::Http::Store;
using IVKT::Scene::UI::Indicator;

namespace {

// What the game server checks: the store's own words, byte by byte, and the signature under them.
struct VerifyData {
    std::string data, signature;
    RECORD(VerifyData, data, signature)
};

}  // namespace

void NativePlugin::Create(const std::vector<std::string>& productIds) {
    StopAllRoutines();
    productIds_.clear();
    for (const std::string& id : productIds) productIds_ += (productIds_.empty() ? "" : ",") + id;
    purchases_.clear();
    awaited_.clear();
    isProductItemListChecked_ = hasOpenPurchase_ = isResumeStop_ = isResumed_ = isTelling_ = false;
    StartRoutine(Work());
}

void NativePlugin::OnPause(bool isPaused) {
    if (!isPaused) OnAndroidResume();
}

Engine::Routine NativePlugin::Work() {
    constexpr float kFirstPause = 5, kLongestPause = 300;
    float pause = kFirstPause;
    while (true) {
        if (!isProductItemListChecked_) co_await RequestProductsData();
        while (isResumeStop_) co_await Engine::NextFrame{};
        const bool isAsked = std::exchange(isResumed_, false);
        if (isProductItemListChecked_) co_await RequestPurchases(isAsked);
        const bool isDone = isProductItemListChecked_ && !hasOpenPurchase_;
        pause = isAsked ? kFirstPause : std::min(pause * 2, kLongestPause);
        for (float waited = 0; !isResumed_ && (isDone || waited < pause);) {
            co_await Engine::NextFrame{};
            waited += Engine::Time::UnscaledDelta();
        }
    }
}

Engine::Routine NativePlugin::RequestProductsData() {
    const AwaitedCall asked(StoreApi::ProductsRequest::Create(productIds_));
    co_await asked.Wait();
    if (asked.Code() != 0) co_return;
    productItemTable_ = asked.Answer<StoreApi::ProductsRequest>().detail;
    isProductItemListChecked_ = true;
}

const NativePlugin::ProductInfo* NativePlugin::GetProductInfo(const std::string& productID) const {
    const auto found = std::ranges::find(productItemTable_, productID, [](const auto& one) { return one->product_id; });
    return found == productItemTable_.end() ? nullptr : found->get();
}

Engine::Routine NativePlugin::RequestPurchases(bool isAsked) {
    hasOpenPurchase_ = true;
    const std::string awaited = std::exchange(awaited_, {});
    const auto busy = awaited.empty() ? nullptr : std::make_unique<Indicator::Shown>();
    const AwaitedCall asked(StoreApi::PurchasesRequest::Create());
    co_await asked.Wait();
    if (isResumeStop_) co_return;  // the answer is older than the sale that has begun
    BillingResponseCode code = BillingResponseCode::SERVICE_DISCONNECTED;
    if (asked.Code() == 0) {
        const Purchases purchases = asked.Answer<StoreApi::PurchasesRequest>().purchases;
        ExecPurchaseCheck(purchases, isAsked);
        const bool isKept = std::ranges::any_of(purchases, [&](const auto& one) { return one->product_id == awaited; });
        code = isKept ? BillingResponseCode::OK : BillingResponseCode::ITEM_NOT_OWNED;
    }
    if (!awaited.empty()) CheckBillingResult(code);
}

void NativePlugin::ExecPurchaseCheck(const Purchases& purchases, bool tellsPending) {
    hasOpenPurchase_ = !purchases.empty();
    purchases_.clear();
    Purchases pending;
    for (const auto& purchase : purchases) {
        if (purchase->purchase_state == PurchaseState::PENDING) pending.push_back(purchase);
        if (purchase->purchase_state != PurchaseState::PURCHASED) continue;
        purchases_.push_back(purchase);
        Manager::Instance()->queuePurchasedReceipt({purchase->product_id, purchase->purchase_token});
    }
    if (tellsPending && !pending.empty()) TellPending(pending, purchases.size() == 1);
}

// Once for all of them. Whoever waits for one of them goes on.
void NativePlugin::TellPending(const Purchases& pending, bool isOnlyOne) {
    const auto report = [pending] {
        for (const auto& purchase : pending) Manager::OnPurchasePending(purchase->product_id);
    };
    const auto closed = [=, self = Engine::Ref<NativePlugin>(this)](int32_t) {
        if (self) self->isTelling_ = false;
        if (!isOnlyOne) report();
    };
    isTelling_ = true;
    namespace Dialog = Ivra::Scenes::Common::Dialog;
    Scene::Manager::AddScene("Common.Dialog",
                             std::make_shared<Dialog::Argument>("課金処理保留", "保留中の購入商品があります。", closed,
                                                                Dialog::Size::Default, true, false,
                                                                Dialog::Buttons{Dialog::Button::Close()}));
    if (isOnlyOne) report();
}

void NativePlugin::SelectProduct(const std::string& productID, const std::string& payload) {
    SetResumeStop(true);
    StartRoutine(ExecPurchase(productID, payload));
}

Engine::Routine NativePlugin::ExecPurchase(std::string productID, std::string payload) {
    using namespace Ivra::Scenes::Shop;
    while (isTelling_) co_await Engine::NextFrame{};
    const auto answer = std::make_shared<StoreSheet::Answer>();
    Scene::Manager::AddScene("Shop.StoreSheet", std::make_shared<StoreSheet::Argument>(productID, answer));
    while (!answer->isOver) co_await Engine::NextFrame{};
    BillingResponseCode code = BillingResponseCode::USER_CANCELED;
    std::string message;
    if (answer->payment) {
        const Indicator::Shown busy;
        const AwaitedCall pay(StoreApi::BuyRequest::Create(productID, payload, static_cast<int32_t>(*answer->payment)));
        co_await pay.Wait();
        if (pay.Code() < 0 && !pay.Message().empty()) {
            SetResumeStop(false);
            co_return Manager::OnSessionOver(pay.Code(), pay.Message());
        }
        code = BillingResponseCode::SERVICE_DISCONNECTED;
        if (pay.Code() == 0) {
            code = pay.Answer<StoreApi::BuyRequest>().response_code;
            message = pay.Answer<StoreApi::BuyRequest>().debug_message;
        }
    }
    SetResumeStop(false);
    if (CheckBillingResult(code, message)) awaited_ = productID;
    // After a failure, too: he may have paid all the same.
    if (code != BillingResponseCode::USER_CANCELED) OnAndroidResume();
}

bool NativePlugin::CheckBillingResult(BillingResponseCode code, const std::string& message) {
    if (code == BillingResponseCode::OK) return true;
    if (code == BillingResponseCode::USER_CANCELED) {
        Manager::Instance()->OnPurchaseAborted();
    } else {
        Manager::Instance()->SetAndroidErrorTransactionInfo(static_cast<int32_t>(code), message);
    }
    return false;
}

std::optional<NativePlugin::TransactionInfo> NativePlugin::GetTransactionInfo(const std::string& purchaseToken) const {
    const auto found =
        std::ranges::find(purchases_, purchaseToken, [](const auto& one) { return one->purchase_token; });
    if (found == purchases_.end()) return {};
    const PurchaseData& sold = **found;
    return TransactionInfo{sold.purchase_token, sold.product_id, sold.payload,
                           Engine::ToBase64(Engine::ToJson(VerifyData{sold.original_json, sold.signature}))};
}

void NativePlugin::FinishTransaction(const std::string& purchaseToken) {
    std::erase_if(purchases_, [&](const auto& sold) { return sold->purchase_token == purchaseToken; });
    StartRoutine(Consume(purchaseToken));
}

// Should this fail, the store still tells of the payment next time, and the game server that its goods are booked.
Engine::Routine NativePlugin::Consume(std::string purchaseToken) {
    const AwaitedCall consume(StoreApi::ConsumeRequest::Create(purchaseToken));
    co_await consume.Wait();
}

}  // namespace ZLKIT::InAppPurchase

REGISTER_COMPONENT(ZLKIT::InAppPurchase::NativePlugin)
