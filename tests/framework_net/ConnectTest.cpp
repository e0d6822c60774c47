/*
 * Sends requests through `Connect` to a server on the same machine and follows each outcome to the
 * caller, a dialog or the title scene. The fixture replaces the dialogs and game services with
 * functions that fill `failures`, `notices` and `notes`, so a test plays the user by calling the
 * `closed` function of an entry. Requests advance only while the runtime steps, which is why tests
 * step or wait with `StepUntil` before they look. Much of the state is static, and the destructor
 * puts it back for the next test.
 */
#include <gmock/gmock.h>

#include "LoopbackServer.h"
#include "StepUntil.h"
#include "engine/frame/Runtime.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/Browser.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/connect/ConnectServices.h"
#include "framework/net/http/Call.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/Network.h"
#include "framework/net/http/ResCode.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/WidgetServices.h"

namespace {

using IVKT::Common::Browser;
using IVKT::Common::Connect;
using IVKT::Common::ConnectServices;
using testing::ElementsAre;
using testing::IsEmpty;
using namespace ZLKIT::Http;

struct AskResponse : Response {
    int32_t stage{};
    RECORD(AskResponse, stage)
};

struct AskRequest : Call<AskRequest, AskResponse> {
    static constexpr CallSettings call{.path = "Ask.do", .key = RequestKey::None, .timeout = 0.5f};
    int32_t number{};
    FORM_FIELDS(number)
};

// A screen that asks, with dialogs that the test answers.
class ConnectTest : public testing::Test {
protected:
    ConnectTest() {
        auto* object = Engine::SceneObject::Create("services");
        object->AddComponent<ZLKIT::Common::Time::Manager>();
        object->AddComponent<Manager>();
        object->AddComponent<ZLKIT::Scene::Manager>();
        ZLKIT::Scene::Manager::Initialize("", nullptr);
        // Making this scene is what counts as a return to the title; the note "boot" stands for it
        // in the tests.
        ZLKIT::Scene::SceneClass::Add({"Boot", [this] {
                                           notes.emplace_back("boot");
                                           return std::make_shared<ZLKIT::Scene::Base>();
                                       }});
        ZLKIT::Text::Manager::Initialize("");
        ZLKIT::Text::Manager::SetJson(R"({"error_code":"code {0}"})");
        Manager::SetServerRoot("sim", server.Address());
        Manager::SetServerRoot("root", server.Address() + "/socialsv/");
        Manager::SetUserAgent("sim", "paper client");
        Transfer::SetTrustedFile(server.CertificateFile());

        ConnectServices& services = ConnectServices::current;
        services.openFailure = [this](const auto& failure) { failures.push_back(failure); };
        // The list itself plays the open dialog: as long as it has an entry, a failure counts as
        // shown. `isOtherOpen` stands for a dialog that does not come from here.
        services.isFailureOpen = [this] { return isOtherOpen || !failures.empty(); };
        services.openNotice = [this](const auto& notice) { notices.push_back(notice); };
        services.openPage = [this](const std::string& address, const auto&) { notes.push_back(address); };
        services.closeMenus = [this] { notes.emplace_back("menus"); };
        services.forgetBattle = [this] { notes.emplace_back("battle"); };
        services.deletePlayer = [this] { notes.emplace_back("player"); };
        services.disconnectMultiplay = services.leaveMultiplayRoom = [this] { notes.emplace_back("room"); };
        services.isTutorialComplete = [] { return false; };
        IVKT::Scene::UI::WidgetServices::showLoading = [this](bool isShown) { isLoading = isShown; };
    }
    // The services and the probe are static and hold references into the fixture or a test, so
    // they are replaced here. The step after `Destroy` lets the old client go first.
    ~ConnectTest() override {
        Engine::SceneObject::Destroy(Manager::Instance()->gameObject);
        Step();
        Request::waitTime = 0;
        Network::SetProbe({});
        ConnectServices::current = {};
        IVKT::Scene::UI::WidgetServices::showLoading = [](bool) {};
        ZLKIT::Text::Manager::Terminate();
    }

    // With 0 seconds a frame passes but game time stands still, so frames can be counted without
    // timers running on.
    static void Step(float seconds = 0) { Engine::Runtime::Instance().Step(seconds); }

    // `answers` receives the stage from a record, or the code if there is none, so one list shows
    // both outcomes.
    void Ask(int32_t number = 0, bool isOwnDialog = false) {
        Connect::Request(
            AskRequest::Create(number),
            [this](const std::shared_ptr<AskResponse>& answer, int32_t code, const std::string&) {
                answers.push_back(answer ? answer->stage : code);
            },
            false, isOwnDialog);
    }
    // The function is copied and the list emptied before the call. `closed` lives inside the
    // entry, and the call may bring up the next failure, which a later `clear` would wipe out.
    void Close() {
        const auto closed = failures.front().closed;
        failures.clear();
        if (closed) closed();
    }
    // A refusal is a successful HTTP answer; only the code in its body tells it apart.
    static std::string Refusal(int32_t code) {
        return LoopbackServer::Ok(R"({"msg":"no","res_code":)" + std::to_string(code) + "}");
    }

