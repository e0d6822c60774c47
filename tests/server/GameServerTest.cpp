#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <algorithm>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/write.hpp>
#include <chrono>
#include <fstream>
#include <map>
#include <numeric>
#include <random>
#include <thread>

#include "api/account/Account.h"
#include "api/battle/BattleContinue.h"
#include "api/battle/BattleEntry.h"
#include "api/battle/BattleResult.h"
#include "api/card/DeckCalls.h"
#include "api/map/Map.h"
#include "api/master/Banner.h"
#include "api/master/Tables.h"
#include "api/user/UserCalls.h"
#include "engine/base/Digest.h"
#include "engine/frame/Runtime.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/Transfer.h"
#include "framework/net/login/Calls.h"
#include "framework/net/login/Util.h"
#include "server/GameServer.h"
#include "server/World.h"
#include "server/calls/lottery/Lotteries.h"
#include "server/rules/Clock.h"
#include "server/rules/Portals.h"
#include "tests/framework_net/StepUntil.h"
#include "tests/server/Waiting.h"

namespace {

using namespace Ivra::Http;
using testing::SizeIs;
using ZLKIT::Http::Connection;
using ZLKIT::Http::Manager;
using ZLKIT::Http::Transfer;

constexpr int32_t kQuest = 100000101;

// The client's own calls against the real server, over TLS.
class GameServerTest : public testing::Test {
protected:
    GameServerTest() {
        BeginOnATuesday();
        Engine::SceneObject::Create("http")->AddComponent<Manager>();
        Manager::DefaultEncryptKey = "Or1g@mi";
        Connection::SealText = "ORIGAMIKAMIS";
        std::filesystem::create_directories(folder_ / "bundles/Android/v7/ja");
        std::ofstream(folder_ / "bundles/Android/v7/ja/ab_list.txt") << "v7";
        Restart();
    }
    ~GameServerTest() override {
        Engine::SceneObject::Destroy(Manager::Instance()->gameObject);
        Engine::Runtime::Instance().Step(0);
        server.reset();
        std::filesystem::remove_all(folder_);
    }

    void Restart() {
        server.reset();
        server = std::make_unique<GameServer>(GameServer::Settings{.content = SOURCE_DIR "/content",
                                                                   .data = folder_ / "data",
                                                                   .bundles = folder_ / "bundles",
                                                                   .dictionary = folder_ / "dictionary",
                                                                   .secrets = {"Or1g@mi", "ORIGAMIKAMIS", "Kotoba"}});
        Transfer::SetTrustedFile(server->CertificateFile());
        for (const char* key : {"root", "sim"}) {
            Manager::SetServerRoot(key, server->Address() + "/game/");
            Manager::SetUserAgent(key, "paper client");
        }
    }

    // The answer to a call; after a refusal only its code.
    template <class Call>
    static typename Call::ResponseType Ask(const std::shared_ptr<Call>& call) {
        bool isFinished = false;
        call->onFinished.Add([&](const auto&) { isFinished = true; });
        EXPECT_TRUE(StepUntil([&] { return isFinished; })) << Call::call.path;
        const auto answer = std::static_pointer_cast<typename Call::ResponseType>(call->JsonResult());
        if (answer) return *answer;
        typename Call::ResponseType refusal;
        refusal.res_code = call->ResCode;
        return refusal;
    }

    LoginResponse LogIn() {
        const auto answer = Ask(LoginRequest::Create(
            account.account, account.uuid, ZLKIT::Login::Util::GetLoginSecureID(account.account, "Kotoba"), "1", 0, 2));
        Manager::AccountEncryptKey = account.account;
        return answer;
    }
    uint16_t Port() const {
        const std::string address = server->Address();
        return static_cast<uint16_t>(std::stoi(address.substr(address.rfind(':') + 1)));
    }
    void Register() {
        account = Ask(RegistAccountRequest::Create(2, ""));
        ASSERT_FALSE(account.account.empty());
        ASSERT_EQ(LogIn().res_code, 0);
    }
    static Battle::BattleEntryResponse Enter() {
        return Ask(
            Battle::BattleEntryRequest::Create(kQuest, 1, false, int64_t{0}, false, -1, -1, false, 0, int64_t{0}));
    }
    static std::shared_ptr<Battle::BattleResultRequest> Report(int32_t point, std::vector<int32_t> words = {5, 7}) {
        using Ints = std::vector<int32_t>;
        const Ints counts(words.size(), 1);
        const auto turns = static_cast<int32_t>(words.size());
        return Battle::BattleResultRequest::Create(1, kQuest, std::move(words), counts, Ints(), point, 1, false,
                                                   int64_t{0}, Ints(), -1, -1, Ints(), std::vector<int64_t>(),
                                                   int64_t{0}, 0, Ints(), Ints(), Ints(), turns);
    }

