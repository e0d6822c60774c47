#include "scenes/shop/purchase/Manager.h"

#include <algorithm>
#include <utility>

#include "api/iap/Iap.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Parse.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "engine/object/SceneObject.h"
#include "framework/net/http/ResCode.h"

namespace ZLKIT::InAppPurchase {

namespace Iap = Ivra::Http::Iap;
using Reason = Manager::InAppPurchaseException;

void Manager::OnSingletonAwake() { plugin_ = gameObject->AddComponent<NativePlugin>(); }

void Manager::StartInitialize(PurchaseConfig config, HttpRequestDelegate httpRequestFunc) {
    if (!Instance()) Engine::SceneObject::Create("purchases")->AddComponent<Manager>();
    Manager& manager = *Instance();
    manager.StopAllRoutines();
    manager.plugin_->StopAllRoutines();
    manager.config_ = std::move(config);
    manager.httpRequestFunc_ = std::move(httpRequestFunc);
    manager.isPrepared_ = false;
    manager.productId_.clear();
    manager.purchased_.clear();
    manager.transaction_ = {};
    manager.errors_.clear();
    manager.state_ = State::INIT;
}

bool Manager::IsWaitingForPurchase() {
    const Manager* const manager = Instance();
    return manager && (!manager->productId_.empty() || manager->transaction_.isValid() ||
                       !manager->purchased_.empty() || !manager->errors_.empty());
}

void Manager::SetAgeRestriction(int32_t year, int32_t month, int32_t day,
                                std::function<void(bool done, int32_t res_code, int32_t limit)> callback) {
    using HttpRequest::InAppPurchase::UserAgeChangeExecRequest;
    const auto finished = [callback = std::move(callback)](const std::shared_ptr<Http::Response>& answer, int32_t code,
                                                           const std::string&) {
        using Answer = HttpRequest::InAppPurchase::UserAgeChangeExecResponse;
        callback(code == 0, code, code == 0 ? static_cast<const Answer&>(*answer).limit : 0);
    };
    Instance()->httpRequestFunc_(UserAgeChangeExecRequest::Create(year, month, day), finished, false);
}

void Manager::Restart() {
    Manager* const manager = Instance();
    if (!manager) return;
    if (manager->state_ == State::ERROR) manager->state_ = State::INIT;
    manager->plugin_->OnAndroidResume();
}

void Manager::OnFrame() {
    constexpr float kPause = 5;
    switch (state_) {
        case State::INIT:
            state_ = State::GET_PRODUCT;
            StartRoutine(FetchProductList());
            return;
        case State::SETUP:
            if (!plugin_->IsProductsDownloaded()) return;
            Ivra::Util::Context::data().UpdateCPProduct(GetProductInfo());
            isPrepared_ = true;
            state_ = State::MAIN;
            return;
        case State::MAIN:
            return checkPurchasedQueue();
        case State::ERROR:
            errorTime_ += Engine::Time::UnscaledDelta();
            if (errorTime_ >= kPause) state_ = State::INIT;
            return;
        default:  // an answer leads on
            return;
    }
}

Engine::Routine Manager::FetchProductList() {
    using HttpRequest::InAppPurchase::CpProductListRequest;
    const AwaitedCall asked(CpProductListRequest::Create(config_.language, config_.platform_id, config_.store_id),
                            httpRequestFunc_, false);
    co_await asked.Wait();
    if (asked.Code() != 0) {
        errorTime_ = 0;
        state_ = State::ERROR;
        co_return;
    }
    productBaseList_ = asked.Answer<CpProductListRequest>().product_list;
    std::vector<std::string> ids;
    for (const auto& product : productBaseList_) {
        if (product && !product->product_id.empty()) ids.push_back(product->product_id);
    }
    plugin_->Create(ids);
    state_ = State::SETUP;
}

std::vector<std::shared_ptr<ProductInfo>> Manager::GetProductInfo() const {
    std::vector<std::shared_ptr<ProductInfo>> products;
    for (const auto& base : productBaseList_) {
        const auto* const price = base ? plugin_->GetProductInfo(base->product_id) : nullptr;
        if (!price) continue;
        products.push_back(std::make_shared<ProductInfo>(ProductInfo{
            .product_type_id = base->product_type_id,
            .product_id = base->product_id,
            .name = base->item_name,
            .store_view_price = price->price,
            .add_cp_buy = base->add_cp_buy,
            .add_cp_free = base->add_cp_free,
            .amount = price->amount,
            .currency_code = price->currency_code,
            .google_promo_flg = base->google_promo_flg,
        }));
    }
    return products;
}

// The sale

bool Manager::SelectProduct(const std::string& product_id, const std::string& payload) {
    if (!IsPrepared() || IsWaitingForPurchase()) return false;
    Manager& manager = *Instance();
    manager.productId_ = product_id;
    manager.plugin_->SetResumeStop(true);
    manager.StartRoutine(manager.StartPurchase(payload));
    return true;
}

Engine::Routine Manager::StartPurchase(std::string payload) {
    const AwaitedCall start(Iap::StartIapPurchaseGoogleRequest::Create(productId_), httpRequestFunc_, false);
    co_await start.Wait();
    if (start.Code() == 0) {
        plugin_->SelectProduct(productId_, payload);
        co_return;
    }
    plugin_->SetResumeStop(false);
    const auto reason = start.Code() == Common::Server::ResCode::CP_ADD_NEED_AGE ? Reason::ERRCODE_IAP_NEEDCHECKAGE
                        : start.Code() == Common::Server::ResCode::CP_ADD_OVER_LIMIT
                            ? Reason::ERRCODE_IAP_LIMITEDPURCHASE
                            : Reason::ERRCODE_IAP_STARTPURCHASE;
    Fail(start.Code(), reason, start.Message());
}

void Manager::Fail(int32_t code, Reason::Code reason, const std::string& message) {
    productId_.clear();
    if (PurchaseErrorDelegate) PurchaseErrorDelegate(code, {reason, message});
}

void Manager::OnPurchaseAborted() {
    Instance()->productId_.clear();
    if (PurchaseAbortedCallback) PurchaseAbortedCallback();
}

void Manager::OnPurchasePending(const std::string& product_id) {
    Manager* const manager = Instance();
    if (manager && manager->productId_ == product_id) manager->Fail(0, Reason::ERRCODE_IAP_PENDING, "");
}

void Manager::OnSessionOver(int32_t code, const std::string& message) {
    Instance()->Fail(code, Reason::ERRCODE_IAP_STARTPURCHASE, message);
}

// The goods

void Manager::queuePurchasedReceipt(const QueueItem& item) {
    const bool isQueued = std::ranges::find(purchased_, item) != purchased_.end();
    if (!isQueued && item.transaction_id != transaction_.transactionID) purchased_.push_back(item);
}

void Manager::checkPurchasedQueue() {
    while (!purchased_.empty() && !transaction_.isValid()) {
        // What the store doesn't keep any more needs nothing.
        transaction_ = plugin_->GetTransactionInfo(purchased_.front().transaction_id).value_or(TransactionInfo{});
        purchased_.pop_front();
    }
    if (transaction_.isValid()) {
        state_ = State::CHECK_RECEIPT;
        StartRoutine(CheckReceipt());
    } else if (!errors_.empty()) {
        const AndroidIAPErrorData first = std::exchange(errors_, {}).front();
        Fail(first.errorCode, Reason::ERRCODE_IAP_FAILEDMESSAGE, first.errorMessage);
    }
}

void Manager::SetAndroidErrorTransactionInfo(int32_t resCode, const std::string& msg) {
    errors_.push_back({resCode, msg});
}

Engine::Routine Manager::CheckReceipt() {
    const TransactionInfo paid = transaction_;
    const AwaitedCall verify(Iap::VerifyIapPurchaseGoogleRequest::Create(paid.productID, config_.bundle_id,
                                                                         paid.transactionID, paid.receipt, 0),
                             httpRequestFunc_);
    co_await verify.Wait();
    if (verify.Code() == CommonResCode::IAP_PURCHASE_ALREADY_FINISHED) co_return Finish(nullptr, {});
    if (verify.Code() != 0) co_return PurchaseHttpRequestAndroidError(verify);

    const AwaitedCall acknowledge(Iap::AcknowledgeIapPurchaseGoogleRequest::Create(paid.transactionID, 0),
                                  httpRequestFunc_);
    co_await acknowledge.Wait();
    if (acknowledge.Code() != 0) co_return PurchaseHttpRequestAndroidError(acknowledge);

    const AwaitedCall complete(Iap::CompleteIapPurchaseGoogleRequest::Create(paid.transactionID), httpRequestFunc_,
                               false);
    co_await complete.Wait();
    if (complete.Code() == CommonResCode::IAP_VERIFY_FAILURE) plugin_->FinishTransaction(paid.transactionID);
    if (complete.Code() != 0) co_return PurchaseHttpRequestAndroidError(complete);

    // Before the store forgets the payment: the player may be gone at any moment.
    using Ivra::Http::Shop::ShopBuyRequest;
    const AwaitedCall book(ShopBuyRequest::Create(Engine::ParseNumber<int32_t>(paid.payload).value_or(0)),
                           httpRequestFunc_);
    co_await book.Wait();
    if (book.Code() != 0) co_return PurchaseHttpRequestAndroidError(book);
    Finish(std::make_shared<Ivra::Http::Shop::ShopBuyResponse>(book.Answer<ShopBuyRequest>()),
           complete.Answer<Iap::CompleteIapPurchaseGoogleRequest>().gacha_result);
}

void Manager::PurchaseHttpRequestAndroidError(const AwaitedCall& call) {
    transaction_ = {};
    state_ = State::MAIN;
    SetAndroidErrorTransactionInfo(call.Code(), call.Message());
}

void Manager::Finish(const Goods& goods, const GachaResults& gachaResults) {
    const TransactionInfo paid = std::exchange(transaction_, {});
    plugin_->FinishTransaction(paid.transactionID);
    if (productId_ == paid.productID) productId_.clear();
    state_ = State::MAIN;
    if (PurchaseSuccessDelegate) PurchaseSuccessDelegate(paid, goods, gachaResults);
}

}  // namespace ZLKIT::InAppPurchase

REGISTER_COMPONENT(ZLKIT::InAppPurchase::Manager)
