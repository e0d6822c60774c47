/*
 * Reads JSON text into a tree of `Data` nodes and into records, and marks the line between what is
 * tolerated and what is refused. `Maker` reports bad text through its flag, while
 * `CreateFromJsonText` hands back the finished tree. Using a node as the wrong kind throws
 * `Error`, as does a value that does not fit its member. The later tests build nodes by hand and
 * fill records by member name.
 */
#include <gmock/gmock.h>

#include "framework/net/json/Data.h"

namespace {

using ZLKIT::Common::Json::Data;
using ZLKIT::Common::Json::Error;
using ZLKIT::Common::Json::Maker;
using ZLKIT::Common::Json::Type;

TEST(JsonData, HoldsADocument) {
    const auto document = Data::CreateFromJsonText(R"({"z":[1,2.5,"x",true,null],"a":{"b":"c"},"z2":0,"a":7})");
    ASSERT_TRUE(document);
    std::vector<std::string> names;
    for (const auto& [name, node] : document->Dict()) names.push_back(name);
    // A repeated name keeps its first place in the order, before "z2", although its value is
    // replaced.
    EXPECT_THAT(names, testing::ElementsAre("z", "a", "z2"));
    EXPECT_EQ(document->Find("a")->Int(), 7);  // the later value of a repeated name

    std::vector<Type> types;
    for (const auto& node : document->Find("z")->List()) types.push_back(node->JsonType());
    // A null in the text becomes a node of type `Invalid`; it still takes up its place in the
    // list.
    EXPECT_THAT(types, testing::ElementsAre(Type::Integer, Type::Floating, Type::String, Type::Boolean, Type::Invalid));
    EXPECT_TRUE(Data::IsNullOrInvalid((*document->Find("z"))[4]));
}

TEST(JsonData, IsStricterThanTheReader) {
    // Asks for both signs, since a text without any value also fails in `Make` but does not set
    // the flag, as the third list shows.
    const auto isError = [](std::string_view text) {
        Maker maker;
        return !maker.Make(text) && maker.IsError;
    };
    for (const char* text :
         {R"({"a" 1})", R"({"a":1 "b":2})", R"({,"a":1})", R"({"a":,})", R"({1:2})", R"({"a"::1})", R"({"a":1:"b":2})",
          "[1 2]", "[,1]", "[1:2]", "[1,,2]", "[1}", "{]", "[", R"({"a":)", "?"}) {
        EXPECT_TRUE(isError(text)) << text;
    }
    // Tolerated are a comma before the closing bracket, comments, and anything that follows the
    // first complete value.
    for (const char* text : {"{}", R"({"a":1,})", "[]", "[1,]", "[1] and more", "/**/ 5", R"({"a" /**/ : 1})"}) {
        EXPECT_TRUE(Data::CreateFromJsonText(text)) << text;
    }
    for (const char* text : {"", " ", "}", ",1", ":"}) {
        Maker maker;
        EXPECT_FALSE(maker.Make(text) || maker.IsError) << text;
    }
    // Texts of other players must not exhaust the stack.
    EXPECT_TRUE(isError(std::string(1'000'000, '[')));
    // A hundred levels still pass, so the limit on nesting lies somewhere above that.
    EXPECT_TRUE(Data::CreateFromJsonText(std::string(100, '[') + std::string(100, ']')));
}

TEST(JsonData, TakesTheKindOfItsFirstUse) {
    Data object;
    // Access by name turns the empty node into an object and adds the entry. `Find` leaves the
    // count as it is, and `Pickout` takes the entry out.
    object["b"];
    EXPECT_EQ(object.Count(), 1u);
    EXPECT_FALSE(object.Find("c"));
    EXPECT_EQ(object.Count(), 1u);
    EXPECT_TRUE(object.Pickout("b"));
    EXPECT_EQ(object.Count(), 0u);

    Data list;
    // Index 3 makes the node an array and fills it up to that place, hence four elements.
    list[3];
    EXPECT_EQ(list.JsonType(), Type::Array);
    EXPECT_EQ(list.Count(), 4u);
    EXPECT_THROW(list.Dict(), Error);
    EXPECT_THROW(list.Int(), Error);
    EXPECT_THROW(Data("text").Add("name", nullptr), Error);

    Data scalar;
    // A scalar converts on reading: the text "5" gives 5, and 2.7 loses its fraction and gives 2.
    EXPECT_EQ(scalar.SetString("5").Int(), 5);
    EXPECT_EQ(scalar.SetDouble(2.7).Long(), 2);
    EXPECT_EQ(scalar.SetBool(true).String(), "true");
    EXPECT_EQ(scalar.SetNull().String(), "null");
}

NAMED_ENUM(Colour, Red, Green = 5)

struct Part {
    // The start value differs from 0, so a missing id can be told from one that was read as zero.
    int32_t id = -1;
    std::string name;
    RECORD(Part, id, name)
};

struct Whole {
    int64_t big{};
    double wide{};
    float narrow{};
    bool flag{};
    Colour colour{};
    Part part;
    std::shared_ptr<Part> shared;
    std::vector<Part> parts;
    RECORD(Whole, big, wide, narrow, flag, colour, part, shared, parts)
};

TEST(JsonData, FillsRecordsByName) {
    // A number may come as text, and names that the record does not have are passed over.
    const auto part = Data::ToObject<Part>(R"({"id":"7","name":"n","extra":1})");
    ASSERT_TRUE(part);
    EXPECT_EQ(part->id, 7);
    EXPECT_EQ(part->name, "n");

    // 5000000000 needs more than 32 bits, the enum comes by its name, and the null in the middle
    // of the list still yields an element, so "x" stays at index 2.
    const auto whole = Data::ToObject<Whole>(R"({"big":5000000000,"wide":1.25,"narrow":"0.5","flag":true,
        "colour":"Green","part":"{\"id\":3}","shared":{"id":4},"parts":[{"id":5},null,{"name":"x"}]})");
    ASSERT_TRUE(whole && whole->shared);
    EXPECT_EQ(whole->big, 5'000'000'000);
    EXPECT_EQ(whole->wide, 1.25);
    EXPECT_EQ(whole->narrow, 0.5f);
    EXPECT_TRUE(whole->flag);
    EXPECT_EQ(whole->colour, Colour::Green);
    EXPECT_EQ(whole->part.id, 3);  // a record may come as the text of its own document
    EXPECT_EQ(whole->shared->id, 4);
    ASSERT_EQ(whole->parts.size(), 3u);
    EXPECT_EQ(whole->parts[2].name, "x");

    // A document that is no object gives no record. A value that does not fit its member throws
    // instead: 1.5 is not cut down to an integer here, although `Long()` does so with 2.7.
    EXPECT_FALSE(Data::ToObject<Part>("null"));
    EXPECT_FALSE(Data::ToObject<Part>("[1]"));
    EXPECT_THROW(Data::ToObject<Part>(R"({"id":1.5})"), Error);
    EXPECT_THROW(Data::ToObject<Whole>(R"({"colour":"Blue"})"), Error);
}

}  // namespace
