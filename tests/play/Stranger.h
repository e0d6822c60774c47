#pragma once

#include <chrono>
#include <functional>
#include <limits>
#include <string>
#include <thread>
#include <vector>

#include "app/PlayScript.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "engine/reflect/Json.h"
#include "gtest/gtest.h"
#include "multiplay/relay/Commands.h"
#include "multiplay/relay/RoomServer.h"
#include "multiplay/session/MultiplayManager.h"
#include "multiplay/session/RemoteCall.h"
#include "scenes/quest_rooms/pos_change/MultiPosChangeData.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/calls/rooms/Rooms.h"
#include "tests/battle/shared/Nonsense.h"

// A member of this client's room without a client: he only says what the test lets him say, true or not.
class Stranger {
public:
    using Constants = Ivra::MultiplayManager::Constants;
    using UserInfo = Ivra::MultiplayManager::UserInfo;
    using Record = Ivra::Scenes::Battle::PlayerReplicationInfo;

    Record self;  // what an honest client would tell of him

    // Enters the room, takes the next free seat, and tells of himself there. `screen` is the class of the room's
    // screen.
    Stranger(Records& records, std::string screen, int32_t user, int32_t seat)
        : screen_(std::move(screen)), user_(user) {
        const int64_t room = Ivra::MultiplayManager::Instance().roomInfo().roomId;
        Player& player = records.Get<Player>(user);
        player.user_id = user;
        player.sid = "stranger" + std::to_string(user);
        records.Save(nullptr);
        server_.Connect({"localhost", records.Get<ListedRoom>(room).info.port, player.sid});
        Await([this] { return server_.IsConnected(); });
        server_.Enter(std::to_string(room), "");
        Await([this] { return server_.CurrentRoom().has_value(); });
        if (!server_.CurrentRoom()) return;

        self = CopyOf(Record(*Ivra::MultiplayManager::Instance().Players().at(1), true));
        self.index = seat;
        self.roomUserNo = server_.CurrentRoom()->me;
        self.id = user;
        self.name = "だれか" + std::to_string(user);
        self.isMaster = false;
        self.status = 0;
        EXPECT_TRUE(IsHeard());
    }

    // With cards of its own.
    static Record CopyOf(const Record& record) {
        return Ivra::MultiplayPacker::Unpack<Record>(Ivra::MultiplayPacker::Pack(record)).value();
    }

    void Tell(const Record& record) { Call("ReceiveSyncPlayerData", record); }
    template <class... Arguments>
    void Call(const std::string& method, const Arguments&... arguments) {
        const std::string call = IVKT::Reflector::JsonSerializer::Serialize(screen_, method, arguments...);
        Say(Engine::ToJson(
            RoomRelay::WebSocket::Define::GameDataJson{Constants::CMD_GAME_DATA_REQ, Constants::TARGET_ALL, call, ""}));
    }
    // One of those that the rooms' clients send each other below the game, about himself on some seat.
    void Command(int32_t command, int32_t seat) {
        const UserInfo me{user_, self.roomUserNo, seat, false};
        Say(Engine::ToJson(
            RoomRelay::WebSocket::Define::UserInfoJson{command, Constants::TARGET_OTHERS, Engine::ToJson(me)}));
    }
    void Say(const std::string& text) { server_.Call("OnTextMessage", Constants::TARGET_OTHERS, 0, text); }

    // Whether this client takes notice of him, on his own seat, whatever he has said before: even that he leaves.
    bool IsHeard() {
        Command(Constants::CMD_ACCEPT_JOIN_REQ, 0);
        Command(Constants::CMD_JOIN_EVENT, self.index);
        Record record = self;
        record.rank = ++news_;
        Tell(record);
        return Await([&] {
            const auto& members = Ivra::MultiplayManager::Instance().Players();
            const auto member = members.find(self.index);
            return member != members.end() && member->second->id == self.id && member->second->rank == news_;
        });
    }

    void Leave() { server_.Disconnect(); }
    // Takes what others say, and brings on its way what he has said.
    void Listen() {
        while (server_.Next()) {
        }
    }

private:
    bool Await(const std::function<bool()>& isSo) {
        for (int tries = 0; tries < 2000 && !isSo(); ++tries) {
            Listen();
            PlayScript::StepFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return isSo();
    }

    RoomRelay::RoomServer server_;
    const std::string screen_;
    const int32_t user_;
    int32_t news_ = 1000;
};

// What no honest client says. Both kinds of rooms have to bear it.
struct Lie {
    const char* what;
    std::function<void(Stranger& liar, const Stranger& other)> tell;

