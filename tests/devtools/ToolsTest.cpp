/*
 * Tests the developer tools from random taps to the upload of reports. ToolsTest gives each test a
 * settings folder of its own, and the tests with a network talk to a LoopbackServer that answers
 * by request line or header. ReportTest adds a Manager and collects in told what its requests
 * report back, so a test can compare the order of the answers with what the server was asked. Much
 * of the tools' state is static and has to be set before a tool starts and put back afterwards.
 */
#include "devtools/Tools.h"
#include "devtools/display/DebugDisplay.h"
#include "devtools/report/Mirkel.h"
#include "devtools/servers/ServiceListView.h"
#include "devtools/taps/MonkeyTest.h"
#include "engine/base/Settings.h"
#include "engine/frame/Screen.h"
#include "engine/ui/Button.h"
#include "framework/net/http/Transfer.h"
#include "tests/framework_net/LoopbackServer.h"
#include "tests/framework_net/StepUntil.h"
#include "tests/framework_ui/UiTest.h"

namespace {

using Ivra::Scenes::DebugServerSelect::ServiceListView;
using ZLKIT::GUI::MonkeyTest;
using ZLKIT::Mirkel::Manager;
using ZLKIT::Mirkel::Request;

class ToolsTest : public UiTest {
protected:
    // The process id keeps test programs that run at the same time out of each other's folders.
    ToolsTest() : folder(std::filesystem::temp_directory_path() / ("devtools-" + std::to_string(getpid()))) {
        Engine::Files::SetRoot(folder);
        Engine::Settings::Reload();
    }
    ~ToolsTest() override {
        // The root changes before the reload, so that the settings no longer come from the folder
        // that is removed next.
        Engine::Files::SetRoot({});
        Engine::Settings::Reload();
        std::filesystem::remove_all(folder);
    }

    const std::filesystem::path folder;
};

TEST_F(ToolsTest, RandomTapsPressWhateverIsThere) {
    auto* const monkey = Engine::SceneObject::Create("monkey")->AddComponent<MonkeyTest>();
    int presses = 0, taps = 0;
    // The button fills the whole screen, so a random tap hits it wherever it lands. The label lies
    // on top and has no button of its own, so a tap on it must reach its parent.
    auto* const button = Make<Engine::Button>(R"({ "anchor": "stretch", "components": { "Image": {}, "Button": {} },
        "children": [{ "name": "label", "size": [100, 100], "components": { "Text": { "text": "press" } } }] })");
    button->onClick.Add([&presses] { ++presses; });
    monkey->onClick.Add([&taps](int x, int y) {
        ++taps;
        EXPECT_TRUE(x >= 0 && x < Engine::Screen::Width() && y >= 0 && y < Engine::Screen::Height());
    });
    Wait(1);
    EXPECT_EQ(taps, 0);
    MonkeyTest::Play(Engine::Screen::Width() / 2, Engine::Screen::Height() / 2);  // on the label
    EXPECT_EQ(presses, 1);
    // With a pause of 0 there is a tap in every frame. The Play above counted as well, so five
    // Steps bring both counts to 1 + 5 = 6.
    MonkeyTest::Setup(true, 0);
    for (int i = 0; i < 5; ++i) Step();
    EXPECT_EQ(taps, 6);
    EXPECT_EQ(presses, 6);
    // The monkey goes on tapping, but there is nothing left to press.
    button->gameObject->SetActive(false);
    Step();
    EXPECT_EQ(taps, 7);
    EXPECT_EQ(presses, 6);
}

TEST_F(ToolsTest, TheDisplaysLinesAreRemembered) {
    using IVKT::DebugDisplay;
    auto* const bare = Engine::SceneObject::Create("display")->AddComponent<DebugDisplay>();
    EXPECT_EQ(DebugDisplay::Instance(), bare);
    bare->SetShowMemory(false);
    EXPECT_FALSE(Engine::Settings::Has(DebugDisplay::PLAYER_PREFS_KEY_SHOWMEMORY));
    bare->SetShowFps(true);
    EXPECT_EQ(Engine::Settings::GetInt(DebugDisplay::PLAYER_PREFS_KEY_SHOWFPS), 1);
    // A second display stands for the next run: it has to find the 1 that the first one stored.
    EXPECT_TRUE(Engine::SceneObject::Create("next run")->AddComponent<DebugDisplay>()->ShowFps());
}

TEST_F(ToolsTest, TheServersThatRunAreListedByPriority) {
    const LoopbackServer server([](const LoopbackServer::Asked& asked) {
        // The list is only given out for the header named in developer.json, so an empty view
        // would mean that the header was not sent.
        const bool isKnown = asked.head.find("X-Key: open") != std::string::npos;
        return LoopbackServer::Ok(
            isKnown ? R"({"data": [{"name": "late", "endpoint": "https://b", "priority": 7, "more": 1},
                                                         {"name": "early", "priority": 2}]})"
                    : "{}");
    });
    ZLKIT::Http::Transfer::SetTrustedFile(server.CertificateFile());
    // Written before Start, so that the address and the header are there when the tools come up.
    Engine::Files::WriteWhole(
        Engine::Files::DataFolder() / "developer.json",
        R"({"API_URL": ")" + server.Address() + R"(", "AUTH_HEADER_KEY": "X-Key", "AUTH_HEADER_VALUE": "open"})");
    DevTools::Tools::Start();
    std::vector<std::string> chosen;
    const auto* const view =
        ServiceListView::Create("", [&chosen](const std::string& address) { chosen.push_back(address); });
    // The items exist only after the answer has come, and nowLoading goes off then.
    ASSERT_TRUE(StepUntil([view] { return !view->nowLoading->IsActiveSelf(); }));
    for (const Engine::Transform* item : view->content->Children())
        item->gameObject->GetComponent<Engine::Button>()->onClick.Invoke();
    // early comes first because 2 is before 7, although the server names it last. It has no
    // endpoint, so its address is just the path, and the unknown key of late does no harm.
    EXPECT_THAT(chosen, testing::ElementsAre("/socialsv/", "https://b/socialsv/"));
}

