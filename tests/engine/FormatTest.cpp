#include "engine/base/Format.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Engine;

namespace {

TEST(FormatTest, FillsPlaceholders) {
    struct Case {
        const char* format;
        FormatArguments arguments;
        const char* result;
    };
    const Case cases[] = {
        {"{1}-{0}-{1}", {"a", 2}, "2-a-2"},
        {"{{{0}}}", {"x"}, "{x}"},
        {"[{0,4}|{0,-4}]", {"かな"}, "[  かな|かな  ]"},
        {"{0:D2}:{1, 4:00}", {5, 7}, "05:  07"},
        {"{0} {1} {2} {3}", {true, 0.1f, 1e-7, Decimal::Scaled(150, 2)}, "True 0.1 1E-07 1.50"},
        {"{0:000}{1:000}", {"text", 7}, "text007"},
        {"icon_s_{0:0000000}.png", {1234}, "icon_s_0001234.png"},
        {"", {}, ""},
    };
    for (const Case& c : cases) EXPECT_EQ(Format(c.format, c.arguments), c.result);
    for (const char* broken :
         {"{", "}", "a{0", "{1}", "{}", "{x}", "{-1}", "{0,}", "{0:Q}", "{99999999999999999999}"}) {
        EXPECT_THROW(Format(broken, {1}), std::invalid_argument) << broken;
    }
}

TEST(FormatTest, WritesNumbersInTheirFormats) {
    struct Case {
        const char *number, *format, *result;
    };
    const Case cases[] = {
        {"7", "D3", "007"},
        {"-7", "D3", "-007"},
        {"1234567.125", "N2", "1,234,567.13"},
        {"2.5", "F0", "3"},
        {"-0.4", "F0", "0"},
        {"999.995", "F2", "1000.00"},
        {"0.125", "P1", "12.5 %"},
        {"4278190335", "x8", "ff0000ff"},
        {"10", "X2", "0A"},
        {"-1", "x", "ffffffff"},
        {"12345", "# ###", "12 345"},
        {"1234567", "# ###", "1234 567"},
        {"1234567", "# ### ###", "1 234 567"},
        {"5", "# ###", " 5"},
        {"0", "# ###", " "},
        {"1234.5", "#,##0.00", "1,234.50"},
        {"7", "0,000", "0,007"},
        {"1.25", "0.0#", "1.25"},
        {"1.5", "0.0#", "1.5"},
        {"2", "0.##", "2"},
        {"12.5", ".0", "12.5"},
        {"1234567", "#,##0,", "1,235"},
        {"0.256", "0%", "26%"},
        {"3", "'第'0'話'", "第3話"},
        {"-5", "0;(0);-", "(5)"},
        {"-5", "+0", "-+5"},
        {"0", "0;(0);なし", "なし"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(FormatNumber(Decimal::Parse(c.number).value(), c.format), c.result) << c.number << " in " << c.format;
    }
}

}  // namespace
