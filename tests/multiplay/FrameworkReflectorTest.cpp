#include <gmock/gmock.h>

#include <filesystem>
#include <mutex>

#include "engine/base/Digest.h"
#include "framework/net/http/Transfer.h"
#include "multiplay/relay/FrameworkReflector.h"
#include "server/Certificate.h"
#include "server/SocketServer.h"
#include "tests/framework_net/StepUntil.h"

namespace {

using ZLKIT::WebSocket::Reflector;
namespace Define = ZLKIT::WebSocket::Define;

// The framework's client against a relay that says what the test wants.
TEST(FrameworkReflectorTest, AsksAndIsTold) {
    const auto folder = std::filesystem::temp_directory_path() / ("relay-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    MakeCertificate(folder / "certificate.pem", folder / "key.pem");
    ZLKIT::Http::Transfer::SetTrustedFile(folder / "certificate.pem");

    std::mutex lock;
    std::vector<std::string> asked;
    const std::string header = R"("header":{"src_room_user_no":2,"res_status":)";
    const auto answer = [&](SocketServer::Client& client, const std::string& message) {
        const std::lock_guard guard(lock);
        const bool isText = message.starts_with('{');
        asked.push_back(isText ? message : Engine::Inflate(message).value_or("?"));
        if (asked.back().starts_with(R"({"cmd":3,)")) {
            client.Send(isText, isText ? R"({"cmd":4,)" + header + R"(0},"data":{"text":"fold","bin":"AP8="}})"
                                       : Engine::Deflate(R"({"cmd":4,)" + header + R"(-1},"data":{"text":"no"}})"));
        } else if (asked.back().starts_with(R"({"cmd":11,)")) {
            client.Send(true, R"({"cmd":12,)" + header + R"(0},"p_list":[{"no":3,"data":{"text":"x"}}]})");
        } else {
            client.Send(true, "no message");
            client.Send(true, R"({"cmd":501})");
            client.Send(true, R"({"cmd":501,)" + header +
                                  R"(0},"user_info":{"room_user_no":5,"room_user_index":2,"isMaster":1}})");
        }
    };
    SocketServer relay(folder / "certificate.pem", folder / "key.pem", 0,
                       {.accepts = [](auto&) { return true; },
                        .onOpened =
                            [&](SocketServer::Client& client) {
                                const std::lock_guard guard(lock);
                                asked.push_back(client.target);
                                client.Send(true,
                                            R"({"cmd":2,)" + header +
                                                R"(0},"room_info":{"room_id":9000000000,"is_open":1,)"
                                                R"("my_info":{"room_user_no":7},"member_info":[{"room_user_no":8}]}})");
                            },
                        .onMessage = answer,
                        .onClosed = [](auto&) {}});

    auto* client = Engine::SceneObject::Create("client")->AddComponent<Reflector>();
    std::vector<std::string> told;
    client->GameData.Add([&](const Define::GameDataRes& data) {
        told.push_back(std::to_string(data.header.resStatus) + data.data.textData +
                       std::to_string(data.data.binData.size()));
    });
    client->JoinEvent.Add(
        [&](const Define::UserInfo& user) { told.push_back("joined " + std::to_string(user.roomUserNo)); });
    client->DisconnectEvent.Add([&] { told.emplace_back("closed"); });
    const std::string url = "wss://localhost:" + std::to_string(relay.Port()) + "/relay";
    client->Connect(
        {Reflector::CONNECT_TYPE_RECONNECT, url, 9'000'000'000, 44, true, "a&b"},
        [&](const Define::RoomRes& room) { told.push_back("in " + std::to_string(room.roomInfo.memberInfo.size())); });
    ASSERT_TRUE(StepUntil([&] { return told.size() == 1; }));
    EXPECT_EQ(client->roomId, 9'000'000'000);
    EXPECT_EQ(client->roomUserNo, 7);

    client->SendGameData(Reflector::TARGET_ALL, {"fold", std::string("\0\xff", 2)});
    client->Ping();
    client->GetProperty({3}, [&](const Define::GetPropertyRes& result) {
        told.push_back(result.propertys.at(0).data.textData + std::to_string(result.propertys[0].room_usre_no));
    });
    ASSERT_TRUE(StepUntil([&] { return told.size() == 4; }));
    client->isCompress = true;
    client->SendGameData(Reflector::TARGET_MASTER, {"pack", ""});
    ASSERT_TRUE(StepUntil([&] { return told.size() == 5; }));
    client->Disconnect();
    ASSERT_TRUE(StepUntil([&] { return told.size() == 6; }));
    EXPECT_THAT(told, testing::ElementsAre("in 1", "0fold2", "joined 5", "x3", "-10", "closed"));

    const std::lock_guard guard(lock);
    EXPECT_THAT(asked,
                testing::ElementsAre("/relay?type=3&room_id=9000000000&pass=a%26b&user_no=44",
                                     R"({"cmd":3,"target":1,"text":"fold","bin":"AP8="})", R"({"cmd":21})",
                                     R"({"cmd":11,"req_no":[3]})", R"({"cmd":3,"target":3,"text":"pack","bin":""})"));

    std::optional<int32_t> status;
    client->Connect({Reflector::CONNECT_TYPE_JOIN, "wss://localhost:1"},
                    [&](const Define::RoomRes& room) { status = room.header.resStatus; });
    EXPECT_TRUE(StepUntil([&] { return status.has_value(); }));
    EXPECT_EQ(status, -1);
    Engine::SceneObject::Destroy(client->gameObject);
    Engine::Runtime::Instance().Step(0);
    std::filesystem::remove_all(folder);
}

}  // namespace
