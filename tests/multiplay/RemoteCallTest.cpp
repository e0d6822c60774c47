#include <gmock/gmock.h>

#include "multiplay/battle_sync/ReplicationInfo.h"
#include "multiplay/session/PlayerReplicationInfo.h"
#include "multiplay/session/RemoteCall.h"

namespace Paper {

struct FourNumbers {
    int32_t a = 0, b = 0, c = 0, d = 0;
    RECORD(FourNumbers, a, b, c, d)
};

class Folder : public IVKT::Reflector::Receiver {
    REMOTE_METHODS(Paper::Folder, Fold, Press, Take, Rest)
public:
    std::vector<std::string> notes;

private:
    void Fold(bool isInward) { notes.push_back(isInward ? "in" : "out"); }
    void Press(int32_t count, const std::string& where) { notes.push_back(where + std::to_string(count)); }
    void Take(const FourNumbers& numbers) { notes.push_back("took " + std::to_string(numbers.d)); }
    void Rest() { notes.emplace_back("rest"); }
};

}  // namespace Paper

namespace {

using namespace Paper;
using namespace IVKT::Reflector;
using Ivra::MultiplayPacker;
using testing::ElementsAre;

enum class Fold : int32_t { Valley, Mountain, Reverse };

struct Sheet {
    int32_t width = 0;
    uint8_t shade = 0;
    int64_t id = 0;
    std::string name;
    Fold fold{};
    std::vector<int32_t> creases;
    std::shared_ptr<Sheet> inner;
    double ratio = 0;
    RECORD(Sheet, width, shade, id, name, fold, creases, inner, ratio)
};

// What goes over the wire must be the same for every client of a room.
TEST(RemoteCallTest, TravelsAsJson) {
    EXPECT_EQ(
        JsonSerializer::Serialize("Ivra.Scenes.Battle.Control", "RpcContinue", true),
        R"({"className":"Ivra.Scenes.Battle.Control","method":"RpcContinue","type":["System.Boolean"],"data":["True"]})");
    EXPECT_EQ(JsonSerializer::Serialize("Room", "SendPlayerData"),
              R"({"className":"Room","method":"SendPlayerData","type":[],"data":[]})");
    EXPECT_EQ(JsonSerializer::Serialize("Room", "Take", MultiplayPacker::Bytes{1, 2, 255}, -7, int64_t{1} << 40),
              R"({"className":"Room","method":"Take","type":["System.Byte[]","System.Int32","System.Int64"],)"
              R"("data":["1,2,255","-7","1099511627776"]})");
}

// Members may be anyone: what doesn't fit a method exactly never reaches it.
TEST(RemoteCallTest, ReachesOnlyMethodsThatItFits) {
    Folder folder;
    GameDataReciever receiver;
    receiver.AddEvent(folder);
    const std::string name = "Paper.Folder";
    const auto receive = [&](const std::string& text) { receiver.OnRecieveGameData({{}, {text, ""}}); };

    receive(JsonSerializer::Serialize(name, "Fold", true));
    receive(R"({"className":"Paper.Folder","method":"Fold","type":["System.Boolean"],"data":["false"]})");
    receive(JsonSerializer::Serialize(name, "Press", 3, std::string("edge, upper ")));
    receive(JsonSerializer::Serialize(name, "Take", FourNumbers{1, 2, 3, 4}));
    receive(JsonSerializer::Serialize(name, "Rest"));
    EXPECT_THAT(folder.notes, ElementsAre("in", "out", "edge, upper 3", "took 4", "rest"));

    folder.notes.clear();
    for (const std::string& text : {
             std::string(),
             std::string("no call"),
             std::string("[1,2]"),
             std::string("{}"),
             std::string(R"({"className":{},"method":[1],"type":3,"data":null})"),
             std::string(R"({"className":"Paper.Folder","method":"Fold","type":[],"data":["True"]})"),
             std::string(R"({"className":"Paper.Folder","method":"Fold","type":["System.Boolean"],"data":["1"]})"),
             JsonSerializer::Serialize(name, "Unfold"),
             JsonSerializer::Serialize("Paper.Cutter", "Rest"),
             JsonSerializer::Serialize(name, "Fold"),
             JsonSerializer::Serialize(name, "Fold", 1),
             JsonSerializer::Serialize(name, "Rest", 1),
             JsonSerializer::Serialize(name, "Take", MultiplayPacker::Bytes{0x84, 0xa1}),
             JsonSerializer::Serialize(name, "Take", Sheet{}),
         }) {
        receive(text);
    }
    EXPECT_THAT(folder.notes, testing::IsEmpty());

    receiver.RemoveEvent(folder);
    receive(JsonSerializer::Serialize(name, "Rest"));
    EXPECT_THAT(folder.notes, testing::IsEmpty());
}

TEST(MultiplayPackerTest, WritesTheShortestFormsOfEachKind) {
    EXPECT_THAT(MultiplayPacker::Pack(FourNumbers{200, -1, -33, 70000}),
                ElementsAre(0x84, 0xa1, 'a', 0xd1, 0x00, 0xc8, 0xa1, 'b', 0xff, 0xa1, 'c', 0xd0, 0xdf, 0xa1, 'd', 0xd2,
                            0x00, 0x01, 0x11, 0x70));
    EXPECT_THAT(MultiplayPacker::Pack(std::vector<uint8_t>{7, 200}), ElementsAre(0x92, 0x07, 0xcc, 0xc8));
    EXPECT_THAT(MultiplayPacker::Pack(Fold::Reverse), ElementsAre(0x81, 0xa7, 'v', 'a', 'l', 'u', 'e', '_', '_', 0x02));
    EXPECT_THAT(MultiplayPacker::Pack(std::string()), ElementsAre(0xc0));
}

TEST(MultiplayPackerTest, WritesTheRecordsOfABattleAsAgreed) {
    using namespace Ivra::Scenes::Battle;
    SentList<int32_t> list;
    for (const int32_t number : {7, 8, 9}) list.Add(number);
    EXPECT_THAT(MultiplayPacker::Pack(list),
                ElementsAre(0x83, 0xa6, '_', 'i', 't', 'e', 'm', 's', 0x94, 7, 8, 9, 0xc0, 0xa5, '_', 's', 'i', 'z',
                            'e', 3, 0xa8, '_', 'v', 'e', 'r', 's', 'i', 'o', 'n', 3));
    list._size = 1000;
    EXPECT_THAT(list.Items(), ElementsAre(7, 8, 9, 0));

    std::string ghost;
    for (const auto& field : Engine::FieldsOf<SelectedGhostReplicationInfo>().Fields()) ghost += field.name + " ";
    EXPECT_EQ(ghost, "playerIndex cardIndex prewordIndex wordIndex unit kana balloonMode ");

    EXPECT_FALSE(MultiplayPacker::Unpack<PlayerReplicationInfo>(MultiplayPacker::Pack(PlayerReplicationInfo()))->cards);
    Ivra::Util::CharaResumeData card;
    card.abilityEnableDicVal = {{true}};
    const auto packed = MultiplayPacker::Pack(card);
    const std::string_view bytes(reinterpret_cast<const char*>(packed.data()), packed.size());
    EXPECT_NE(bytes.find("abilityEnableDicVal\x91\xc3"), bytes.npos);
}

TEST(MultiplayPackerTest, ReadsBackWhatItWroteAndNothingLess) {
    Sheet sheet{-40000, 250, -(int64_t{1} << 40), std::string(40, 'x') + "折り紙", Fold::Mountain, {1, -2, 300}};
    sheet.ratio = 0.1;
    sheet.inner = std::make_shared<Sheet>(sheet);
    sheet.inner->creases.assign(70000, 5);
    const auto bytes = MultiplayPacker::Pack(sheet);
    const auto copy = MultiplayPacker::Unpack<Sheet>(bytes);
    ASSERT_TRUE(copy);
    EXPECT_EQ(MultiplayPacker::Pack(*copy), bytes);
    EXPECT_EQ(copy->inner->name, sheet.name);
    EXPECT_EQ(copy->id, sheet.id);

    EXPECT_FALSE(MultiplayPacker::Unpack<FourNumbers>(bytes));
    sheet.inner->creases.resize(3);
    const auto whole = MultiplayPacker::Pack(sheet);
    for (size_t length = 0; length < whole.size(); ++length)
        EXPECT_FALSE(MultiplayPacker::Unpack<Sheet>({whole.begin(), whole.begin() + length})) << length;
    // A list that claims four thousand million elements, and records within records without an end.
    EXPECT_FALSE(MultiplayPacker::Unpack<std::vector<int32_t>>({0xdd, 0xff, 0xff, 0xff, 0xff, 1}));
    MultiplayPacker::Bytes deep;
    for (int i = 0; i < 100'000; ++i) deep.insert(deep.end(), {0x81, 0xa5, 'i', 'n', 'n', 'e', 'r'});
    EXPECT_FALSE(MultiplayPacker::Unpack<Sheet>(deep));
}

}  // namespace