    static std::vector<Lie> All() {
        using Record = Stranger::Record;
        using Constants = Stranger::Constants;
        using PosChange = Ivra::Scenes::Map::Quest::Multi::Room::PosChange::MultiPosChangeData;
        const auto record = [](const char* what, void (*spoil)(Record&, const Record& other)) {
            return Lie{what, [spoil](Stranger& liar, const Stranger& other) {
                           Record told = Stranger::CopyOf(liar.self);
                           spoil(told, other.self);
                           liar.Tell(told);
                       }};
        };
        const auto command = [](const char* what, int32_t command, int32_t seat) {
            return Lie{what, [=](Stranger& liar, const Stranger&) { liar.Command(command, seat); }};
        };
        const auto call = [](const char* method, auto... arguments) {
            return Lie{method, [=](Stranger& liar, const Stranger&) { liar.Call(method, arguments...); }};
        };
        const int64_t host = Ivra::Util::Context::data().user->user_id;
        constexpr int32_t kMost = std::numeric_limits<int32_t>::max();
        return {
            record("no card", [](Record& told, const Record&) { told.cards->clear(); }),
            record("a card too many", [](Record& told, const Record&) { told.cards->resize(13); }),
            record("empty places", [](Record& told, const Record&) { told.cards->assign(12, nullptr); }),
            record("a hundred thousand cards", [](Record& told, const Record&) { told.cards->resize(100'000); }),
            record("a bonus that is none",
                   [](Record& told, const Record&) { told.cards->front()->limit_bonus.resize(3); }),
            record("endless points",
                   [](Record& told, const Record&) {
                       for (auto& card : *told.cards) card->hp = card->atk = card->lv = card->luk = kMost;
                   }),
            record("the reader's number",
                   [](Record& told, const Record&) { told.id = Ivra::Util::Context::data().user->user_id; }),
            record("another one's number", [](Record& told, const Record& other) { told.id = other.id; }),
            record("another one's place",
                   [](Record& told, const Record& other) { told.roomUserNo = other.roomUserNo; }),
            record("another one's seat", [](Record& told, const Record& other) { told.index = other.index; }),
            record("the host's seat", [](Record& told, const Record&) { told.index = 1; }),
            record("a second seat", [](Record& told, const Record&) { told.index = 4; }),
            record("no seat", [](Record& told, const Record&) { told.index = kMost; }),
            record("he is the host", [](Record& told, const Record&) { told.isMaster = true; }),
            record("another one is out",
                   [](Record& told, const Record& other) {
                       told = other;
                       told.isKicked = true;
                   }),
            record("the host is out",
                   [](Record& told, const Record&) {
                       told.roomUserNo = 1;
                       told.isKicked = true;
                   }),
            record("a long name", [](Record& told, const Record&) { told.name.assign(300'000, 'x'); }),
            record("too many stamps", [](Record& told, const Record&) { told.stamps.assign(100'000, 7); }),
            command("he comes to the host's seat", Constants::CMD_JOIN_EVENT, 1),
            command("he comes to another one's seat", Constants::CMD_JOIN_EVENT, 2),
            command("the host leaves", Constants::CMD_LEAVE_EVENT, 1),
            command("another one leaves", Constants::CMD_LEAVE_EVENT, 2),
            command("he becomes host", Constants::CMD_CHANGE_MASTER_EVENT, 1),
            call("SendAll_ReleaseBattleReady"),
            call("SendAll_BattleEntrySequence"),
            call("SendOthers_BattleEntry"),
            call("SendAll_BattleStart"),
            call("SendAll_PosChange", PosChange{900'003, {900'003, 900'002}, {3, 2}, {3, 2, 1, 4}, {1, 2, 3, 4}}),
            call("RpcDisplayStamp", kMost, -1),
            call("ReceiveGachaSessionId", 1),
            call("ReceivePlayGacha"),
            call("ReceiveGuestJoined", host),
            call("ReceiveGuestDone", host),
            call("ReceivePlayerChangeGachaScene", host),
        };
    }
};

// This client hosts a room. Whatever one of its guests says, the others stay who, what and where they are.
inline void BearALiar(Records& records, const std::string& screen) {
    Stranger other(records, screen, 900002, 2), liar(records, screen, 900003, 3);
    const auto describeOthers = [&liar] {
        std::string all;
        for (const auto& [seat, member] : Ivra::MultiplayManager::Instance().Players()) {
            if (seat == liar.self.index) continue;
            all += std::to_string(seat) + ": " + std::to_string(member->id) + ' ' + member->name + " with " +
                   std::to_string(member->deck->Length()) + " cards and " + std::to_string(member->deck->hpSum()) +
                   " points" + (member->isMaster ? ", host\n" : "\n");
        }
        return all;
    };
    const std::string before = describeOthers();
    for (const Lie& lie : Lie::All()) {
        SCOPED_TRACE(lie.what);
        lie.tell(liar, other);
        EXPECT_TRUE(liar.IsHeard());
        ASSERT_EQ(describeOthers(), before);
        other.Listen();
    }
    Ivra::Scenes::Battle::Nonsense nonsense(1);
    for (int i = 0; i < 100; ++i) liar.Tell(nonsense.Spoil(Stranger::CopyOf(liar.self)));
    EXPECT_TRUE(liar.IsHeard());
    EXPECT_EQ(describeOthers(), before);
    EXPECT_TRUE(other.IsHeard());

    liar.self.name = "<size=300>わるい\nなまえ</size>";
    EXPECT_TRUE(liar.IsHeard());
    EXPECT_EQ(Ivra::MultiplayManager::Instance().Players().at(3)->name, "size=300わる");
    liar.Leave();
    EXPECT_TRUE(other.IsHeard());
    EXPECT_EQ(Ivra::MultiplayManager::Instance().Players().size(), 2u);
}
