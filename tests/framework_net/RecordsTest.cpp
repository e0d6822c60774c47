/*
 * Checks how JSON becomes structures whose fields are named with RECORD. ReadAnswer fills one
 * server answer together with the fields of its base, and ReadRows reads a table as a list of
 * rows. The tests fix how missing, null and wrongly shaped values are treated in each case, since
 * the two differ. The last test feeds randomly damaged answers to the reader, to Data and to
 * ReadAnswer, where Error is the only exception that may come out.
 */
#include <gmock/gmock.h>

#include <random>

#include "framework/net/http/Response.h"
#include "framework/net/json/Data.h"
#include "framework/net/json/Records.h"

namespace {

using testing::ElementsAre;
using ZLKIT::Common::Json::Data;
using ZLKIT::Common::Json::Error;
using ZLKIT::Common::Json::Reader;
using ZLKIT::Common::Json::ReadRows;
using ZLKIT::Http::ReadAnswer;

struct Item {
    // The braces give each number a value of zero, which is what remains when the JSON lacks the
    // field.
    int32_t item_id{};
    std::string msg;
    RECORD(Item, item_id, msg)
};

struct Answer : ZLKIT::Http::Response {
    int32_t number{};
    int64_t wide{};
    char16_t letter{};
    bool flag{};
    float rate{};
    std::string text;
    std::shared_ptr<Item> item;
    std::vector<std::shared_ptr<Item>> items;
    std::optional<std::vector<int32_t>> ids;
    std::vector<std::string> texts;
    // Not named in RECORD, because it holds the whole text of the answer rather than a field of
    // it.
    std::string json_response;
    RECORD(Answer, number, wide, letter, flag, rate, text, item, items, ids, texts)
};

TEST(Answers, FillTheirFieldsByName) {
    // The "res_code" inside "unknown" must not reach the answer: the whole unknown value is
    // skipped, and the -8 further on counts. Fields may come in any order, and numbers may be
    // quoted.
    const std::string text = R"({"unknown":{"res_code":9,"a":[1,{"b":[]}]},"texts":["a",null],"ids":[1,null,3],
        "items":[{"item_id":1},null,{"item_id":"3","msg":"own","other":[{}]}],"item":{"msg":null,"item_id":2.9},
        "text":5,"rate":"0.5","flag":1,"letter":12354,"wide":5000000000,"number":1,"number":4294967298,
        "res_code":"-8","msg":"x","client_wait":0.5,"server_time":1700000000000,"chat_enable":true})";
    const auto answer = ReadAnswer<Answer>(text);
    EXPECT_EQ(answer->number, 2);  // the later value, cut to 32 bits
    EXPECT_EQ(answer->wide, 5'000'000'000);
    EXPECT_EQ(answer->letter, u'あ');
    EXPECT_TRUE(answer->flag);
    EXPECT_EQ(answer->rate, 0.5f);
    EXPECT_EQ(answer->text, "5");
    ASSERT_TRUE(answer->item);
    // Numbers with a fraction are cut for integer fields, so 2.9 gives 2.
    EXPECT_EQ(answer->item->item_id, 2);
    EXPECT_EQ(answer->item->msg, "null");
    ASSERT_EQ(answer->items.size(), 2u);  // no null: whoever reads a list may trust it
    EXPECT_EQ(answer->items[1]->item_id, 3);
    EXPECT_EQ(answer->items[1]->msg, "own");
    // In a list of numbers null becomes 0 and keeps its place, while a list of records drops it.
    // In a list of texts it becomes the text "null".
    EXPECT_THAT(*answer->ids, ElementsAre(1, 0, 3));
    EXPECT_THAT(answer->texts, ElementsAre("a", "null"));
    EXPECT_EQ(answer->res_code, -8);
    EXPECT_EQ(answer->msg, "x");
    EXPECT_EQ(answer->client_wait, 0.5f);
    EXPECT_EQ(answer->server_time, 1'700'000'000'000);
    EXPECT_TRUE(answer->chat_enable);
    EXPECT_EQ(answer->json_response, text);
}

