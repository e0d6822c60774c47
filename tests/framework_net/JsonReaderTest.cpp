/*
 * Checks the JSON reader and its tokens from small texts alone, without files or a network.
 * Tokens() turns a whole text into one line, so the first test can hold a table of inputs and
 * expected lines. The other tests call the reader directly: how it behaves at a character it can't
 * read, how it skips a value, and how one token converts to numbers, booleans and text.
 */
#include <gmock/gmock.h>

#include "framework/net/json/Reader.h"

namespace {

using ZLKIT::Common::Json::Error;
using ZLKIT::Common::Json::Reader;
using ZLKIT::Common::Json::Token;
using Type = Token::Type;

// The tokens of a text in short: brackets as they are, values as their texts, "!" for Invalid and "throws" for an
// error.
std::string Tokens(std::string_view text) {
    Reader reader(text);
    std::string all;
    try {
        // The bound keeps a reader that never reaches End from hanging the test; after 50 tokens
        // the result ends in "..." and matches no case.
        for (int i = 0; i < 50; ++i) {
            const Token token = reader.GetToken();
            switch (token.type) {
                case Type::End:
                    return all;
                case Type::Invalid:
                    // Stop here, because the reader stays at what it can't read and would give
                    // Invalid again each time.
                    return all + "!";
                case Type::ObjectBegin:
                    all += "{ ";
                    break;
                case Type::ObjectEnd:
                    all += "} ";
                    break;
                case Type::ArrayBegin:
                    all += "[ ";
                    break;
                case Type::ArrayEnd:
                    all += "] ";
                    break;
                case Type::Floating:
                    // The "f" tells 2.5e3, read as the floating "f2500", from the integer 2500,
                    // whose text is the same.
                    all += "f";
                    [[fallthrough]];
                default:
                    all += token.String() + " ";
            }
        }
    } catch (const Error&) {
        return all + "throws";
    }
    return all + "...";
}

TEST(JsonReader, GivesTheTokensOfAText) {
    // Integers must fit 64 bits: 9223372036854775807 passes, one more throws. An exponent needs a
    // point before it, so 1e5 throws while 2.5e3 is read. Floating values beyond the range stop at
    // the largest double, and their texts carry 15 digits. Text in single quotes gives the number
    // of its last character: 'xあ' is 12354, and '' is 0.
    const std::pair<std::string, std::string> cases[] = {
        {R"({"a":1,"b":[true,null],"c":"x"})", "{ a 1 b [ true null ] c x } "},
        {"\xEF\xBB\xBF[1]", "[ 1 ] "},
        {"\u00EF\u00BB\u00BF[1]", "[ 1 ] "},
        {"1 // one\n/* two\n */ 2 /* open", "1 2 "},
        {"/", "!"},
        {"1.50 -7 2.5e3 1.5E-2 -0.25 123456789012345678", "f1.5 -7 f2500 f0.015 f-0.25 123456789012345678 "},
        {"9223372036854775807 -9223372036854775808", "9223372036854775807 -9223372036854775808 "},
        {"0.1234567890123456789 1234567890123456.5", "f0.123456789012346 f1.23456789012346E+15 "},
        {"1.0e999 -1.0e999 1.0e-999", "f1.79769313486232E+308 f-1.79769313486232E+308 f0 "},
        {"9223372036854775808", "throws"},
        {"1e5", "throws"},
        {"-", "throws"},
        {"1-2", "throws"},
        {"1.2.3", "throws"},
        {".5", "!"},
        {"nullx", "null !"},
        {"tru", "!"},
        {R"("" "a\u3042b" "\"\/\\\b\f\n\r\t")", " aあb \"/\\\b\f\n\r\t "},
        {R"("\ud83d\ude00|\ud83d|\ude00|\ud83d\u0041")", "😀|\uFFFD|\uFFFD|\uFFFDA "},
        {R"("a\q")", "!"},
        {R"("a\u12)", "!"},
        {R"("a\uああ)", "!"},  // four characters are wanted, not four bytes
        {R"("a\u12x4")", "throws"},
        {"\"cut off", "!"},
        {"\"cut off\\", "!"},
        {R"('a' '' '\n' 'xあ')", "97 0 10 12354 "},
        {R"('\u0041')", "!"},
        {"'a", "!"},
    };
    for (const auto& [text, tokens] : cases) EXPECT_EQ(Tokens(text), tokens) << text;
}

TEST(JsonReader, StaysWhereItCannotRead) {
    Reader reader("[?]");
    reader.GetToken();
    EXPECT_FALSE(reader.IsError);
    // Asking again must neither move past the "?" nor reach the "]" behind it.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(reader.GetToken().type, Type::Invalid);
    EXPECT_TRUE(reader.IsError);
}

TEST(JsonReader, SkipsAValueWithAllThatItHolds) {
    const std::pair<std::string, std::string> cases[] = {
        {R"({"x":[1,{"y\n":2}],"z":3} "next")", "next"},
        {"5, 6", "6"},
    };
    for (const auto& [text, next] : cases) {
        Reader reader(text);
        // In "5, 6" only the 5 is skipped; the comma is left to the next GetToken, which passes
        // over it and gives 6.
        reader.SkipValue();
        EXPECT_EQ(reader.GetToken().String(), next);
    }
    Reader cutOff(R"({"x":[1)");
    // The array and the object are never closed, so skipping has to stop at the end of the text.
    cutOff.SkipValue();
    EXPECT_EQ(cutOff.GetToken().type, Type::End);
}

TEST(JsonToken, ConvertsBetweenTextsNumbersAndBooleans) {
    struct Case {
        std::string text;
        int64_t asLong;
        double asDouble;
        bool asBool;
        std::string asText;
    };
    // A quoted "1.5" is no integer and gives 0 as Long, while the number 2.9 is cut towards zero,
    // to 2. 1.0e300 stops at INT64_MAX. Numbers other than 0 are true, but the quoted "12" is
    // false.
    const Case cases[] = {
        {R"("12")", 12, 12, false, "12"},
        {R"(" -7 ")", -7, -7, false, " -7 "},
        {R"("abc")", 0, 0, false, "abc"},
        {R"("1.5")", 0, 1.5, false, "1.5"},
        {R"(" TRUE")", 0, 0, true, " TRUE"},
        {"true", 1, 1, true, "true"},
        {"null", 0, 0, false, "null"},
        {"2.9", 2, 2.9, true, "2.9"},
        {"-2.9", -2, -2.9, true, "-2.9"},
        {"1.0e300", INT64_MAX, 1e300, true, "1E+300"},
        {"0", 0, 0, false, "0"},
        {"?", 0, 0, false, ""},
    };
    for (const Case& c : cases) {
        // The reader is gone after this line, so the token must answer without it.
        const Token token = Reader(c.text).GetToken();
        EXPECT_EQ(token.Long(), c.asLong) << c.text;
        EXPECT_EQ(token.Double(), c.asDouble) << c.text;
        EXPECT_EQ(token.Bool(), c.asBool) << c.text;
        EXPECT_EQ(token.String(), c.asText) << c.text;
    }
    // 4294967297 is 2^32 + 1, and Int keeps the low 32 bits, which leaves 1.
    const Token wide = Reader("4294967297").GetToken();
    EXPECT_EQ(wide.Int(), 1);
    EXPECT_EQ(wide.Long(), 4294967297);
    EXPECT_THROW(Reader("[").GetToken().Int(), Error);
    EXPECT_THROW(Reader("").GetToken().String(), Error);
}

}  // namespace
