#include "api/iap/ProductCalls.h"
#include "server/rules/Clock.h"
#include "tests/play/Road.h"

// What players pay for.
class ShopTest : public Road {
protected:
    ShopTest() : Road(Tutorial::IsOver) {}

    static constexpr int32_t kCurrency = 100001, kRiceBall = 301001, kTicket = 204002;

    // He has told his age earlier.
    void OpenCurrencyShop() {
        ArriveAtHome();
        Ivra::Util::Context::SetIsRedistAge(true);
        ZLKIT::HttpRequest::InAppPurchase::UserAgeChangeExecRequest::Create(1990, 5, 1);
        Play(R"(tap btnAddCP
                scene Shop.CPShop
                wait 1)");
    }
};

TEST_F(ShopTest, APlayerBuysCurrencyAndAPack) {
    ArriveAtHome();
    // He tells his age before his first purchase.
    Play(R"(tap toggleShop
            scene Shop
            wait 1
            picture shop.png
            tap btnCPShop
            scene Shop.CPShop
            wait 1
            picture shop_currency.png
            tap shop_cell_cp_small
            wait 1
            picture shop_age.png
            tap btn_m_blue
            scene Common.RedistAge
            type input_year 1990
            type input_month 5
            tap btnRedist
            wait 1
            tap btn_m_blue
            wait 1
            tap btn_m_brown
            scene Shop.CPShop
            tap shop_cell_cp_small
            scene Shop.StoreSheet
            wait 1
            picture shop_store.png
            tap btnPay
            scene Common.Dialog
            wait 1
            picture shop_done.png
            tap btn_m_brown
            scene Shop.CPShop.PurchaseThanks
            wait 1
            picture shop_thanks.png
            tap btn_m_brown
            scene Shop.CPShop
)");
    EXPECT_EQ(Owned(kCurrency), 101);
    const int32_t riceBalls = Owned(kRiceBall), tickets = Owned(kTicket);
    Play(R"(tap buttonClose
            scene Shop
            tap shop_cell_large
            scene Shop.ShopConfirm
            wait 1
            picture shop_confirm.png
            tap buttonBuy
            scene Shop.StoreSheet
            tap btnPay
            scene Common.Dialog
            wait 1
            picture shop_done_pack.png
            tap btn_m_brown
            scene Shop.ShopOfferInfo
            wait 1
            picture shop_offers.png
            tap btnCancel
            scene Shop
            wait 1
            picture shop_after.png
)");
    EXPECT_EQ(Owned(kRiceBall), riceBalls + 3);
    EXPECT_EQ(Owned(kTicket), tickets + 1);
    EXPECT_EQ(Differences(Shown(), Booked()), "");
}

// He is told each time, and can go on.
TEST_F(ShopTest, PaymentsThatGoWrongCostNothingOrArriveLater) {
    OpenCurrencyShop();
    Play(R"(tap shop_cell_cp_small
            scene Shop.StoreSheet
            back
            scene Shop.CPShop
            tap shop_cell_cp_small
            scene Shop.StoreSheet
            tap btnRefuse
            scene Common.Dialog
            wait 1
            picture shop_refused.png
            tap btn_m_brown
            scene Shop.CPShop
            tap shop_cell_cp_small
            scene Shop.StoreSheet
            tap btnWait
            scene Common.Dialog
            wait 1
            picture shop_waits.png
            tap btn_m_brown
            scene Shop.CPShop)");
    EXPECT_EQ(Owned(kCurrency), 100);
    Clock::Pass(Clock::kMinute);
    Play(R"(tap buttonClose
            scene Common.Dialog
            wait 1
            picture shop_late.png
            tap btn_m_brown
            scene Home)");
    EXPECT_EQ(Owned(kCurrency), 101);
}