    // Must stand before `server`, whose handler reads it on each request: it is then made earlier
    // and destroyed later. Tests change it between requests.
    std::string answer = LoopbackServer::Ok(R"({"stage":7})");
    LoopbackServer server{[this](const auto&) { return answer; }};
    std::vector<ConnectServices::Failure> failures;
    std::vector<ConnectServices::Notice> notices;
    std::vector<std::string> notes;
    std::vector<int32_t> answers;
    bool isLoading = false, isOtherOpen = false;
};

TEST_F(ConnectTest, AnswersWithTheRecord) {
    Ask();
    // The loading sign is on as soon as the request is made, before any frame.
    EXPECT_TRUE(isLoading);
    ASSERT_TRUE(StepUntil([&] { return !answers.empty(); }));
    EXPECT_THAT(answers, ElementsAre(7));
    EXPECT_FALSE(isLoading);
    EXPECT_EQ(Connect::LastErrorStatus(), Connect::ErrorStatus::None);
}

TEST_F(ConnectTest, SendsEverythingAgainThatWaits) {
    // The probe reports that there is no network, so each request ends in a lost connection.
    Network::SetProbe([] { return false; });
    Manager::SetServerRoot("sim", "https://game.example");
    // While another dialog is open, the failures wait without one of their own and the loading
    // sign is off.
    isOtherOpen = true;
    Ask(1);
    Ask(2);
    Connect::RequestBackGround(AskRequest::Create(3),
                               [this](const auto&, int32_t, const auto&) { answers.push_back(3); });
    for (int i = 0; i < 5; ++i) Step();
    EXPECT_THAT(failures, IsEmpty());
    EXPECT_FALSE(isLoading);
    isOtherOpen = false;
    for (int i = 0; i < 5; ++i) Step();
    // Three requests have failed, and they share one dialog.
    ASSERT_EQ(failures.size(), 1u);
    EXPECT_EQ(failures[0].button, ConnectServices::Failure::Button::Retry);

    // A success in the meantime changes nothing for the others.
    Connect::DelegateOnSuccess(std::make_shared<Response>(), {});
    Request::waitTime = 0;
    int sent = 0;
    // Counts the attempts and still answers that there is no network.
    Network::SetProbe([&] { return ++sent, false; });
    Close();
    EXPECT_EQ(Request::waitTime, 3);
    EXPECT_TRUE(isLoading);
    Step();
    // One retry sends all that waited, the background request included, within a single frame.
    EXPECT_EQ(sent, 3);

    // The third failure of each ends in the title.
    for (int i = 0; i < 5; ++i) Step();
    // Answers the dialog of the second failure; the one after it offers the restart instead of
    // another retry.
    Close();
    for (int i = 0; i < 5; ++i) Step();
    ASSERT_FALSE(failures.empty());
    EXPECT_EQ(failures[0].button, ConnectServices::Failure::Button::ReStart);
    Close();
    EXPECT_TRUE(StepUntil([&] { return !notes.empty() && notes.back() == "boot"; }));
    EXPECT_FALSE(isLoading);
}

TEST_F(ConnectTest, NothingWaitsLongerThanTheClient) {
    Network::SetProbe([] { return false; });
    Ask();
    ASSERT_TRUE(StepUntil([&] { return !failures.empty(); }));
    // The client goes while its failure dialog is still open. The step completes the destruction
    // before the next client is made.
    Engine::SceneObject::Destroy(Manager::Instance()->gameObject);
    Step();
    Engine::SceneObject::Create("next client")->AddComponent<Manager>();
    // The dialog outlives the client that its request belonged to. Closing it must not leave a
    // loading sign for something that nobody will answer.
    Close();
    EXPECT_FALSE(isLoading);
}

TEST_F(ConnectTest, ACutOffAnswerIsALostConnection) {
    // The HTTP answer is complete, but its JSON ends in the middle. It is handled like a broken
    // connection, with code -5 and a retry, and the caller hears nothing until the second attempt
    // succeeds.
    answer = LoopbackServer::Ok(R"({"stage":)");
    Ask();
    ASSERT_TRUE(StepUntil([&] { return !failures.empty(); }));
    EXPECT_EQ(failures[0].code, -5);
    answer = LoopbackServer::Ok(R"({"stage":7})");
    Request::waitTime = 0.01f;
    Close();
    ASSERT_TRUE(StepUntil([&] { return !answers.empty(); }));
    EXPECT_THAT(answers, ElementsAre(7));
    EXPECT_FALSE(isLoading);
}

TEST_F(ConnectTest, LeadsEveryRefusalToItsDialog) {
    using Button = ConnectServices::Failure::Button;
    // One row of the table: a code, whether the caller shows its own dialog, and what must follow.
    // For example, 1001 opens a dialog with Close and then tells the caller; with an own dialog,
    // the caller alone is told. Code -6 opens the restart dialog even then, and closing it leaves
    // the room, closes the menus and starts the title.
    struct Case {
        int32_t code;
        bool isOwnDialog;
        std::optional<Button> failure;  // none: a notice, or the caller tells
        std::vector<std::string> notes;
        std::vector<int32_t> answers;
    };
    for (const Case& c : {
             Case{1001, false, Button::Close, {}, {1001}},
             {1001, true, {}, {}, {1001}},
             {-1, false, Button::ReStart, {"menus", "boot"}, {-1}},
             {-6, true, Button::ReStart, {"room", "menus", "boot"}, {-6}},
             {-13000, false, Button::ReStart, {"battle", "menus", "boot"}, {-13000}},
             {1, false, {}, {"menus", "boot"}, {}},
             {-7, false, {}, {"menus", "boot"}, {}},
             {-8, false, {}, {"menus", "boot"}, {}},
             {19007, false, {}, {"room"}, {}},
             {9002, false, {}, {"player"}, {}},
         }) {
        answers.clear();
        notes.clear();
        notices.clear();
        answer = Refusal(c.code);
        // The error status is static and outlasts a case, so each one begins from a success.
        Connect::DelegateOnSuccess(std::make_shared<Response>(), {});
        Ask(0, c.isOwnDialog);
        // Depending on the code, a dialog, a notice or the caller comes first; any of them ends
        // the wait.
        ASSERT_TRUE(StepUntil([&] { return !failures.empty() || !notices.empty() || !answers.empty(); })) << c.code;
        EXPECT_FALSE(isLoading) << c.code;
        // Stops here on a mismatch, since the next lines read the first entry.
        ASSERT_EQ(!failures.empty(), c.failure.has_value()) << c.code;
        if (c.failure) {
            EXPECT_EQ(failures[0].button, *c.failure) << c.code;
            EXPECT_EQ(failures[0].code, c.code);
            Close();
        } else if (!notices.empty()) {
            notices[0].closed();
        }
        // The scene does not change at the moment of closing, so a few frames pass before the
        // notes are compared.
        for (int i = 0; i < 5; ++i) Step();
        EXPECT_EQ(notes, c.notes) << c.code;
        EXPECT_EQ(answers, c.answers) << c.code;
    }
}

// A change of scene takes the dialog away unread. The session has ended all the same, for every screen that has asked.
TEST_F(ConnectTest, InsistsOnStartingAnew) {
    answer = Refusal(CommonResCode::DOUBLE_LOGIN);
    Ask(1);
    Ask(2);
    ASSERT_TRUE(StepUntil([&] { return !failures.empty(); }));
    // Both requests are refused, but over two seconds they bring up one dialog between them.
    for (int i = 0; i < 20; ++i) Step(0.1f);
    EXPECT_EQ(failures.size(), 1u);
    // Takes the dialog away without calling `closed`, as a change of scene would. It has to come
    // back by itself.
    failures.clear();
    for (int i = 0; i < 20; ++i) Step(0.1f);
    ASSERT_EQ(failures.size(), 1u);
    Close();
    // Eight more seconds show that it is settled: both callers have been told, no dialog returns,
    // and the title was started once for the two of them.
    for (int i = 0; i < 80; ++i) Step(0.1f);
    EXPECT_EQ(answers.size(), 2u);
    EXPECT_THAT(failures, IsEmpty());
    EXPECT_EQ(std::ranges::count(notes, "boot"), 1);
}

TEST_F(ConnectTest, RepeatedMaintenanceOpensItsPage) {
    // Begins from a success, so that the first call below counts as the first maintenance.
    Connect::DelegateOnSuccess(std::make_shared<Response>(), {});
    Connect::ErrorMaintenance(1);
    EXPECT_EQ(notices.size(), 1u);
    Connect::ErrorMaintenance(1);
    EXPECT_EQ(notices.size(), 1u);
    // The second call opens the page in place of a notice. Its address has the scheme, host and
    // port of the server root, without the "/socialsv/" path.
    EXPECT_THAT(notes, ElementsAre(server.Address() + "/webview/game/maintenance/"));
}

TEST(Browser, OpensOnlyWebPages) {
    std::vector<std::string> opened;
    Browser::SetOpener([&](const std::string& address) { return opened.push_back(address), true; });
    // Another scheme, a missing host, a leading dash, a space and an empty text are all refused
    // before the opener is called.
    for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "https://", "-x", "https://a b", ""}) {
        EXPECT_FALSE(Browser::Open(address)) << address;
    }
    EXPECT_TRUE(Browser::Open("https://example.jp/rules?x=1"));
    EXPECT_THAT(opened, ElementsAre("https://example.jp/rules?x=1"));
    EXPECT_EQ(Browser::SiteOf("http://127.0.0.1:8080/socialsv/"), "http://127.0.0.1:8080");
    // The opener refers to the local `opened`, so it must be gone before the test returns.
    Browser::SetOpener({});
}

}  // namespace
