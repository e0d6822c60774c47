#include "scenes/shop/services/OfferWall.h"

#include "framework/net/http/Transfer.h"
#include "tests/framework_net/LoopbackServer.h"
#include "tests/scenes/SceneTest.h"

namespace ZLKIT::OxboPass::Oxbo {

// The service can't be reached three times, and the player turns to something else. It is there when he returns, and
// once more later.
TEST_F(SceneTest, TheOfferWallIsToldOfAPlayerOnce) {
    LoopbackServer server([](const auto&) { return LoopbackServer::Ok(R"({"res_code":0})"); });
    Http::Manager::SetServerRoot("sim", server.Address());
    Http::Manager::SetUserAgent("sim", "paper client");
    Http::Transfer::SetTrustedFile(server.CertificateFile());
    constexpr int32_t kSuccess = 900, kFailure = 901;
    int tries = 0;
    const auto agree = [](const Service::Answer& answer) { answer(kSuccess); };
    Service::current.connect = [&tries](const Service::Answer& answer) { answer(++tries > 3 ? kSuccess : kFailure); };
    Service::current.commit = Service::current.showBanner = agree;
    Service::current.setGUID = [agree](const std::string&, const Service::Answer& answer) { agree(answer); };
    Service::current.getOxboID = [] { return "wall-1"; };

    Manager::StartInitialize();
    Manager::StartInitializeReward("100001");
    Wait(60);
    EXPECT_EQ(tries, 3);
    Manager::Instance()->OpenBanner();
    EXPECT_FALSE(Manager::Instance()->IsBannerDisplayed());
    for (const int returns : {1, 2}) {
        Engine::Runtime::Instance().NotifyPause(true);
        Engine::Runtime::Instance().NotifyPause(false);
        EXPECT_TRUE(StepUntil([&] { return server.AllAsked().size() == 1 && !Http::Transfer::IsAnyAwaited(); }));
        Wait(1);
        EXPECT_EQ(tries, 3 + returns);
    }
    EXPECT_EQ(server.AllAsked().size(), 1u);
    EXPECT_THAT(server.AllAsked()[0].head, testing::StartsWith("GET /RegistOxboId.do?oxbo_id=wall-1&"));
    Manager::Instance()->OpenBanner();
    EXPECT_TRUE(Manager::Instance()->IsBannerDisplayed());
    Service::current = {};
}

}  // namespace ZLKIT::OxboPass::Oxbo
