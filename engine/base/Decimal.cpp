#include "engine/base/Decimal.h"

#include <algorithm>
#include <array>
#include <bit>
#include <boost/multiprecision/cpp_int.hpp>
#include <charconv>
#include <cmath>
#include <limits>
#include <stdexcept>

namespace Engine {

namespace {

using Mantissa = unsigned __int128;
// For the few results that don't fit into 128 bits on their way.
using Wide = boost::multiprecision::uint512_t;

constexpr int kMostPlaces = 28;
// One more than a result can have, so that a quotient gets rounded where it belongs.
constexpr int kPlacesOfQuotient = kMostPlaces + 1;
constexpr int kMostDigits = 38;  // that 128 bits always hold
constexpr int kMantissaBits = 96;
constexpr Mantissa kLargest = (static_cast<Mantissa>(1) << kMantissaBits) - 1;

constexpr std::array<Mantissa, 39> kPowersOfTen = [] {
    std::array<Mantissa, 39> powers{1};
    for (size_t i = 1; i < powers.size(); ++i) powers[i] = powers[i - 1] * 10;
    return powers;
}();

template <class Whole>
Whole PowerOfTen(int exponent) {
    if constexpr (std::is_same_v<Whole, Mantissa>) {
        return kPowersOfTen[exponent];
    } else {
        return boost::multiprecision::pow(Whole(10), static_cast<unsigned>(exponent));
    }
}

int BitLength(Mantissa number) {
    const auto high = static_cast<uint64_t>(number >> 64);
    return high ? 128 - std::countl_zero(high) : 64 - std::countl_zero(static_cast<uint64_t>(number));
}

int BitLength(const Wide& number) { return number == 0 ? 0 : static_cast<int>(msb(number)) + 1; }

// How many of the last digits must go at the least before the number fits into a mantissa.
int DigitsTooMany(int bitLength) {
    constexpr double digitsPerBit = 0.30102999566398120;
    return bitLength <= kMantissaBits ? 0 : static_cast<int>((bitLength - 1 - kMantissaBits) * digitsPerBit) + 1;
}

// number / divisor to the nearest, ties to even. The divisor is a power of ten. `hasRest` tells that the true number
// lies a little above `number`, by less than 1.
template <class Whole>
Whole DivideRounded(const Whole& number, const Whole& divisor, bool hasRest = false) {
    Whole quotient = number / divisor;
    const Whole rest = number - quotient * divisor;
    const Whole half = divisor / 2;
    const bool isOdd = (quotient & 1) != 0;
    if (rest > half || (rest == half && (hasRest || isOdd))) quotient += 1;
    return quotient;
}

// The digits of a floating-point number, rounded to `significant` ones: digits / 10^places, where `places` may be
// negative.
struct FloatDigits {
    uint64_t digits = 0;
    int places = 0;
};

template <class T>
FloatDigits ReadFloat(T value, int significant) {
    char text[32];  // "1.250000e+00"
    const auto written =
        std::to_chars(text, std::end(text), std::abs(value), std::chars_format::scientific, significant - 1);
    const char* letter = std::find(text, written.ptr, 'e');
    FloatDigits read;
    for (const char* c = text; c != letter; ++c) {
        if (*c != '.') read.digits = read.digits * 10 + static_cast<uint64_t>(*c - '0');
    }
    int exponent = 0;
    std::from_chars(letter + (letter[1] == '+' ? 2 : 1), written.ptr, exponent);
    read.places = significant - 1 - exponent;
    while (read.digits != 0 && read.digits % 10 == 0) {
        read.digits /= 10;
        --read.places;
    }
    return read;
}

}  // namespace

template <class Whole>
Decimal Decimal::Fit(const Whole& mantissa, int places, bool isNegative, bool hasRest) {
    if (places <= kMostPlaces && mantissa <= kLargest) return {static_cast<Mantissa>(mantissa), places, isNegative};
    // Each try cuts the full number, so that it is rounded only once.
    for (int cut = std::max(places - kMostPlaces, DigitsTooMany(BitLength(mantissa))); cut <= places; ++cut) {
        const Whole kept = DivideRounded(mantissa, PowerOfTen<Whole>(cut), hasRest);
        if (kept <= kLargest) return {static_cast<Mantissa>(kept), places - cut, isNegative};
    }
    throw std::overflow_error("a decimal number grew too large");
}

template <class T>
Decimal Decimal::FromFloating(T value, int significant) {
    if (!(std::abs(value) < static_cast<T>(1e29))) throw std::overflow_error("no decimal number is that large");
    const FloatDigits read = ReadFloat(value, significant);
    if (read.digits == 0 || read.places > 2 * kMostPlaces) return {};
    if (read.places >= 0) return Fit<Mantissa>(read.digits, read.places, value < 0);
    return Fit<Mantissa>(read.digits * kPowersOfTen[-read.places], 0, value < 0);
}

Decimal::Decimal(float value) : Decimal(FromFloating(value, 7)) {}
Decimal::Decimal(double value) : Decimal(FromFloating(value, 15)) {}

std::optional<Decimal> Decimal::Parse(std::string_view text) {
    // Digits further behind the point only tell whether a tie is one.
    constexpr int mostPlacesRead = 2 * kMostPlaces;
    const bool isNegative = text.starts_with('-');
    if (isNegative || text.starts_with('+')) text.remove_prefix(1);

    Wide mantissa = 0;
    int places = 0;
    bool hasPoint = false, hasDigit = false, hasRest = false;
    for (const char c : text) {
        if (c == '.' && !hasPoint) {
            hasPoint = true;
            continue;
        }
        if (c < '0' || c > '9') return std::nullopt;
        hasDigit = true;
        if (places == mostPlacesRead) {
            hasRest |= c != '0';
            continue;
        }
        mantissa = mantissa * 10 + (c - '0');
        if (hasPoint) ++places;
        if (!hasPoint && mantissa > kLargest) return std::nullopt;
    }
    if (!hasDigit) return std::nullopt;
    try {
        return Fit(mantissa, places, isNegative, hasRest);
    } catch (const std::overflow_error&) {
        return std::nullopt;
    }
}

Decimal Decimal::Scaled(int64_t mantissa, int places) {
    const Decimal whole(mantissa);
    return Fit<Mantissa>(whole.low_, places, whole.isNegative_);
}

template <class Whole>
Decimal Decimal::AddAligned(const Whole& a, bool isNegativeA, const Whole& b, bool isNegativeB, int places) {
    if (isNegativeA == isNegativeB) return Fit<Whole>(a + b, places, isNegativeA);
    return a >= b ? Fit<Whole>(a - b, places, isNegativeA) : Fit<Whole>(b - a, places, isNegativeB);
}

Decimal Decimal::Sum(const Decimal& a, const Decimal& b, bool isNegativeB) {
    const int places = std::max(a.places_, b.places_);
    const Mantissa factorA = kPowersOfTen[places - a.places_];
    const Mantissa factorB = kPowersOfTen[places - b.places_];
    Mantissa alignedA, alignedB;
    if (__builtin_mul_overflow(a.GetMantissa(), factorA, &alignedA) ||
        __builtin_mul_overflow(b.GetMantissa(), factorB, &alignedB) || alignedA + alignedB < alignedA) {
        return AddAligned<Wide>(Wide(a.GetMantissa()) * factorA, a.isNegative_, Wide(b.GetMantissa()) * factorB,
                                isNegativeB, places);
    }
    return AddAligned(alignedA, a.isNegative_, alignedB, isNegativeB, places);
}

Decimal operator*(const Decimal& a, const Decimal& b) {
    const int places = a.places_ + b.places_;
    const bool isNegative = a.isNegative_ != b.isNegative_;
    Mantissa product;
    if (__builtin_mul_overflow(a.GetMantissa(), b.GetMantissa(), &product)) {
        return Decimal::Fit<Wide>(Wide(a.GetMantissa()) * b.GetMantissa(), places, isNegative);
    }
    return Decimal::Fit(product, places, isNegative);
}

Decimal operator/(const Decimal& a, const Decimal& b) {
    if (b == 0) throw std::domain_error("a decimal number was divided by zero");
    const int places = a.places_ - b.places_;
    const bool isNegative = a.isNegative_ != b.isNegative_;
    if (a.high_ == 0 && b.high_ == 0 && kPlacesOfQuotient - places < kMostDigits) {
        return Decimal::DivideSmall(a.low_, b.low_, places, isNegative);
    }
    const Wide dividend = Wide(a.GetMantissa()) * PowerOfTen<Wide>(kPlacesOfQuotient - places);
    const Wide quotient = dividend / b.GetMantissa();
    const bool hasRest = quotient * b.GetMantissa() != dividend;
    return Decimal::Fit(quotient, kPlacesOfQuotient, isNegative, hasRest).WithoutZeros(hasRest ? kMostPlaces : places);
}

// Long division, some digits at a time, until nothing is left or there are more digits than a result can have.
Decimal Decimal::DivideSmall(uint64_t dividend, uint64_t divisor, int places, bool isNegative) {
    const int placesAtLeast = places;
    Mantissa quotient = dividend / divisor;
    uint64_t rest = dividend % divisor;
    int room = kMostDigits - (BitLength(quotient) * 31 / 100 + 1);
    // Most quotients of the game are whole hundredths, so the first step is a short one.
    for (int longest = 4; (rest != 0 || places < 0) && room > 0 && places < kPlacesOfQuotient; longest = 19) {
        const int step = std::min({longest, room, kPlacesOfQuotient - places});
        const Mantissa next = rest * kPowersOfTen[step];
        quotient = quotient * kPowersOfTen[step] + next / divisor;
        rest = static_cast<uint64_t>(next % divisor);
        places += step;
        room -= step;
    }
    return Fit(quotient, places, isNegative, rest != 0).WithoutZeros(rest != 0 ? kMostPlaces : placesAtLeast);
}

Decimal Decimal::WithoutZeros(int placesAtLeast) const {
    Mantissa mantissa = GetMantissa();
    int places = places_;
    while (places > std::max(placesAtLeast, 0) && mantissa % 10 == 0) {
        mantissa /= 10;
        --places;
    }
    return {mantissa, places, isNegative_};
}

int Decimal::Compare(const Decimal& a, const Decimal& b) {
    if (a.isNegative_ != b.isNegative_) return a.isNegative_ ? -1 : 1;
    const int places = std::max(a.places_, b.places_);
    Mantissa alignedA, alignedB;
    int order;
    // What overflows is larger than any mantissa; only the one with fewer places can.
    if (__builtin_mul_overflow(a.GetMantissa(), kPowersOfTen[places - a.places_], &alignedA)) {
        order = 1;
    } else if (__builtin_mul_overflow(b.GetMantissa(), kPowersOfTen[places - b.places_], &alignedB)) {
        order = -1;
    } else {
        order = alignedA < alignedB ? -1 : alignedA > alignedB;
    }
    return a.isNegative_ ? -order : order;
}

Decimal Decimal::Ceiling() const {
    const Decimal whole = Truncate();
    return !isNegative_ && whole != *this ? whole + 1 : whole;
}

Decimal Decimal::Truncate(int places) const {
    if (places >= places_) return *this;
    return {GetMantissa() / kPowersOfTen[places_ - std::max(places, 0)], std::max(places, 0), isNegative_};
}

Decimal Decimal::Round(int places) const {
    if (places >= places_) return *this;
    const Mantissa cut = kPowersOfTen[places_ - std::max(places, 0)];
    return {DivideRounded(GetMantissa(), cut), std::max(places, 0), isNegative_};
}

int64_t Decimal::ToInt64() const {
    using Limits = std::numeric_limits<int64_t>;
    const Mantissa whole = GetMantissa() / kPowersOfTen[places_];
    if (whole > static_cast<uint64_t>(Limits::max())) return isNegative_ ? Limits::min() : Limits::max();
    return isNegative_ ? -static_cast<int64_t>(whole) : static_cast<int64_t>(whole);
}

int32_t Decimal::ToInt32() const {
    using Limits = std::numeric_limits<int32_t>;
    return static_cast<int32_t>(std::clamp<int64_t>(ToInt64(), Limits::min(), Limits::max()));
}

std::string Decimal::ToString() const {
    char text[40];
    char* const end = std::end(text);
    char* at = end;
    Mantissa rest = GetMantissa();
    for (int digits = 0; rest != 0 || digits <= places_; ++digits) {
        if (digits == places_ && digits > 0) *--at = '.';
        *--at = static_cast<char>('0' + static_cast<int>(rest % 10));
        rest /= 10;
    }
    if (isNegative_) *--at = '-';
    return std::string(at, end);
}

}  // namespace Engine