    const std::filesystem::path folder_ =
        std::filesystem::temp_directory_path() / ("server-" + std::to_string(getpid()));
    std::unique_ptr<GameServer> server;
    RegistAccountResponse account;
};

// Players of the one wouldn't meet those of the other, and two of them would get the same number.
TEST_F(GameServerTest, SharesNeitherPortNorPlayersWithAnother) {
    const auto start = [&](const char* data, int port) {
        const GameServer second({.content = SOURCE_DIR "/content", .data = folder_ / data, .port = port});
    };
    EXPECT_THROW(start("other", Port()), std::runtime_error);
    EXPECT_THROW(start("data", 0), std::runtime_error);
    EXPECT_NO_THROW(start("other", 0));
}

// Whoever runs it can end it then; it would live on and hear nobody.
TEST_F(GameServerTest, KnowsThatItCantAcceptConnectionsAnyMore) {
    EXPECT_EQ(server->Deafness(), 0);
    for (const auto& file : std::filesystem::directory_iterator("/proc/self/fd")) {
        const int descriptor = std::stoi(file.path().filename());
        sockaddr_in place{};
        socklen_t length = sizeof place;
        const bool hasPlace = getsockname(descriptor, reinterpret_cast<sockaddr*>(&place), &length) == 0;
        if (hasPlace && ntohs(place.sin_port) == Port()) shutdown(descriptor, SHUT_RDWR);
    }
    for (int i = 0; i < 100 && !server->Deafness(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_EQ(server->Deafness(), EINVAL);
}

TEST_F(GameServerTest, AnswersBesideManyOpenConnections) {
    using boost::asio::ip::tcp;
    boost::asio::io_context context;
    std::vector<tcp::socket> silent;
    for (int i = 0; i < 100; ++i)
        silent.emplace_back(context).connect({boost::asio::ip::address_v4::loopback(), Port()});
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(Ask(UrlRequest::Create("1", 2, "")).status, 1);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(4));  // silent ones are dropped after 5
}

TEST_F(GameServerTest, LeadsFromTheFirstStartToAWonBattle) {
    const auto url = Ask(UrlRequest::Create("1", 2, ""));
    EXPECT_EQ(url.asset_bundle_version, "v7");
    EXPECT_GT(url.server_time, 1'000'000'000'000);
    Register();

    const auto data = Ask(BaseDataRequest::Create(""));
    ASSERT_TRUE(data.data);
    EXPECT_THAT(*data.data, SizeIs(MasterTables().size()));
    for (const auto& table : *data.data) {
        const auto rows = Engine::Gunzip(Engine::FromBase64(table->base_data).value_or(""));
        ASSERT_TRUE(rows) << table->key;
        EXPECT_EQ(rows->find("{server}"), rows->npos) << table->key;
    }
    EXPECT_FALSE(Ask(BaseDataRequest::Create(data.hash)).data);

    const auto map = Ask(Map::MapRequest::Create(0, 0, true));
    EXPECT_EQ(map.usr->tutorial->step, 2);
    EXPECT_THAT(map.cards, SizeIs(13));
    ASSERT_THAT(map.decks, SizeIs(10));

    const auto entry = Enter();
    ASSERT_TRUE(entry.enc_key);
    EXPECT_THAT(entry.use_wave, SizeIs(2));
    EXPECT_EQ(entry.ap_info->ap, 47);
    EXPECT_EQ(Ask(Battle::BattleContinueRequest::Create(kQuest)).cp_num, 80);

    // After a battle that was long.
    std::vector<int32_t> words(500);
    std::iota(words.begin(), words.end(), 1'234'567);
    const auto result = Ask(Report(1, words));
    EXPECT_EQ(result.cleared_mission, 1);
    EXPECT_TRUE(result.clear_quest->is_first_clear);
    EXPECT_THAT(result.deck->cards, SizeIs(12));
    ASSERT_THAT(result.card_lv, SizeIs(12));
    for (const auto& card : result.card_lv) EXPECT_GE(card->exp_next.size(), 2u);
    EXPECT_GT(result.card_lv[1]->after_level, 1);
    EXPECT_EQ(result.usr->exp, 20);
}

TEST_F(GameServerTest, CountsABattleOnce) {
    Register();
    const auto entry = Enter();
    Restart();
    auto login = LogIn();
    EXPECT_TRUE(login.have_uncleard_quest);
    EXPECT_EQ(login.enc_key, entry.enc_key);

    // The report arrives, its answer doesn't.
    server->Fail("BattleResult.do", "cut");
    const auto report = Report(1);
    bool hasFailed = false;
    report->onClientError.Add([&](const auto&) { hasFailed = true; });
    ASSERT_TRUE(StepUntil([&] { return hasFailed; }));
    server->Fail("BattleResult.do", "");
    report->Retry();
    EXPECT_EQ(Ask(report).usr->exp, 20);

    // The client ends before it has kept the answer, and reports again.
    login = LogIn();
    EXPECT_TRUE(login.have_uncleard_quest);
    EXPECT_EQ(login.enc_key, entry.enc_key);
    EXPECT_EQ(Ask(Report(1)).usr->exp, 20);
    EXPECT_EQ(Ask(Report(2)).res_code, 13008);
    EXPECT_FALSE(LogIn().have_uncleard_quest);  // or the client would try for ever
    EXPECT_EQ(Ask(Battle::BattleRetireRequest::Create(kQuest, false, -1, -1, std::vector<int32_t>())).res_code, 13008);
    login = LogIn();
    EXPECT_FALSE(login.have_uncleard_quest);
    EXPECT_EQ(login.user->exp, 20);
}

TEST_F(GameServerTest, RefillsStaminaBeyondItsMaximum) {
    Register();
    Enter();  // costs 3 of 50
    const auto recover = [](int32_t type, int32_t item) { return Ask(User::UserRecoverApRequest::Create(type, item)); };
    const auto small = recover(2, 301002);
    EXPECT_EQ(small.ap_info->ap, 147);
    EXPECT_EQ(small.item->num, 4);
    EXPECT_EQ(recover(3, 4).ap_info->ap, 197);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(recover(2, 301001).res_code, 0);
    EXPECT_NE(recover(2, 301001).res_code, 0) << "none is left";
    EXPECT_NE(recover(2, 1000).res_code, 0);
    EXPECT_EQ(Ask(Map::MapRequest::Create(0, 0, true)).usr->ap_info->ap, 347);
}

TEST_F(GameServerTest, KeepsADeckOfOwnCardsOnly) {
    Register();
    const auto others = Ask(Card::SelectCardRequest::Create(0)).cards;
    Register();
    const auto cards = Ask(Card::SelectCardRequest::Create(0)).cards;
    const int64_t first = cards[0]->card_id, third = cards[2]->card_id;
    EXPECT_GT(first, others.back()->card_id) << "no two cards of the game have one number";
    const auto save = [](std::vector<int64_t> places, int32_t equipment = 0, int32_t form = 0) {
        std::vector<int32_t> forms(places.size());
        forms.front() = form;
        return Ask(Card::UpdateDeckRequest::Create(int64_t{0}, 2, places, equipment, forms, 0));
    };
    const auto saved = save({third, 0, first});
    ASSERT_THAT(saved.deck->cards, SizeIs(3));
    EXPECT_EQ(saved.deck->cards[0]->card_id, third);
    EXPECT_FALSE(saved.deck->cards[1]);
    EXPECT_EQ(save({third}, 0, cards[2]->base_id).res_code, 0);
    EXPECT_EQ(save({0, 0}).res_code, 0) << "an empty deck needs no leader";
    EXPECT_EQ(save({third, third}).res_code, 12001);
    EXPECT_EQ(save({others[0]->card_id}).res_code, 12001);
    EXPECT_EQ(save({0, third}).res_code, 12002) << "no leader";
    EXPECT_EQ(save({third}, 1).res_code, 12001) << "not his equipment";
    EXPECT_EQ(save({third}, 0, cards[0]->base_id).res_code, 12001) << "another card's form";
    EXPECT_THAT(Ask(Card::SelectDeckRequest::Create(0)).decks, SizeIs(10));
}

TEST_F(GameServerTest, TakesNoNameThatOtherScreensWouldObey) {
    Register();
    const auto rename = [](const std::string& name) { return Ask(User::UserProfileRequest::Create(name, 0)).res_code; };
    for (const char* name : {"つる", "a b", "おりがみのおうさまだ"}) EXPECT_EQ(rename(name), 0) << name;
    for (const char* name :
         {" ", "　　", "<size=99>つる", "つる\nかめ", "おりがみのおうさまです", "[key a]", "つる\xff"}) {
        EXPECT_NE(rename(name), 0) << name;
    }
}

TEST_F(GameServerTest, HandsAnAccountToAnotherDevice) {
    using namespace ZLKIT::HttpRequest::Login;
    using ZLKIT::Login::Util;
    Register();
    const std::string right = Util::GetPasswordDigest("paper crane");
    const auto take = [&](const std::string& password) {
        return Ask(AccountTransferRequest::Create(account.transfer_id, password, "", 2));
    };
    EXPECT_NE(take(right).res_code, 0) << "no password was set";
    ASSERT_EQ(Ask(AccountTransferPasswordRegistRequest::Create(account.transfer_id, right, account.uuid, "")).res_code,
              0);
    for (int i = 0; i < 10; ++i) EXPECT_NE(take(Util::GetPasswordDigest(std::to_string(i))).res_code, 0);
    EXPECT_NE(take(right).res_code, 0) << "he guesses";
    Clock::Pass(Clock::kMinute);
    EXPECT_EQ(take(right).account_id, account.account);
    EXPECT_EQ(LogIn().res_code, 0) << "this answer was lost, so the account is still with the old device";
    const auto taken = take(right);
    const std::string former = std::exchange(account.uuid, taken.uuid);
    for (int i = 0; i < 2; ++i) EXPECT_EQ(LogIn().res_code, 0);
    account.uuid = former;
    EXPECT_NE(LogIn().res_code, 0) << "the old device";
    EXPECT_NE(take(right).res_code, 0) << "a password serves once";
}

TEST_F(GameServerTest, RefusesWhatIsNotSealedRight) {
    Register();
    Manager::AccountEncryptKey = "another account";
    EXPECT_EQ(Enter().res_code, 12);
    account.uuid += "x";
    EXPECT_EQ(LogIn().res_code, 200);
}

// A few bytes may become as many as somebody likes.
TEST_F(GameServerTest, TakesNoPackedFormThatIsTooLong) {
    const auto send = [this](size_t letters) {
        const Transfer form({.url = server->Address() + "/game/common/Url.do",
                             .headers = {"Content-Encoding: gzip"},
                             .post = Engine::Gzip("name=" + std::string(letters, 'a'))});
        EXPECT_TRUE(StepUntil([&] { return form.IsDone(); }));
        return form.Error();
    };
    EXPECT_EQ(send(400'000), "");
    EXPECT_NE(send(2'000'000), "");
}

// What is left of it would be taken for the next request on the same line.
TEST_F(GameServerTest, WhatIsRefusedSpoilsNoLaterRequest) {
    namespace asio = boost::asio;
    std::string noise(100'000, 0);
    std::ranges::generate(noise, std::minstd_rand());
    const std::string packed = "Content-Encoding: gzip\r\n";
    for (const auto& [path, header, form] :
         {std::tuple("/nowhere", std::string(), std::string(5000, 'a')),
          {"/nowhere", packed, Engine::Gzip(noise)},
          {"/game/common/Url.do", packed, Engine::Gzip(std::string(2'000'000, 'a') + noise)}}) {
        asio::io_context context;
        asio::ssl::context tls(asio::ssl::context::tls_client);
        asio::ssl::stream<asio::ip::tcp::socket> line(context, tls);
        line.next_layer().connect({asio::ip::address_v4::loopback(), Port()});
        line.handshake(asio::ssl::stream_base::client);
        const std::string length = "Content-Length: " + std::to_string(form.size()) + "\r\n\r\n";
        boost::system::error_code end;
        asio::write(line, asio::buffer("POST " + std::string(path) + " HTTP/1.1\r\n" + header + length + form), end);
        asio::write(line, asio::buffer(std::string("GET /web/index HTTP/1.1\r\nConnection: close\r\n\r\n")), end);
        std::string answers;
        asio::read(line, asio::dynamic_buffer(answers), end);
        // Either the server ends the line, or it goes on with what comes next.
        const size_t second = answers.find("HTTP/1.1 ", 1);
        EXPECT_TRUE(second == answers.npos || answers.substr(second, 12) == "HTTP/1.1 200") << path << header;
    }
}

TEST_F(GameServerTest, FailsAsItIsTold) {
    for (const int32_t code : {1, -1, -7, 214, 9002}) {
        server->Fail("common/Url.do", std::to_string(code));
        EXPECT_EQ(Ask(UrlRequest::Create("1", 2, "")).res_code, code);
    }
    for (const char* way : {"http500", "empty", "gzip", "html", "cut"}) {
        server->Fail("common/Url.do", way);
        const auto call = UrlRequest::Create("1", 2, "");
        bool hasFailed = false;
        call->onClientError.Add([&](const auto&) { hasFailed = true; });
        EXPECT_TRUE(StepUntil([&] { return hasFailed; })) << way;
        call->Exit();
    }
    server->Fail("common/Url.do", "");
    EXPECT_EQ(Ask(UrlRequest::Create("1", 2, "")).status, 1);
}

// Screens name their pages by keys. Each leads to a page with something to read, and each lottery has one. The news of
// a festival lead to one that speaks of it.
TEST_F(GameServerTest, NoPageIsMissingOrEmpty) {
    const World world(SOURCE_DIR "/content", server->Address());
    std::map<std::string, std::string> pages;
    for (const auto& row : world.Table<WebViewURLBase>("webview_urls")) {
        const Transfer page({.url = row.url});
        EXPECT_TRUE(StepUntil([&] { return page.IsDone(); }));
        EXPECT_EQ(page.Error(), "") << row.id_str;
        EXPECT_THAT(page.Body(), testing::ContainsRegex("</h1><.*</")) << row.id_str;
        pages[row.id_str] = page.Body();
    }
    for (const Lotteries::Lottery& lottery : Lotteries::All(world)) {
        const int32_t draw = lottery.gacha_id != 0 ? lottery.gacha_id : lottery.multi_gacha_id;
        EXPECT_TRUE(pages.contains("gacha_detail_" + std::to_string(draw))) << lottery.name;
    }
    for (const ::EventPortal& portal : world.Table<::EventPortal>("event_portals")) {
        if (!portal.is_recommend) continue;
        EXPECT_THAT(pages[portal.how_to_play_webview], testing::HasSubstr(portal.title));
    }
}

TEST_F(GameServerTest, ServesFilesBelowItsFoldersOnly) {
    const auto fetch = [&](const std::string& path) {
        const Transfer transfer({.url = server->Address() + path});
        EXPECT_TRUE(StepUntil([&] { return transfer.IsDone(); }));
        return transfer.Error().empty() ? transfer.Body() : "";
    };
    EXPECT_EQ(fetch("/bundles/Android/v7/ja/ab_list.txt"), "v7");
    EXPECT_EQ(fetch("/bundles/%2e%2e/data/key.pem"), "");
    EXPECT_EQ(fetch("/bundles/Android/%2e%2e%2f%2e%2e%2f%2e%2e%2fdata/key.pem"), "");
}

// Pages show pictures, and name who invites their reader: by a number, whatever the address says.
TEST_F(GameServerTest, TellsPages) {
    const auto read = [this](const std::string& place) {
        Transfer transfer({.url = server->Address() + place});
        EXPECT_TRUE(StepUntil([&] { return transfer.IsDone(); }));
        return transfer.Body();
    };
    EXPECT_THAT(read("/web/invite?from=5"), testing::HasSubstr(R"(<a href="ttid.enbx://invite/5">)"));
    EXPECT_THAT(read("/web/invite?from=%3Cb%3E5"), testing::HasSubstr(R"(<a href="ttid.enbx://invite/0">)"));
    EXPECT_THAT(read("/web/help/gacha.html"), testing::HasSubstr(R"(<img src="/pictures/lottery/tree.png")"));
    EXPECT_THAT(read("/pictures/lottery/tree.png"), testing::StartsWith("\x89PNG"));
}

}  // namespace