TEST(Answers, KeepFieldsWhoseValuesHaveAnotherShape) {
    const auto answer =
        ReadAnswer<Answer>(R"({"ids":null,"items":{"item_id":1},"item":[1,2],"texts":"x","chat_enable":1,"number":7})");
    // Null leaves the optional list unset, whereas the empty list further down sets it. Callers
    // can tell "not sent" from "nothing in it".
    EXPECT_FALSE(answer->ids);
    EXPECT_TRUE(answer->items.empty());
    EXPECT_FALSE(answer->item);
    EXPECT_TRUE(answer->texts.empty());
    // The number 1 isn't enough here, although it made `flag` true in the test above; this field
    // takes a JSON boolean.
    EXPECT_FALSE(answer->chat_enable);
    // The fields before it had the wrong shape and were passed over whole, so reading found this
    // one at the right place.
    EXPECT_EQ(answer->number, 7);
    EXPECT_TRUE(ReadAnswer<Answer>(R"({"ids":[]})")->ids);
    // A list for a plain number is an error, unlike the mismatches above. So are texts that are
    // cut off, empty or no object.
    for (const char* text : {R"({"number":[1]})", R"({"number":1)", R"({"items":[{"item_id":1)", "", "5"}) {
        EXPECT_THROW(ReadAnswer<Answer>(text), Error) << text;
    }
}

TEST(MasterRows, AreReadAsAWholeTable) {
    const auto rows = ReadRows<Item>("[{\"item_id\":1,\"msg\":\"a\"},\n{\"msg\":null,\"x\":{},\"item_id\":2}]");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].msg, "a");
    EXPECT_EQ(rows[1].item_id, 2);
    // In a row, null leaves the field as it was, while the same null in an answer gives the text
    // "null".
    EXPECT_EQ(rows[1].msg, "");  // no value, not the text of an answer's null
    EXPECT_TRUE(ReadRows<Item>("[]").empty());
    // A table must be a complete list: another kind of value, a missing "]" or an unreadable row
    // throws, and no partial table is returned.
    for (const char* text : {"{}", "", "[{\"item_id\":1}", "[{\"item_id\":1},?]"}) {
        EXPECT_THROW(ReadRows<Item>(text), Error) << text;
    }
}

// Damages a good answer in many ways. Whatever comes out, reading must end and stay inside its memory; the sanitizers
// watch over the latter. FUZZ_SECONDS makes it go on for longer.
TEST(Answers, SurviveDamagedTexts) {
    const std::string good =
        R"({"res_code":0,"text":"a\u3042\ud83d\ude00\n","items":[{"item_id":-1.5e3},null],"ids":[1,2],"x":{"y":['a',/**/true]}})";
    const std::string_view pieces[] = {"{",  "}",  "[", "]", "\"", "\\",   "\\u", "'",
                                       "/*", "//", "-", ".", "e",  "null", ","};
    const char* seconds = std::getenv("FUZZ_SECONDS");
    const auto end =
        std::chrono::steady_clock::now() + std::chrono::milliseconds(seconds ? std::atoi(seconds) * 1000 : 200);
    // The fixed seed gives the same damages in the same order in each run; only their number
    // depends on the time.
    std::mt19937 random(1);
    // Gives 0 to limit - 1. The limit must not be 0, since 0 - 1 would wrap to the largest size.
    const auto below = [&](size_t limit) { return std::uniform_int_distribution<size_t>(0, limit - 1)(random); };
    while (std::chrono::steady_clock::now() < end) {
        std::string text = good;
        // From none to five damages, so some texts stay good. Each erases seven characters at
        // most, far fewer than the text has, so it never gets empty here.
        for (size_t i = below(6); i > 0; --i) {
            const size_t place = below(text.size());
            switch (below(4)) {
                case 0:
                    text[place] = static_cast<char>(below(256));
                    break;
                case 1:
                    text.insert(place, pieces[below(std::size(pieces))]);
                    break;
                case 2:
                    text.erase(place, below(8));
                    break;
                default:
                    // Repeats a piece of the text elsewhere, which gives doubled names and
                    // brackets that don't match.
                    text.insert(place, text.substr(below(text.size()), below(20)));
            }
        }
        // Half of the texts are cut as well, at any length from nothing to the whole.
        if (below(2)) text.resize(below(text.size() + 1));
        // In memory of its own exact size, so that a single byte too far is noticed.
        const std::vector<char> exact(text.begin(), text.end());
        const std::string_view view(exact.data(), exact.size());
        try {
            Reader reader(view);
            reader.SkipValue();
            Data::CreateFromJsonText(view);
        } catch (const Error&) {
        }
        // A block of its own, so that an error in the reader above doesn't keep ReadAnswer from
        // being tried.
        try {
            ReadAnswer<Answer>(text);
        } catch (const Error&) {
        }
    }
}

}  // namespace