// What the collection of reports was sent, and what the tool told its caller.
class ReportTest : public ToolsTest {
protected:
    ReportTest() {
        ZLKIT::Http::Transfer::SetTrustedFile(server.CertificateFile());
        Manager::MirkelEnable = true;
        // The server is a member and so is already running when this body asks for its address.
        Manager::uploadURL = server.Address() + "/upload";
        Engine::SceneObject::Create("report")->AddComponent<Manager>();
        Step();
    }
    // These are static, and the token fetched by one test would otherwise go out with the next
    // one's report.
    ~ReportTest() override {
        Manager::MirkelEnable = false;
        Manager::uploadURL = Manager::token = "";
    }
    // Each answer becomes one line in told, marked yes or no, in the order of arrival.
    std::shared_ptr<Request> Ask(const std::string& url = "") {
        return Request::Create(url, "it <fell>", "",
                               [this](bool isSuccess, const std::string& message, const std::string&) {
                                   told.push_back((isSuccess ? "yes: " : "no: ") + message);
                               });
    }

    LoopbackServer server{[](const LoopbackServer::Asked& asked) {
        if (asked.head.starts_with("GET /token")) return LoopbackServer::Ok("secret", "Set-Cookie: csrf=7; Path=/\r\n");
        return asked.head.starts_with("POST /silence") ? "" : LoopbackServer::Ok("taken");
    }};
    std::vector<std::string> told;
};

TEST_F(ReportTest, APictureGoesOutWithWhatIsKnown) {
    Manager::Instance()->StartCaptureAndUploadWithToken(Ask(server.Address() + "/token"), Ask());
    // The first capture is still under way, so this request is refused at once. That is why its
    // answer comes first and the server sees only two requests, the token's and the upload's.
    Manager::Instance()->StartCaptureAndUpload(Ask());
    ASSERT_TRUE(StepUntil([this] { return told.size() == 3; }));
    EXPECT_THAT(told, testing::ElementsAre(std::string("no: ") + Manager::ErrorMessage::CapturingNow, "yes: secret",
                                           "yes: taken"));
    const auto asked = server.AllAsked();
    ASSERT_EQ(asked.size(), 2u);
    // The cookie came with the token's answer and has to go back with the upload.
    EXPECT_THAT(asked[1].head,
                testing::AllOf(testing::HasSubstr("csrf=7"), testing::HasSubstr("referer: " + Manager::uploadURL),
                               testing::HasSubstr("multipart/form-data; boundary=")));
    // Each search starts where the last one ended, which checks the order of the fields as well.
    // Once a key is missing, place is npos and the later searches fail too.
    size_t place = asked[1].body.find("name=\"Capture\"; filename=\"Capture.png\"");
    for (const char* key : ZLKIT::Mirkel::FieldKey::All) {
        const size_t next = asked[1].body.find("name=\"" + std::string(key) + "\"", place);
        EXPECT_NE(next, std::string::npos) << key;
        place = next;
    }
    EXPECT_THAT(asked[1].body, testing::AllOf(testing::HasSubstr("it <fell>"), testing::HasSubstr("secret"),
                                              testing::HasSubstr("\r\n\r\n / 0\r\n")));
}

TEST_F(ReportTest, FailuresAreToldAndSwitchedOffItIsSilent) {
    Manager::UploadRequest(Ask(), nullptr);
    EXPECT_THAT(told, testing::ElementsAre(std::string("no: ") + Manager::ErrorMessage::ImageInvalid));
    const auto picture = std::make_shared<Engine::Texture>(1, 1);
    // A limit of 0 has run out by the next frames, so the test need not wait. Until then the first
    // upload is under way and the second is refused.
    Manager::uploadLimitTime = 0;
    Manager::UploadRequest(Ask(server.Address() + "/silence"), picture);
    Manager::UploadRequest(Ask(), picture);
    Step();
    Step();
    // Put back here because the fixture does not reset it, and only after the Steps in which the
    // limit has to run out.
    Manager::uploadLimitTime = 10;
    EXPECT_THAT(told, testing::ElementsAre(testing::_, std::string("no: ") + Manager::ErrorMessage::UploadingNow,
                                           std::string("no: ") + Manager::ErrorMessage::UploadTimeOut));
    told.clear();
    Manager::MirkelEnable = false;
    Manager::UploadRequest(Ask(), picture);
    Manager::TokenRequest(Ask());
    // Gives a late answer the chance to show up before told is checked.
    Step();
    EXPECT_THAT(told, testing::IsEmpty());
}

}  // namespace
