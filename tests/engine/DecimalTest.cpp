/*
 * Tests Decimal, a number with a whole coefficient of up to 96 bits and at most 28 decimal places.
 * The values go in and are mostly compared as text, because text also shows the number of places,
 * which a comparison by value ignores. Results that don't fit are rounded once, with ties going to
 * the even neighbour, and it is an overflow only if the whole part has no room. Conversion to
 * integers stops at the limits instead, and parsing gives nothing for text that is no number in
 * range.
 */
#include "engine/base/Decimal.h"

#include <gtest/gtest.h>

#include <cmath>
#include <stdexcept>

using Engine::Decimal;

namespace {

// Text that can't be read makes value throw, so a mistyped case fails instead of counting as a
// result.
Decimal D(const char* text) { return Decimal::Parse(text).value(); }

// This is 2^96 - 1, the largest coefficient there is.
const char* const kLargest = "79228162514264337593543950335";

// The results were computed with exact fractions, apart from this code.
TEST(DecimalTest, ResultsAreExactOrRoundedOnceTiesToEven) {
    struct Case {
        const char* a;
        char operation;
        const char* b;
        const char* result;
    };
    // The cases sit at the edges of the coefficient. 7922816251426433759354395033.5 uses all of it
    // with one place, so adding 0.1 must give up that place, and 33.6 at the end becomes 34.
    // Taking 0.05 from ...33.4 leaves ...33.35, a tie that goes back to the even 4. In a product,
    // 15 units at the 29th place are 1.5 at the 28th and become 2, while 5 units are a tie and
    // become 0. -200 / 3 has only 27 places, since a 28th would need a coefficient of 30 digits.
    const Case cases[] = {
        {"1.5", '+', "0.25", "1.75"},
        {"1.00", '-', "1", "0.00"},
        {"-0.3", '+', "0.1", "-0.2"},
        {kLargest, '+', "0.5", "overflow"},  // a tie, and the even neighbour is one too large
        {kLargest, '+', "0.4999999999999999999999999999", kLargest},
        {"79228162514264337593543950334", '+', "0.5", "79228162514264337593543950334"},
        {"7922816251426433759354395033.5", '+', "0.05", "7922816251426433759354395034"},
        {"7922816251426433759354395033.4", '-', "0.05", "7922816251426433759354395033.4"},
        {"7922816251426433759354395033.5", '+', "0.1", "7922816251426433759354395034"},
        {kLargest, '+', "1", "overflow"},

        {"10", '*', "1.1", "11.0"},
        {"-1.50", '*', "2", "-3.00"},
        {"0", '*', "-1", "0"},
        {"0.00000000000001", '*', "0.00000000000001", "0.0000000000000000000000000001"},
        {"0.00000000000005", '*', "0.000000000000001", "0.0000000000000000000000000000"},
        {"0.00000000000015", '*', "0.000000000000001", "0.0000000000000000000000000002"},
        {"0.3333333333333333333333333333", '*', "3", "0.9999999999999999999999999999"},
        {"0.3333333333333333333333333333", '*', "0.6666666666666666666666666667", "0.2222222222222222222222222222"},
        {"12345678901234567890", '*', "98765432.10987654321", "1219326311370217952237463801.1"},
        {kLargest, '*', "1.1", "overflow"},

        {"2", '/', "3", "0.6666666666666666666666666667"},
        {"20", '/', "3", "6.6666666666666666666666666667"},
        {"-200", '/', "3", "-66.666666666666666666666666667"},
        {"125", '/', "100", "1.25"},
        {"1.00", '/', "2", "0.50"},
        {"1", '/', "0.0000000000000000000000000001", "10000000000000000000000000000"},
        {"1", '/', "64", "0.015625"},
        {"12345", '/', "30001", "0.4114862837905403153228225726"},
        {"18446744073709551615", '/', "7", "2635249153387078802.1428571429"},
        {kLargest, '/', "3", "26409387504754779197847983445"},
        {"1", '/', kLargest, "0.0000000000000000000000000000"},
        {"1", '/', "0.00", "by zero"},
    };
    for (const Case& c : cases) {
        std::string result;
        try {
            const Decimal a = D(c.a), b = D(c.b);
            // The operation is one of four, and what is none of the first three counts as a
            // division.
            result = (c.operation == '+'   ? a + b
                      : c.operation == '-' ? a - b
                      : c.operation == '*' ? a * b
                                           : a / b)
                         .ToString();
        } catch (const std::overflow_error&) {
            result = "overflow";
        } catch (const std::domain_error&) {
            result = "by zero";
        }
        EXPECT_EQ(result, c.result) << c.a << ' ' << c.operation << ' ' << c.b;
    }
}

TEST(DecimalTest, ComparesByValue) {
    EXPECT_EQ(D("1.0"), D("1.00"));
    EXPECT_EQ(D("-0.0"), 0);
    EXPECT_LT(D("-2"), D("-1.999"));
    // Brought to the same number of places, these two would need far more than 96 bits.
    EXPECT_GT(D(kLargest), D("0.0000000000000000000000000001"));
    EXPECT_LT(D("-79228162514264337593543950335"), D("-1.5"));
    EXPECT_GT(D("1.01"), 1);
    EXPECT_EQ(Decimal(UINT64_MAX).ToString(), "18446744073709551615");
    // The positive counterpart of INT64_MIN does not fit into an int64_t, so a plain negation
    // would overflow.
    EXPECT_EQ(Decimal(INT64_MIN).ToString(), "-9223372036854775808");
}

TEST(DecimalTest, RoundsTheWayItIsAsked) {
    struct Case {
        const char *number, *ceiling, *truncated, *rounded;
    };
    // Ceiling goes up, so -2.5 becomes -2; Truncate goes towards zero; Round sends 2.5 to 2 and
    // 3.50 to 4. The places are dropped from the text, and -0.4 leaves no minus before the 0.
    for (const Case& c : {Case{"2.5", "3", "2", "2"}, Case{"-2.5", "-2", "-2", "-2"}, Case{"3.50", "4", "3", "4"},
                          Case{"-0.4", "0", "0", "0"}, Case{"7.00", "7", "7", "7"},
                          Case{"0.0000000000000000000000000001", "1", "0", "0"}}) {
        const Decimal number = D(c.number);
        EXPECT_EQ(number.Ceiling().ToString(), c.ceiling) << c.number;
        EXPECT_EQ(number.Truncate().ToString(), c.truncated) << c.number;
        EXPECT_EQ(number.Round().ToString(), c.rounded) << c.number;
    }
    EXPECT_EQ(D("-1.239").Truncate(2).ToString(), "-1.23");
    EXPECT_EQ(D("1.225").Round(2).ToString(), "1.22");
    // Asking for more places than there are adds no zeros.
    EXPECT_EQ(D("1.5").Truncate(3).ToString(), "1.5");
}

TEST(DecimalTest, ConvertsWithoutWrapping) {
    // One past the limit stays at the limit instead of wrapping round to the other end.
    EXPECT_EQ(D("2147483648").ToInt32(), INT32_MAX);
    EXPECT_EQ(D("-2147483649").ToInt32(), INT32_MIN);
    EXPECT_EQ(D("-1.99").ToInt32(), -1);
    EXPECT_EQ(D(kLargest).ToInt32(), INT32_MAX);
    EXPECT_EQ(D("-9223372036854775809").ToInt64(), INT64_MIN);

    // As a float this is slightly more than 0.1, and the digits beyond its precision must not show
    // up.
    EXPECT_EQ(Decimal(0.1f).ToString(), "0.1");
    EXPECT_EQ(Decimal(1.1).ToString(), "1.1");
    EXPECT_EQ(Decimal(-1e20).ToString(), "-100000000000000000000");
    // A double is taken with 15 significant digits, which is why the threes end there.
    EXPECT_EQ(Decimal(1.0 / 3).ToString(), "0.333333333333333");
    EXPECT_EQ(Decimal(0.f).ToString(), "0");
    EXPECT_EQ(Decimal(1e-40), 0);
    EXPECT_THROW(Decimal(1e29), std::overflow_error);
    // NaN has no value to round to and is reported like a number that is too large.
    EXPECT_THROW(Decimal(std::nan("")), std::overflow_error);
}

TEST(DecimalTest, ReadsOnlyNumbers) {
    // The long number is 2^96, one more than the largest, and is refused rather than rounded.
    for (const char* text : {"", "-", ".", "1.2.3", "1e5", " 1", "1 ", "79228162514264337593543950336", "0x1"}) {
        EXPECT_FALSE(Decimal::Parse(text)) << text;
    }
    EXPECT_EQ(D("+.50").ToString(), "0.50");
    EXPECT_EQ(D("0.00000000000000000000000000005").ToString(), "0.0000000000000000000000000000");
    // Without the last 1 this would be the tie above and give 0. A digit far beyond the 28 places
    // still decides, so the parser must not drop the rest unseen.
    EXPECT_EQ(D("0.000000000000000000000000000050000000000000000000000000000000000000001").ToString(),
              "0.0000000000000000000000000001");
    EXPECT_EQ(Decimal::Scaled(-125, 2).ToString(), "-1.25");
}

}  // namespace
