/*
 * Runs the account manager against a server played by `send`, which answers each request at once
 * and within the process. Settings, secrets and tables go to a temporary folder, so the tests can
 * damage, reload and inspect what was stored. A test sets `tables` or `announced`, starts an
 * operation, lets frames pass with Step, and then looks at the codes, the stores and the counters
 * that `send` keeps.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include "StepUntil.h"
#include "engine/base/Digest.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/frame/Runtime.h"
#include "framework/core/thread/ThreadPool.h"
#include "framework/net/device/NativePlugin.h"
#include "framework/net/http/Manager.h"
#include "framework/net/login/AccountTransferPassword.h"
#include "framework/net/login/AccountTransferTwitter.h"
#include "framework/net/login/Manager.h"

namespace ZLKIT::Login {
namespace {

using Engine::Files;
using Engine::SecretStore;
using Engine::Settings;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using namespace HttpRequest::Login;

// The account manager with a server that the test plays.
class LoginTest : public testing::Test {
protected:
    LoginTest() {
        // The process number keeps test processes that run at the same time out of each other's
        // folders.
        folder = std::filesystem::temp_directory_path() / ("login-test-" + std::to_string(getpid()));
        // The root has to be set before the two reloads, or they would read the stores of another
        // folder.
        Files::SetRoot(folder);
        Settings::Reload();
        SecretStore::Reload();
        Engine::Log::SetListener([this](auto, std::string_view line) { log += std::string(line) + "\n"; });
        auto* object = Engine::SceneObject::Create("services");
        object->AddComponent<Http::Manager>();
        object->AddComponent<Thread::ThreadPool>();
        manager = object->AddComponent<Manager>();
        for (const char* server : {"sim", "root"}) Http::Manager::SetServerRoot(server, "https://game.example");
        Http::Manager::SetUserAgent("sim", "paper client");
        Step();
        // The answer to this request carries the server id "9", which the tests then find at the
        // end of keys such as zlkit_login_account_9.
        manager->GetUrl(
            send, [](int32_t, const std::string&) {}, "1.0", 0, 0, 2);
    }
    ~LoginTest() override {
        Engine::SceneObject::Destroy(manager->gameObject);
        Step();
        // The listener writes to `log`, a member of this object, so it must be gone before the
        // object is.
        Engine::Log::SetListener({});
        // Root first, then the reloads, so that no later test finds this one's values in memory.
        // The folder is removed last, when nothing points to it any more.
        Files::SetRoot({});
        Settings::Reload();
        SecretStore::Reload();
        std::filesystem::remove_all(folder);
    }
    static void Step(float seconds = 0) { Engine::Runtime::Instance().Step(seconds); }

    // Tables are held compressed, as they are sent. VersionOf therefore takes the MD5 of the
    // compressed bytes, not of the JSON.
    void Serve(const std::string& type, const std::string& json) { tables[type] = Engine::Gzip(json); }
    std::string VersionOf(const std::string& type) { return Engine::ToHex(Engine::Md5(tables[type])); }
    // "0 JSON", or the code alone.
    std::string Fetch(const std::string& type, const std::string& version) {
        std::string got;
        // `got` is also the sign that the callback came: a code always gives at least one digit,
        // so it can't stay empty after an answer.
        manager->StartRoutine(manager->GetBaseDataStart(
            {type, version}, [&](const std::string&, const std::string& json, int32_t code, const std::string&) {
                got = std::to_string(code) + (json.empty() ? "" : " " + json);
            }));
        StepUntil([&] { return !got.empty(); });
        return got;
    }

    // Finds the kind of request by trying one cast after the other and calls `finished` before it
    // returns. The two flags are ignored.
    const Manager::HttpRequestDelegate send = [this](const RequestPtr& request, Manager::Answered finished, bool,
                                                     bool) {
        if (const auto url = std::dynamic_pointer_cast<GetUrlRequest>(request)) {
            auto answer = std::make_shared<GetUrlResponse>();
            answer->base_data_url = "https://sim.example";
            answer->server_id = "9";
            return finished(answer, 0, "");
        }
        if (const auto table = std::dynamic_pointer_cast<GetBaseDataRequest>(request)) {
            // Counted so that a test can tell a table from the network from one that was kept on
            // disk.
            ++fetches;
            auto answer = std::make_shared<GetBaseDataResponse>();
            answer->data = Engine::ToBase64(tables[table->type]);
            return finished(answer, 0, "");
        }
        if (std::dynamic_pointer_cast<RegistAccountRequest>(request)) {
            auto answer = std::make_shared<RegistAccountResponse>();
            answer->account_id = "account-1";
            answer->uuid = "uuid-1";
            answer->transfer_id = "T1";
            return finished(answer, 0, "");
        }
        if (const auto login = std::dynamic_pointer_cast<LoginRequest>(request)) {
            loggedIn.push_back(login->account);
            auto answer = std::make_shared<LoginResponse>();
            answer->basedata_version = announced;
            return finished(answer, 0, "");
        }
        if (std::dynamic_pointer_cast<AccountTransferRequest>(request)) {
            auto answer = std::make_shared<AccountTransferResponse>();
            answer->account_id = "account-2";
            answer->uuid = "uuid-2";
            return finished(answer, 0, "");
        }
        // Any other request fails with the code 1000 and without an answer.
        finished(nullptr, 1000, "");
    };

    std::filesystem::path folder;
    std::string log;
    Engine::Ref<Manager> manager;
    std::map<std::string, std::string> tables;
    // Sent with the answer to each login as the list of table versions.
    std::vector<std::shared_ptr<HttpRequest::Login::BaseDataVersion>> announced;
    std::vector<std::string> loggedIn;
    int fetches = 0;
};

TEST_F(LoginTest, ANewPlayerIsRegisteredAndKnownAgain) {
    // The third type would lead out of the folder if it were used as a file name, so it must be
    // dropped from both lists checked below.
    for (const char* type : {"A", "B", "../../evil"}) {
        announced.push_back(std::make_shared<HttpRequest::Login::BaseDataVersion>());
        announced.back()->type = type;
        announced.back()->version = "1a";
    }
    Settings::SetString("zlkit_basedata_type_list", "A,C");
    std::vector<bool> isNew;
    // The first round finds no account, registers one and logs in with it. The second must log in
    // with the stored account and not register again.
    for (int i = 0; i < 2; ++i) {
        manager->Login([&](bool isNewUser, int32_t, const std::string&) { isNew.push_back(isNewUser); }, "salt66");
        for (int frame = 0; frame < 5; ++frame) Step();
    }
    EXPECT_THAT(isNew, ElementsAre(true, false));
    EXPECT_THAT(loggedIn, ElementsAre("account-1", "account-1"));
    // A was known already and isn't doubled, C stays although the server doesn't announce it, and
    // B is added at the end.
    EXPECT_EQ(Settings::GetString("zlkit_basedata_type_list"), "A,C,B");
    EXPECT_EQ(Manager::BaseDataVersionList().size(), 2u);

    // What a login needs is in the secret store alone.
    const std::string settings = Files::ReadWhole(Files::DataFolder() / "settings.json").value();
    for (const char* secret : {"account-1", "uuid-1"}) {
        EXPECT_THAT(settings, Not(HasSubstr(secret)));
        EXPECT_THAT(log, Not(HasSubstr(secret)));
    }
    // The transfer id may be in the settings. Finding it also shows that the file holds data of
    // this login, so the checks above didn't pass on an empty one.
    EXPECT_THAT(settings, HasSubstr("T1"));
}

TEST_F(LoginTest, AnOldClientsAccountMovesToTheSecretStore) {
    Settings::SetString("zlkit_login_account_9", "old-account");
    Settings::SetString("zlkit_login_uuid_9", "old-uuid");
    manager->LoadAccountData();
    EXPECT_EQ(Manager::Account(), "old-account");
    // Moving means that the old entries are removed, not merely copied.
    EXPECT_FALSE(Settings::Has("zlkit_login_account_9") || Settings::Has("zlkit_login_uuid_9"));
    // Drops what is in memory, so the uuid checked below must have been written to the store.
    SecretStore::Reload();
    manager->LoadAccountData();
    EXPECT_EQ(Manager::Uuid(), "old-uuid");
}

TEST_F(LoginTest, TablesAreKeptAndHealWhenDamaged) {
    Serve("cards", "[1]");
    const std::string version = VersionOf("cards");
    EXPECT_EQ(Fetch("cards", version), "0 [1]");
    // The version is the same and the kept file matches it, so the server isn't asked and
    // `fetches` stays at 1.
    EXPECT_EQ(Fetch("cards", version), "0 [1]");
    EXPECT_EQ(fetches, 1);

    const auto file = Files::TemporaryFolder() / "cards.d";
    Files::WriteWhole(file, "damaged");
    // The damaged file no longer matches the version. It is fetched anew instead of being given
    // out or reported as an error.
    EXPECT_EQ(Fetch("cards", version), "0 [1]");
    EXPECT_EQ(fetches, 2);

    // The server sends something else than it announced: nothing of it is kept.
    EXPECT_EQ(Fetch("cards", "00ff"), "-1");
    EXPECT_FALSE(std::filesystem::exists(file) || Settings::Has("zlkit_basedata_version_cards"));
    // The mismatch above was the third fetch and this is the fourth, since the kept copy is gone.
    EXPECT_EQ(Fetch("cards", version), "0 [1]");

    // Names with a path, an empty name and one outside ASCII are refused before a request is made,
    // so the count below is still 4.
    for (const char* type : {"../cards", "", "a/b", "カード"}) EXPECT_EQ(Fetch(type, version), "-1") << type;
    EXPECT_EQ(fetches, 4);
}

TEST_F(LoginTest, TransfersAnAccountOrSaysThatItCannot) {
    std::vector<int32_t> codes;
    const auto finished = [&](const ResponsePtr&, int32_t code, const std::string&) { codes.push_back(code); };
    // Fifty frames of 0.1 seconds let five seconds pass in the game, without real waiting.
    const auto wait = [] {
        for (int i = 0; i < 50; ++i) Step(0.1f);
    };
    manager->RequestAccountTransferAsync(send, finished, std::make_shared<AccountTransferExecPassword>("", "pass"), "s",
                                         2);
    wait();
    manager->RegistAccountTransferAsync(send, finished, IVKT::AccountTransferUITwitter().GetAccountTransferRegist(),
                                        "s");
    wait();
    // Both are refused through the callback: the first has an empty transfer id, the second comes
    // from the Twitter form. Neither may leave the caller without an answer.
    EXPECT_THAT(codes, ElementsAre(Manager::kNotReady, Manager::kNotReady));

    manager->RequestAccountTransferAsync(send, finished, std::make_shared<AccountTransferExecPassword>("T2", "pass"),
                                         "s", 2);
    wait();
    EXPECT_EQ(codes.back(), 0);
    EXPECT_EQ(SecretStore::Get("zlkit_login_account_9"), "account-2");
    // The server's answer sets no transfer id, so the stored "T2" is the one given with the
    // request.
    EXPECT_EQ(Settings::GetString("zlkit_login_transfer_id_9"), "T2");
    EXPECT_EQ(Util::GetPasswordDigest("12345"), "821FA12F3280804387388A493A0CE103");
}

TEST_F(LoginTest, RemembersTheAddressesThatOpenedTheGame) {
    using Common::NativePlugin::CustomScheme;
    // Empty parts between the semicolons don't count as addresses, which leaves one.
    Settings::SetString("ZlkitCustomScheme", ";;game://y;;");
    EXPECT_EQ(CustomScheme::GetURLSchemeNum(), 1);
    CustomScheme::SetURLSchemeList({"other://x", "game://y", "plain"});
    EXPECT_EQ(CustomScheme::FindURLScheme("game"), "game://y");
    EXPECT_EQ(CustomScheme::FindURLScheme("game:"), std::nullopt);
    CustomScheme::EraseURLScheme("other://x");
    EXPECT_THAT(CustomScheme::GetURLSchemeList(), ElementsAre("game://y", "plain"));
}

}  // namespace
}  // namespace ZLKIT::Login
