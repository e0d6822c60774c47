/*
 * Sends real requests through the HTTP manager to a LoopbackServer and checks both ends: what
 * arrived there, and which events the request told its listeners. The fixture sets up the manager
 * and points its servers to the local one; a created request is then sent while frames pass,
 * without a further call. Most tests set `answer`, create a request, Listen to it and step until
 * the expected event has come. Much of the setup is static and shared by all requests, so the
 * fixture sets or resets it around each test.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <barrier>
#include <chrono>

#include "LoopbackServer.h"
#include "StepUntil.h"
#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "framework/net/http/Call.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/Network.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;
using namespace ZLKIT::Http;

struct Card {
    int32_t card_id{};
    RECORD(Card, card_id)
};

struct SellResponse : Response {
    std::vector<std::shared_ptr<Card>> cards;
    RECORD(SellResponse, cards)
};

// Has one field of each kind that a form can hold. Without a key and isPost, the fields go into
// the address, where a test can read them.
struct SellRequest : Call<SellRequest, SellResponse> {
    static constexpr CallSettings call{.path = "Sell.do", .key = RequestKey::None};
    std::string name;
    bool is_all{};
    int64_t price{};
    double rate{};
    std::vector<int32_t> ids;
    std::vector<int64_t> nums;
    FORM_FIELDS(name, is_all, price, rate, ids, nums)
};

struct LoginResponse : Response {};

// The counterpart: it is posted, and its form is sealed with the account's key.
struct LoginRequest : Call<LoginRequest, LoginResponse> {
    static constexpr CallSettings call{.path = "Login.do", .key = RequestKey::Account, .isPost = true};
    std::string password;
    FORM_FIELDS(password)
};

class RequestTest : public testing::Test {
protected:
    RequestTest() {
        Engine::SceneObject::Create("http")->AddComponent<Manager>();
        // All three servers lead to the same local one. Its port is known by now, because members
        // are built before this body runs.
        for (const char* key : {"sim", "root", "chat"}) {
            Manager::SetServerRoot(key, server.Address());
            Manager::SetUserAgent(key, "paper client");
        }
        // These three values are static, so a test that changes one changes it for all requests;
        // the next fixture sets them again.
        Manager::AccountEncryptKey = "account-1234";
        Connection::SealText = "ABCDEFGHIJKL";
        Transfer::SetTrustedFile(server.CertificateFile());
    }
    ~RequestTest() override {
        // The manager goes first, and a frame passes before the settings that requests use are
        // reset.
        Engine::SceneObject::Destroy(Manager::Instance()->gameObject);
        Step();
        // Single tests change these; left as they are, they would delay, stop or log the requests
        // of the next test.
        Request::waitTime = 0;
        Network::SetProbe({});
        Engine::Log::SetListener({});
    }

    static void Step(float seconds = 0) { Engine::Runtime::Instance().Step(seconds); }

    // Notes down in `events` what the request tells its listeners.
    void Listen(Request& request) {
        request.onSuccess.Add([this](const auto&) { events.push_back("success"); });
        request.onError.Add([this](int32_t code, const std::string& message) {
            events.push_back("error " + std::to_string(code) + " " + message);
        });
        // Only the pointer to the name is kept, which is enough for the literals given below.
        const auto note = [this](Request::Handlers& handlers, const char* name) {
            handlers.Add([this, name](const auto&) { events.push_back(name); });
        };
        note(request.onFinished, "finished");
        note(request.onUnavailable, "no network");
        note(request.onClientError, "failed");
        note(request.onTimeout, "too late");
        note(request.onAbort, "aborted");
    }

    // Must stand before `server`: members are destroyed in reverse order, and the server's threads
    // read this until they are joined. They read it without a lock, so change it between requests.
    std::string answer = LoopbackServer::Ok("{}");
    LoopbackServer server{[this](const auto&) { return answer; }};
    std::vector<std::string> events;
};

TEST_F(RequestTest, SendsItsFieldsAndReadsTheAnswer) {
    // No header says that the body is compressed, so the client has to notice it from the bytes.
    answer = LoopbackServer::Ok(Engine::Gzip(R"({"cards":[{"card_id":7},null],"res_code":0})"));
    const auto request = SellRequest::Create("あ b~", true, int64_t{-5'000'000'000}, 0.1, std::vector<int32_t>{5, 7},
                                             std::vector<int64_t>{1, 2});
    Listen(*request);
    ASSERT_TRUE(StepUntil([&] { return events.size() == 2; }));
    EXPECT_THAT(events, ElementsAre("success", "finished"));
    const auto result = std::dynamic_pointer_cast<SellResponse>(request->JsonResult());
    // The null in the list is dropped, which leaves one card of two entries.
    ASSERT_TRUE(result && result->cards.size() == 1);
    EXPECT_EQ(result->cards[0]->card_id, 7);

    const auto asked = server.AllAsked().at(0);
    // Bytes outside ASCII become lower-case escapes, a space becomes "+" and "~" stays. Booleans
    // are written "True", a list repeats its name for each value, and the number _tm_ comes last.
    EXPECT_THAT(asked.head, StartsWith("GET /Sell.do?name=%e3%81%82+b~&is_all=True&price=-5000000000&rate=0.1&"
                                       "ids=5&ids=7&nums=1&nums=2&_tm_="));
    EXPECT_THAT(asked.head, HasSubstr("\r\nAccept-Encoding:gzip\r\n"));
    EXPECT_THAT(asked.head, HasSubstr("\r\nUser-Agent: paper client\r\n"));
}

TEST_F(RequestTest, SealsTheFormWithTheAccount) {
    // GenerateTM gives the next number on each call, so the request created after it gets this one
    // plus 1.
    const std::string number = std::to_string(std::stoll(Request::GenerateTM()) + 1);
    const auto request = LoginRequest::Create("secret");
    Listen(*request);
    ASSERT_TRUE(StepUntil([&] { return !events.empty(); }));
    const auto asked = server.AllAsked().at(0);
    EXPECT_THAT(asked.head, StartsWith("POST /Login.do HTTP/1.1\r\n"));
    EXPECT_THAT(asked.head, HasSubstr("Content-Type: application/x-www-form-urlencoded\r\n"));
    // Seals the expected form with the same key; SealText is static and therefore the same for
    // both.
    Connection sealer;
    sealer.EncryptKey = "account-1234";
    EXPECT_EQ(asked.body, "param=" + sealer.Encrypt("password=secret&_tm_=" + number));
}

TEST_F(RequestTest, TellsAnswersFromFailures) {
    const std::string gzip = Engine::Gzip("{}");
    // A code other than 0 is still an answer: it gives "error" and then "finished". A "failed" or
    // "too late" has no "finished", because the request stays open for a retry. A redirect isn't
    // followed, and a good body doesn't save a bad status. A cut list counts as failed although
    // its res_code of 0 was read before the cut.
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {LoopbackServer::Ok("{}"), {"success", "finished"}},
        {LoopbackServer::Ok(R"({"res_code":"12","msg":"no"})"), {"error 12 no", "finished"}},
        {LoopbackServer::Ok(R"({"res_code":)"), {"failed"}},
        {LoopbackServer::Ok(R"({"res_code":"?"})"), {"failed"}},
        {LoopbackServer::Ok(R"({"res_code":null})"), {"failed"}},
        {LoopbackServer::Ok(R"({"res_code":0,"cards":[{"card_id":1},{"card)"), {"failed"}},
        {LoopbackServer::Ok(R"({"res_code":0,"cards":<br>})"), {"failed"}},
        {LoopbackServer::Ok("<html>Please log in to this network</html>"), {"failed"}},
        {LoopbackServer::Ok("[]"), {"failed"}},
        {LoopbackServer::Ok(""), {"failed"}},
        {LoopbackServer::Ok(gzip.substr(0, gzip.size() / 2)), {"failed"}},
        {"HTTP/1.1 302 Found\r\nLocation: /login\r\nContent-Length: 2\r\n\r\n{}", {"failed"}},
        {"HTTP/1.1 500 Broken\r\nContent-Length: 2\r\n\r\n{}", {"failed"}},
        {"HTTP/1.1 200 OK\r\nContent-Length: 20\r\nConnection: close\r\n\r\n{}", {"failed"}},
        {"", {"too late"}},
    };
    for (const auto& [wire, expected] : cases) {
        answer = wire;
        events.clear();
        const auto request = SellRequest::Create();
        // The server never sends an empty answer, so this case has to run into its time limit,
        // here half a second.
        if (wire.empty()) request->TimeoutTime = 0.5f;
        Listen(*request);
        const std::string last = expected.back();
        EXPECT_TRUE(StepUntil([&] { return !events.empty() && events.back() == last; })) << wire;
        // The whole list is compared, so an additional event before the last one is noticed too.
        EXPECT_EQ(events, expected) << wire;
        // A failed request is still waiting to be retried or aborted; it is ended here so that it
        // can't mix with the next case.
        request->Exit();
        Step();
    }
}

TEST_F(RequestTest, AnAnswerThatHasArrivedCountsAfterALongFrame) {
    const auto request = SellRequest::Create();
    Listen(*request);
    // The single "|" evaluates both sides. The loop goes on until the server has the request and
    // no transfer is running, for about two seconds at most.
    for (int i = 0; i < 2000 && Transfer::IsAnyRunning() | server.AllAsked().empty(); ++i) {
        // No more frames once the request has arrived, so the answer comes in without the manager
        // having seen it.
        if (server.AllAsked().empty()) Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // A minute in one frame goes beyond the time limit. The answer that is already there must
    // still win over it.
    Step(60);
    Step();
    EXPECT_THAT(events, ElementsAre("success", "finished"));
}

TEST_F(RequestTest, IsSentAgainAfterAFailure) {
    answer = LoopbackServer::Ok("<html>");
    const auto request = SellRequest::Create();
    Listen(*request);
    // Asked for too early, while the failure is still being told; it happens in the next frame.
    request->onClientError.Add([&](const auto& failed) {
        answer = LoopbackServer::Ok("{}");
        // Retry wins over Abort when both are called: "aborted" is told, but the "finished" of an
        // abort is left out and the request is sent again.
        failed->Abort();
        failed->Retry();
    });
    ASSERT_TRUE(StepUntil([&] { return !events.empty() && events.back() == "finished"; }));
    EXPECT_THAT(events, ElementsAre("failed", "aborted", "success", "finished"));
    EXPECT_EQ(request->Counter(), 2);
    const auto asked = server.AllAsked();
    // The first line includes the number _tm_, so the second attempt repeats the same request
    // instead of making a new one.
    EXPECT_EQ(asked[0].head.substr(0, asked[0].head.find("\r\n")), asked[1].head.substr(0, asked[1].head.find("\r\n")));
    EXPECT_THAT(asked[0].head, Not(HasSubstr("Connection: close")));
    // After a failure the old connection isn't used again: the second attempt comes on a new one
    // and asks to have it closed afterwards.
    EXPECT_THAT(asked[1].head, HasSubstr("Connection: close"));
    EXPECT_NE(asked[0].connection, asked[1].connection);
}

TEST_F(RequestTest, WaitsAsLongAsTheServerWants) {
    Request::waitTime = 2.5f;
    const auto request = SellRequest::Create();
    // Five frames of 0.5 seconds would be 2.5, but the first doesn't count, so only 2.0 have
    // passed. The sixth frame below completes the wait.
    for (int i = 0; i < 5; ++i) Step(0.5f);  // the first frame only starts the wait
    // Real time for the server's threads: a request that was sent too early would have arrived by
    // the next check.
    std::this_thread::sleep_for(std::chrono::milliseconds(30));
    EXPECT_TRUE(server.AllAsked().empty());
    Step(0.5f);
    EXPECT_TRUE(StepUntil([&] { return server.AllAsked().size() == 1; }));
}

TEST_F(RequestTest, PausesWithoutANetworkAndCanBeAborted) {
    Network::SetProbe([] { return false; });
    const auto request = SellRequest::Create();
    Listen(*request);
    for (int i = 0; i < 3; ++i) Step();
    // Three frames without a network give one event, not one for each frame.
    EXPECT_THAT(events, ElementsAre("no network"));
    request->Abort();
    for (int i = 0; i < 3; ++i) Step();
    // Abort also ends a request that was never sent, and here "finished" does follow.
    EXPECT_THAT(events, ElementsAre("no network", "aborted", "finished"));
    EXPECT_TRUE(server.AllAsked().empty());
}

TEST_F(RequestTest, GoesOnWhenTheListenersOfAnotherFail) {
    Engine::Log::SetListener([](auto, auto) {});
    const auto broken = SellRequest::Create();
    // The exception must stay with this request; the other one and its follower still have to
    // complete.
    broken->onSuccess.Add([](const auto&) { throw std::runtime_error("a screen failed"); });
    std::shared_ptr<SellRequest> next;
    const auto first = SellRequest::Create();
    first->onSuccess.Add([&](const auto&) {
        // Creates a request while the manager is telling the result of another, so its list of
        // requests grows in the middle of that work.
        next = SellRequest::Create();
        Listen(*next);
    });
    EXPECT_TRUE(StepUntil([&] { return next && !events.empty() && !broken->IsAccessing(); }));
    // Nothing is left that would hold the requests.
    EXPECT_TRUE(StepUntil([&] { return broken.use_count() == 1 && first.use_count() == 1 && next.use_count() == 1; }));
}

TEST_F(RequestTest, SharesTheSessionsCookies) {
    answer = LoopbackServer::Ok("{}", "Set-Cookie: session=abc; Path=/\r\n");
    for (int i = 0; i < 2; ++i) {
        const auto request = SellRequest::Create();
        // The first answer must be in before the second request is made, or there would be no
        // cookie to send yet.
        ASSERT_TRUE(StepUntil([&] { return request->JsonResult() != nullptr; }));
    }
    EXPECT_THAT(server.AllAsked().back().head, HasSubstr("\r\nCookie: session=abc\r\n"));
}

// As when a page with pictures has come, and the next one is opened a little later.
TEST_F(RequestTest, ConnectionsThatWereClosedMeanwhileAreReplaced) {
    constexpr int kPictures = 8;
    // Declared before the server, whose threads wait on it. No picture is answered until all eight
    // have been asked for, which forces eight connections at the same time.
    std::barrier all(kPictures);
    // This one closes each connection after its answer, without having said so in the header.
    LoopbackServer hasty([&all](const auto& asked) {
        if (asked.head.starts_with("GET /picture")) all.arrive_and_wait();
        // The words stand in the body, where the server finds them and hangs up. The client sees a
        // complete answer and has no reason to give the connection up.
        return LoopbackServer::Ok("\r\nConnection: close\r\n");
    });
    // This server has made its own certificate, which takes the place of the fixture's as the
    // trusted one.
    Transfer::SetTrustedFile(hasty.CertificateFile());
    std::vector<std::unique_ptr<Transfer>> pictures;
    for (int i = 0; i < kPictures; ++i)
        pictures.push_back(std::make_unique<Transfer>(Transfer::Order{.url = hasty.Address() + "/picture"}));
    ASSERT_TRUE(StepUntil([&] { return std::ranges::all_of(pictures, &Transfer::IsDone); }));
    // May be given one of the connections that were closed; the transfer must then open another
    // and not report an error.
    const Transfer page({.url = hasty.Address() + "/page"});
    ASSERT_TRUE(StepUntil([&] { return page.IsDone(); }));
    EXPECT_EQ(page.Error(), "");
}

TEST_F(RequestTest, TrustsNoUnknownServer) {
    Transfer::SetTrustedFile("");
    const auto request = SellRequest::Create();
    Listen(*request);
    ASSERT_TRUE(StepUntil([&] { return !events.empty(); }));
    EXPECT_THAT(events, ElementsAre("failed"));
    // The connection fails before the request is sent, so a server that isn't trusted gets nothing
    // of it to read.
    EXPECT_TRUE(server.AllAsked().empty());
}

TEST_F(RequestTest, KeepsSecretsOutOfTheLog) {
    std::string log;
    Engine::Log::SetListener([&](auto, std::string_view line) { log += std::string(line) + "\n"; });
    // The bodies cover a success, an error with a message, a broken res_code and no JSON at all,
    // since each may be logged in a different way.
    for (const char* body :
         {"{}", R"({"res_code":1,"msg":"secret"})", R"({"msg":"secret","res_code":secret})", "secret"}) {
        answer = LoopbackServer::Ok(body);
        events.clear();
        const auto request = LoginRequest::Create("secret");
        Listen(*request);
        ASSERT_TRUE(StepUntil([&] { return !events.empty(); }));
    }
    // Shows that the requests were logged at all; otherwise the checks below would pass on an
    // empty log.
    EXPECT_THAT(log, HasSubstr("Login.do"));
    for (const char* secret : {"secret", "account-1234", "param", "ABCDEFGHIJKL"})
        EXPECT_THAT(log, Not(HasSubstr(secret)));
}

TEST(Connection, WritesTheFormAndItsSeal) {
    Connection connection;
    connection.AddField("name", "a b&c");
    connection.AddField("x", "日");
    // An empty name still leaves its "=". Brackets, "*", "~", "_", "-" and "." stay as they are,
    // while control characters and all three kinds of quotes are escaped.
    connection.AddField("", "(*)~_-.\x01\x7F'\"`");
    EXPECT_EQ(connection.Fields(), "name=a+b%26c&x=%e6%97%a5&=(*)~_-.%01%7f%27%22%60");

    // Worked out by hand: only the last 32 digits depend on the key, of which seven characters count.
    Connection::SealText = "ABCDEFGHIJKL";
    // The keys are longer than seven characters, exactly seven and shorter, so both the cutting
    // and the filling up of a key are covered.
    const std::pair<std::string, std::string> seals[] = {
        {"account-1234", "15b64c8d27eb342455940159c39a267c"},
        {"sevenky", "54c10262654734d39c2fd7994cc5e8ed"},
        {"a", "60804c9f04eebd66df832f5e8a83e212"},
    };
    for (const auto& [key, seal] : seals) {
        connection.EncryptKey = key;
        EXPECT_EQ(connection.Encrypt("a=1&_tm_=5"), "1c43e9a66ec5de3b95b8c3ecc8c5" + seal);
    }
}

}  // namespace
