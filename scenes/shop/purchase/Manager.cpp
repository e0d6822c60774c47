#include "scenes/shop/purchase/Manager.h"

#include <algorithm>

#include "api/iap/Iap.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/ProductInfo.h"
#include "data/util/BuildTime.h"
#include "engine/base/Digest.h"
#include "engine/base/Parse.h"
#include "engine/frame/Time.h"
#include "engine/object/SceneObject.h"
#include "engine/reflect/Json.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/shop/purchase/QuietCall.h"
#include "scenes/shop/store_sheet/Scene.h"

namespace ZLKIT::InAppPurchase {

namespace StoreApi = Ivra::Http::Store;
namespace Iap = Ivra::Http::Iap;
using IVKT::Scene::UI::Indicator;
using Ivra::Util::Context;
using Kind = Outcome::Kind;

namespace {

enum PurchaseState : int32_t { Purchased = 1, Pending = 2 };

// What the game server checks: the store's own words, byte by byte, and the signature under them.
struct VerifyData {
    std::string data, signature;
    RECORD(VerifyData, data, signature)
};

std::string ReceiptOf(const StoreApi::StorePurchase& purchase) {
    return Engine::ToBase64(Engine::ToJson(VerifyData{purchase.original_json, purchase.signature}));
}

}  // namespace

void Manager::StartInitialize(Products products) {
    if (!Instance()) Engine::SceneObject::Create("purchases")->AddComponent<Manager>();
    Manager& manager = *Instance();
    manager.StopAllRoutines();
    manager.products_ = std::move(products);
    manager.isPrepared_ = manager.isBuying_ = manager.isTakingUp_ = manager.hasOpenPayment_ = false;
    manager.StartRoutine(manager.Work());
}

void Manager::Hurry() {
    if (Instance()) Instance()->isHurried_ = true;
}

Engine::Routine Manager::Work() {
    constexpr float kFirstPause = 5, kLongestPause = 300;
    float pause = kFirstPause;
    while (true) {
        isHurried_ = false;
        if (!isPrepared_) co_await FetchPrices();
        while (isBuying_) co_await Engine::NextFrame{};
        isTakingUp_ = true;
        co_await TakeUp();
        isTakingUp_ = false;
        const bool isDone = isPrepared_ && !hasOpenPayment_;
        for (float waited = 0; !isHurried_ && (isDone || waited < pause);) {
            co_await Engine::NextFrame{};
            waited += Engine::Time::UnscaledDelta();
        }
        pause = isHurried_ ? kFirstPause : std::min(pause * 2, kLongestPause);
    }
}

Engine::Routine Manager::FetchPrices() {
    std::string ids;
    for (const auto& product : products_) {
        if (!product || product->product_id.empty()) continue;
        if (!ids.empty()) ids += ',';
        ids += product->product_id;
    }
    const QuietCall asked(StoreApi::ProductsRequest::Create(ids));
    co_await asked.Wait();
    if (asked.Code() != 0) co_return;
    const auto& prices = asked.Answer<StoreApi::ProductsRequest>().detail;
    // In the server's order; what the store doesn't know isn't sold.
    Ivra::Util::Records<ProductInfo> sold;
    for (const auto& product : products_) {
        const auto price = std::ranges::find_if(
            prices, [&](const auto& known) { return product && known && known->product_id == product->product_id; });
        if (price == prices.end()) continue;
        const auto info = std::make_shared<ProductInfo>();
        info->product_type_id = product->product_type_id;
        info->product_id = product->product_id;
        info->name = product->item_name;
        info->store_view_price = (*price)->price;
        info->add_cp_buy = product->add_cp_buy;
        info->add_cp_free = product->add_cp_free;
        info->amount = (*price)->amount;
        info->currency_code = (*price)->currency_code;
        info->google_promo_flg = product->google_promo_flg;
        sold.push_back(info);
    }
    Context::data().UpdateCPProduct(sold);
    isPrepared_ = true;
}

// Payments that nobody waits for.
Engine::Routine Manager::TakeUp() {
    const QuietCall asked(StoreApi::PurchasesRequest::Create());
    co_await asked.Wait();
    hasOpenPayment_ = asked.Code() != 0;
    if (hasOpenPayment_) co_return;
    const auto purchases = asked.Answer<StoreApi::PurchasesRequest>().purchases;
    for (const auto& purchase : purchases) {
        const auto outcome = std::make_shared<Outcome>();
        if (purchase->purchase_state == Purchased) co_await Redeem(purchase, outcome);
        if (outcome->kind != Kind::Delivered) hasOpenPayment_ = true;
        if (outcome->goods && onTakenUp)
            onTakenUp(Engine::ParseNumber<int32_t>(purchase->payload).value_or(0), *outcome);
    }
}

// Delivered without goods: they had been booked before.
Engine::Routine Manager::Redeem(std::shared_ptr<StorePurchase> purchase, std::shared_ptr<Outcome> outcome) {
    const std::string& token = purchase->purchase_token;
    const auto fails = [&outcome](const QuietCall& call) {
        outcome->kind = Kind::Failed;
        outcome->code = call.Code();
        return call.Code() != 0;
    };
    const QuietCall verify(Iap::VerifyIapPurchaseGoogleRequest::Create(
        purchase->product_id, BundleVersion::GetBundleIdentifier(), token, ReceiptOf(*purchase), 0));
    co_await verify.Wait();
    const bool isBooked = verify.Code() == CommonResCode::IAP_PURCHASE_ALREADY_FINISHED;
    if (!isBooked) {
        if (fails(verify)) co_return;
        const QuietCall acknowledge(Iap::AcknowledgeIapPurchaseGoogleRequest::Create(token, 0));
        co_await acknowledge.Wait();
        if (fails(acknowledge)) co_return;
        const QuietCall complete(Iap::CompleteIapPurchaseGoogleRequest::Create(token));
        co_await complete.Wait();
        if (fails(complete)) co_return;
        const QuietCall book(
            Ivra::Http::Shop::ShopBuyRequest::Create(Engine::ParseNumber<int32_t>(purchase->payload).value_or(0)));
        co_await book.Wait();
        if (fails(book)) co_return;
        outcome->draws = complete.Answer<Iap::CompleteIapPurchaseGoogleRequest>().gacha_result;
        outcome->goods =
            std::make_shared<Ivra::Http::Shop::ShopBuyResponse>(book.Answer<Ivra::Http::Shop::ShopBuyRequest>());
    }
    outcome->kind = Kind::Delivered;
    outcome->code = 0;
    // Should this fail, the server says next time that the goods are booked.
    const QuietCall consume(StoreApi::ConsumeRequest::Create(token));
    co_await consume.Wait();
}

bool Manager::SelectProduct(int32_t catalogId, const std::string& productId, Done done) {
    Manager* const manager = Instance();
    if (!manager || !manager->isPrepared_ || manager->isBuying_) return false;
    manager->isBuying_ = true;
    manager->StartRoutine(manager->Buy(catalogId, productId, std::move(done)));
    return true;
}

Engine::Routine Manager::Buy(int32_t catalogId, std::string productId, Done done) {
    const auto outcome = std::make_shared<Outcome>();
    co_await Pay(catalogId, productId, outcome);
    isBuying_ = false;
    const bool isOver = outcome->kind == Kind::Delivered || outcome->kind == Kind::Aborted;
    if (!isOver) Hurry();
    if (done) done(*outcome);
}

Engine::Routine Manager::Pay(int32_t catalogId, std::string productId, std::shared_ptr<Outcome> outcome) {
    {
        const Indicator::Shown busy;
        while (isTakingUp_) co_await Engine::NextFrame{};
        const QuietCall start(Iap::StartIapPurchaseGoogleRequest::Create(productId));
        co_await start.Wait();
        outcome->code = start.Code();
        outcome->message = start.Message();
        if (start.Code() != 0) co_return;
    }
    using namespace Ivra::Scenes::Shop;
    const auto answer = std::make_shared<StoreSheet::Answer>();
    Scene::Manager::AddScene("Shop.StoreSheet", std::make_shared<StoreSheet::Argument>(productId, answer));
    while (!answer->isOver) co_await Engine::NextFrame{};
    if (!answer->payment) {
        outcome->kind = Kind::Aborted;
        co_return;
    }
    const Indicator::Shown busy;
    const QuietCall pay(
        StoreApi::BuyRequest::Create(productId, std::to_string(catalogId), static_cast<int32_t>(*answer->payment)));
    co_await pay.Wait();
    outcome->code = pay.Code() != 0 ? pay.Code() : pay.Answer<StoreApi::BuyRequest>().response_code;
    if (outcome->code != 0) co_return;
    const QuietCall asked(StoreApi::PurchasesRequest::Create());
    co_await asked.Wait();
    outcome->code = asked.Code();
    if (asked.Code() != 0) co_return;
    const auto purchases = asked.Answer<StoreApi::PurchasesRequest>().purchases;
    const auto mine = std::ranges::find(purchases, productId, [](const auto& one) { return one->product_id; });
    if (mine == purchases.end()) {
        outcome->code = CommonResCode::IAP_VERIFY_FAILURE;
    } else if ((*mine)->purchase_state == Purchased) {
        const std::shared_ptr<StorePurchase> purchase = *mine;
        co_await Redeem(purchase, outcome);
    } else {
        outcome->kind = Kind::Pending;
    }
}

}  // namespace ZLKIT::InAppPurchase
