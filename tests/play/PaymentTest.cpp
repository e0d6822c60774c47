#include <random>

#include "scenes/shop/purchase/Manager.h"
#include "server/calls/shop/Purchases.h"
#include "server/calls/shop/TestStore.h"
#include "server/rules/Clock.h"
#include "tests/play/Road.h"

// Whatever breaks, and wherever: in the end the player has exactly what he has paid for.
class PaymentTest : public Road {
protected:
    PaymentTest() : Road(Tutorial::IsOver) {
        // Early in the morning: a new day would bring goods of its own.
        Clock::Pass(Clock::BeginOf(Clock::Today() + 1) - Clock::Now() + Clock::kMinute);
    }

    static constexpr int32_t kCurrency = 100001, kRiceBall = 301001;
    using Manager = ZLKIT::InAppPurchase::Manager;

    static constexpr const char* kSteps[] = {"iap/StartIapPurchaseGoogle.do",
                                             "store/Buy.do",
                                             "store/Purchases.do",
                                             "iap/VerifyIapPurchaseGoogle.do",
                                             "iap/AcknowledgeIapPurchaseGoogle.do",
                                             "iap/CompleteIapPurchaseGoogle.do",
                                             "ShopBuy.do",
                                             "store/Consume.do"};
    // The call is refused; or carried out, and its answer lost.
    static constexpr const char* kWays[] = {"101", "empty", "cut", "http500"};
    struct Goods {
        int32_t catalog;
        const char* product;
        int32_t currency, riceBalls;
    };
    static constexpr Goods kGoods[] = {{1001, "orikotoba.paper.1", 10, 0},     {1002, "orikotoba.paper.5", 50, 0},
                                       {1003, "orikotoba.paper.12", 120, 0},   {1004, "orikotoba.paper.30", 300, 0},
                                       {1005, "orikotoba.paper.60", 600, 0},   {1006, "orikotoba.paper.100", 1000, 0},
                                       {2002, "orikotoba.pack.riceball", 0, 1}};

    size_t Any(size_t count) { return chance_() % count; }

    // The player hears of nothing, and goes on whatever happens.
    void LogIn() {
        StartClient();
        // Past the goods that have come meanwhile.
        do {
            TapUntil("Home", {"btnStart", "closeButton"});
            Until([] { return SceneName() != "Home"; }, 3);
        } while (SceneName() != "Home");
        BeginAnew();
    }
    void BeginAnew() {
        Manager::PurchaseSuccessDelegate = [this](const auto& paid, const auto&, const auto&) {
            isOver_ |= paid.productID == bought_;
        };
        Manager::PurchaseErrorDelegate = [this](int32_t, const auto&) { isOver_ = true; };
        Manager::PurchaseAbortedCallback = [this] { isOver_ = true; };
        Manager::StartInitialize({0, 2, 2, "jp.orikotoba.client"}, &ZLKIT::InAppPurchase::AwaitedCall::Send);
        ASSERT_TRUE(Until([] { return Manager::IsPrepared(); }, 60));
    }
    // The player dies in the middle of it, or waits for its end.
    void Buy(const Goods& goods, bool isKilled) {
        ASSERT_TRUE(Until([] { return !Manager::IsWaitingForPurchase(); }, 60));
        isOver_ = false;
        bought_ = goods.product;
        if (!Manager::SelectProduct(goods.product, std::to_string(goods.catalog))) return;
        const size_t frames = isKilled ? Any(120) : 100'000;
        for (size_t frame = 0; frame < frames && !isOver_; ++frame) Answer(frame);
        EXPECT_TRUE(isOver_ || isKilled) << "he waits for ever";
        if (isOver_) return;
        // As after a new start: nothing of what was under way is known any more.
        ZLKIT::Http::Manager::Clear();
        BeginAnew();
        ComeHome();
    }
    // Closes the notices, which may also come over the store's sheet, and the sheet.
    void ComeHome() { TapUntil("Home", {"btn_m_brown", "closeButton"}); }
    // Chooses how to pay, and closes the notice that a payment waits for its approval. Between two taps, what was
    // tapped has time to go.
    void Answer(size_t frame) {
        constexpr size_t kPause = 30;
        if (frame % kPause == kPause - 1) {
            if (SceneName() == "Shop.StoreSheet") Engine::EventSystem::Tap(kAnswers[Any(std::size(kAnswers))]);
            if (SceneName() == "Common.Dialog") Engine::EventSystem::Tap("btn_m_brown");
        }
        PlayScript::StepFrame();
    }

    bool IsAllConsumed() const {
        return WithRecords([](Records& records) {
            const auto customer = records.Get<Customer>(Ivra::Util::Context::data().user->user_id);
            return std::ranges::all_of(customer.purchases, &SoldProduct::is_consumed);
        });
    }

    std::mt19937 chance_{20261223};

private:
    std::string bought_;
    bool isOver_ = false;
    static constexpr const char* kAnswers[] = {"btnPay", "btnPay", "btnPay", "btnRefuse", "btnWait", "btnBreakOff"};
};

TEST_F(PaymentTest, MoneyPaidEqualsGoodsBooked) {
    ArriveAtHome();
    ZLKIT::HttpRequest::InAppPurchase::UserAgeChangeExecRequest::Create(1990, 1, 1);
    BeginAnew();
    const int32_t currency = Owned(kCurrency), riceBalls = Owned(kRiceBall);

    for (int round = 1; round <= 400; ++round) {
        const char* const step = kSteps[Any(std::size(kSteps))];
        if (Any(3) > 0) Server().Fail(step, kWays[Any(std::size(kWays))]);
        Buy(kGoods[Any(std::size(kGoods))], Any(3) == 0);
        Server().Fail(step, "");
        if (Any(3) == 0) Manager::Restart();
        ComeHome();
        if (Any(4) == 0) Clock::Pass(Clock::kMinute);
        if (round % 60 == 0) {
            Engine::Runtime::Instance().Shutdown();
            CutServerOff();
            BringServerBack();
            LogIn();
        }
    }

    // What was still under way, or waited for its approval, comes to its end.
    Clock::Pass(Clock::kMinute);
    Manager::Restart();
    EXPECT_TRUE(Until([this] { return IsAllConsumed(); }, 60));
    Engine::Runtime::Instance().Shutdown();
    CutServerOff();
    const auto [player, customer, book] = WithRecords([](Records& records) {
        const int64_t id = records.Numbers<Player>().front();
        return std::tuple(records.Get<Player>(id), records.Get<Customer>(id), records.Get<PurchaseBook>(id));
    });
    int32_t paidCurrency = 0, paidRiceBalls = 0;
    for (const SoldProduct& sold : customer.purchases) {
        EXPECT_TRUE(sold.is_consumed) << sold.token;
        const auto& goods =
            *std::ranges::find_if(kGoods, [&](const Goods& one) { return one.product == sold.product_id; });
        paidCurrency += goods.currency;
        paidRiceBalls += goods.riceBalls;
    }
    EXPECT_GT(customer.purchases.size(), 50u);
    EXPECT_EQ(book.purchases.size(), customer.purchases.size());
    const auto owned = [&](int32_t item) {
        return std::ranges::find(player.items, item, &Ivra::Http::User::Item::item_id)->num;
    };
    EXPECT_EQ(owned(kCurrency), currency + paidCurrency);
    EXPECT_EQ(owned(kRiceBall), riceBalls + paidRiceBalls);
}
