#include "scenes/common/connect/ConnectBase.h"

#include "api/account/Account.h"
#include "assets/bundles/Manager.h"
#include "tests/framework_net/LoopbackServer.h"
#include "tests/scenes/SceneTest.h"

namespace IVKT::Scene {
namespace {

using testing::ElementsAre;
using ZLKIT::Http::Manager;

// A root server that says what the test wants.
class ConnectBaseTest : public SceneTest {
protected:
    ConnectBaseTest() {
        Manager::SetServerRoot("root", server.Address());
        Manager::SetUserAgent("sim", "paper client");
        ZLKIT::Http::Transfer::SetTrustedFile(server.CertificateFile());
    }
    // What the callback gets: the version of the terms of use, or "nothing".
    void Ask() {
        ConnectBase().RequestUrl([this](const ConnectBase::UrlAnswer& answer) {
            answers.push_back(answer ? answer->user_policy_version : "nothing");
        });
    }
    std::string Redirect() const {
        return LoopbackServer::Ok(R"({"status":3,"redirect_url":")" + server.Address() +
                                  R"(/","user_policy_version":"1"})");
    }

    std::string answer;
    LoopbackServer server{[this](const auto&) { return answer; }};
    std::vector<std::string> answers;
};

TEST_F(ConnectBaseTest, LearnsWhereTheServersAre) {
    answer = LoopbackServer::Ok(R"({"status":3,"redirect_url":"","base_data_url":"https://sim.example",
        "chat_url":"https://chat.example","asset_bundle_url":"https://ab.example","asset_bundle_version":"7",
        "user_policy_version":"2"})");
    Ask();
    ASSERT_TRUE(StepUntil([&] { return !answers.empty(); }));
    EXPECT_THAT(answers, ElementsAre("2"));
    EXPECT_EQ(Manager::ServerRoot().at("sim"), "https://sim.example");
    EXPECT_EQ(Manager::ServerRoot().at("chat"), "https://chat.example");
    EXPECT_EQ(ZLKIT::Ab::Manager::DataVersion(), "7");
    EXPECT_EQ(ConnectBase::CreateSecureId("1", "345"), "997DDFB43E587B1580A0CABA67F9DE24");
}

TEST_F(ConnectBaseTest, FollowsFiveRedirectsAndNoMore) {
    answer = Redirect();
    Ask();
    ASSERT_TRUE(StepUntil([] { return Current() == "Common.DialogError"; }));
    EXPECT_EQ(server.AllAsked().size(), 6u);
    Wait(0.5f);
    TapButton("error_forced_title_btn");
    EXPECT_THAT(answers, ElementsAre("nothing"));
    EXPECT_EQ(Current(), "Boot");
}

TEST_F(ConnectBaseTest, AnOldClientIsLedToTheStore) {
    answer = LoopbackServer::Ok(R"({"status":2})");
    Ask();
    ASSERT_TRUE(StepUntil([] { return Current() == "Common.Dialog"; }));
    Wait(0.5f);
    Show("update");
    TapButton("error_rom_version_button_android");
    EXPECT_EQ(opened.size(), 1u);
    EXPECT_TRUE(answers.empty());
    EXPECT_EQ(Current(), "Boot");
}

}  // namespace
}  // namespace IVKT::Scene
