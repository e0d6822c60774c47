#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// An exact decimal number: a whole mantissa of up to 96 bits, a sign, and 0 to 28 places behind the point.
//
// Sums, differences and products are exact while they fit; otherwise, and for quotients, the result keeps the most
// places that fit, rounded once, ties to even. Battle arithmetic is done in these, never in floating point.
// Equal numbers are equal whatever their places: 1.0 == 1.00. Overflow and division by zero throw std::overflow_error
// and std::domain_error.
class Decimal {
public:
    constexpr Decimal() = default;
    template <std::integral T>
    constexpr Decimal(T value)
        : low_(value < 0 ? uint64_t{0} - static_cast<uint64_t>(value) : static_cast<uint64_t>(value)),
          isNegative_(value < 0) {}
    // The nearest decimal of 7 (float) or 15 (double) significant digits.
    explicit Decimal(float value);
    explicit Decimal(double value);
    // "-12.50"; nothing when the text is no number.
    static std::optional<Decimal> Parse(std::string_view text);
    // mantissa / 10^places: Decimal::Scaled(125, 2) is 1.25.
    static Decimal Scaled(int64_t mantissa, int places);

    friend Decimal operator+(const Decimal& a, const Decimal& b) { return Sum(a, b, b.isNegative_); }
    friend Decimal operator-(const Decimal& a, const Decimal& b) { return Sum(a, b, !b.isNegative_); }
    friend Decimal operator*(const Decimal& a, const Decimal& b);
    friend Decimal operator/(const Decimal& a, const Decimal& b);
    Decimal& operator+=(const Decimal& o) { return *this = *this + o; }
    Decimal& operator-=(const Decimal& o) { return *this = *this - o; }
    Decimal& operator*=(const Decimal& o) { return *this = *this * o; }
    Decimal& operator/=(const Decimal& o) { return *this = *this / o; }
    friend bool operator==(const Decimal& a, const Decimal& b) { return Compare(a, b) == 0; }
    friend std::strong_ordering operator<=>(const Decimal& a, const Decimal& b) { return Compare(a, b) <=> 0; }

    Decimal Ceiling() const;                 // towards plus infinity
    Decimal Truncate(int places = 0) const;  // towards zero, after so many places
    Decimal Round(int places = 0) const;     // ties to even

    // Cut towards zero; a value out of range gives the nearest bound.
    int32_t ToInt32() const;
    int64_t ToInt64() const;
    std::string ToString() const;  // with all its places: "1.50"

private:
    using Mantissa = unsigned __int128;

    Decimal(Mantissa mantissa, int places, bool isNegative)
        : low_(static_cast<uint64_t>(mantissa)),
          high_(static_cast<uint32_t>(mantissa >> 64)),
          places_(static_cast<uint8_t>(places)),
          isNegative_(isNegative && mantissa != 0) {}
    Mantissa GetMantissa() const { return static_cast<Mantissa>(high_) << 64 | low_; }

    // The number with the most places that fit. `hasRest` tells that a little more follows the mantissa's last digit.
    template <class Whole>
    static Decimal Fit(const Whole& mantissa, int places, bool isNegative, bool hasRest = false);
    template <class Whole>
    static Decimal AddAligned(const Whole& a, bool isNegativeA, const Whole& b, bool isNegativeB, int places);
    static Decimal Sum(const Decimal& a, const Decimal& b, bool isNegativeB);
    static Decimal DivideSmall(uint64_t dividend, uint64_t divisor, int places, bool isNegative);
    static int Compare(const Decimal& a, const Decimal& b);
    Decimal WithoutZeros(int placesAtLeast) const;
    template <class T>
    static Decimal FromFloating(T value, int significantDigits);

    uint64_t low_ = 0;
    uint32_t high_ = 0;
    uint8_t places_ = 0;
    bool isNegative_ = false;  // never for 0
};

}  // namespace Engine
