#include "engine/base/Format.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <stdexcept>

#include "engine/base/Utf.h"

namespace Engine {

namespace {

[[noreturn]] void Fail(std::string_view what, std::string_view format) {
    throw std::invalid_argument(std::string(what) + " in the format \"" + std::string(format) + "\"");
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// The decimal digits of a number's size, rounded to some places, halves away from zero.
struct Digits {
    std::string whole;  // without leading zeros: empty below 1
    std::string places;

    Digits(const Decimal& number, int placeCount) {
        std::string text = number.ToString();
        if (text.front() == '-') text.erase(0, 1);
        const size_t point = std::min(text.find('.'), text.size());
        std::string all = text.substr(0, point);
        size_t length = point + static_cast<size_t>(placeCount);
        if (point < text.size()) all += text.substr(point + 1);
        const bool isUp = length < all.size() && all[length] >= '5';
        all.resize(length, '0');
        if (isUp) CountUp(all);
        const size_t wholeLength = all.size() - static_cast<size_t>(placeCount);
        whole = all.substr(0, wholeLength);
        whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
        places = all.substr(wholeLength);
    }

    bool IsZero() const { return whole.empty() && places.find_first_not_of('0') == std::string::npos; }

private:
    static void CountUp(std::string& digits) {
        for (size_t i = digits.size(); i-- > 0;) {
            if (digits[i] != '9') {
                ++digits[i];
                return;
            }
            digits[i] = '0';
        }
        digits.insert(0, 1, '1');
    }
};

std::string Grouped(const std::string& whole) {
    std::string grouped;
    for (size_t i = 0; i < whole.size(); ++i) {
        if (i > 0 && (whole.size() - i) % 3 == 0) grouped += ',';
        grouped += whole[i];
    }
    return grouped;
}

std::string FormatFixed(const Decimal& number, int placeCount, bool isGrouped) {
    const Digits digits(number, placeCount);
    const std::string whole = digits.whole.empty() ? "0" : isGrouped ? Grouped(digits.whole) : digits.whole;
    const bool isNegative = number < 0 && !digits.IsZero();
    return (isNegative ? "-" : "") + whole + (placeCount > 0 ? "." + digits.places : "");
}

std::string FormatWhole(const Decimal& number, size_t width) {
    std::string digits = Digits(number, 0).whole;
    if (digits.size() < std::max<size_t>(width, 1)) digits.insert(0, std::max<size_t>(width, 1) - digits.size(), '0');
    return number < 0 ? "-" + digits : digits;
}

// Negative numbers in two's complement, as short as a 32-bit number allows.
std::string FormatHex(const Decimal& number, int width, bool isUpperCase) {
    const int64_t value = number.ToInt64();
    const bool isShort = value < 0 && value >= INT32_MIN;
    const auto bits = isShort ? static_cast<uint32_t>(value) : static_cast<uint64_t>(value);
    std::array<char, 64> text;
    const int length = std::snprintf(text.data(), text.size(), isUpperCase ? "%0*llX" : "%0*llx", std::min(width, 60),
                                     static_cast<unsigned long long>(bits));
    return std::string(text.data(), static_cast<size_t>(length));
}

// One section of a pattern such as "#,##0.0".
class Pattern {
public:
    explicit Pattern(std::string_view text) {
        int commas = 0;  // since the last digit
        bool hasPoint = false;
        for (size_t i = 0; i < text.size(); ++i) {
            const char c = text[i];
            if (c == '0' || c == '#') {
                isGrouped_ |= commas > 0 && !hasPoint && wholeCount_ > 0;
                commas = 0;
                AddDigit(c == '0', hasPoint);
            } else if (c == ',' && !hasPoint) {
                ++commas;
            } else if (c == '.' && !hasPoint) {
                hasPoint = true;
                pieces_.push_back({Piece::Point, {}});
            } else if (c == '\'' || c == '"') {
                const size_t end = std::min(text.find(c, i + 1), text.size());
                AddText(text.substr(i + 1, end - i - 1));
                i = end;
            } else if (c == '\\' && i + 1 < text.size()) {
                AddText(text.substr(++i, 1));
            } else if (c != ',') {
                if (c == '%') power_ += 2;
                AddText(text.substr(i, 1));
            }
            if (c == '.') {
                power_ -= 3 * commas;
                commas = 0;
            }
        }
        if (!hasPoint) power_ -= 3 * commas;
    }

    Digits DigitsOf(const Decimal& number) const {
        Decimal scaled = number;
        for (int i = 0; i < power_; ++i) scaled *= 10;
        for (int i = 0; i > power_; --i) scaled /= 10;
        return Digits(scaled, placeCount_);
    }

    std::string Fill(const Digits& digits) const {
        std::string whole = digits.whole;
        if (whole.size() < static_cast<size_t>(leastWhole_)) whole.insert(0, leastWhole_ - whole.size(), '0');
        std::string places = digits.places;
        while (places.size() > static_cast<size_t>(leastPlaces_) && places.back() == '0') places.pop_back();

        std::string text;
        // Digits that find no place of their own stand at the first one.
        int placesLeft = wholeCount_;
        size_t nextWhole = 0, nextPlace = 0;
        for (const Piece& piece : pieces_) {
            if (piece.kind == Piece::Text) {
                text += piece.text;
            } else if (piece.kind == Piece::Whole) {
                --placesLeft;
                while (whole.size() - nextWhole > static_cast<size_t>(placesLeft)) {
                    if (isGrouped_ && nextWhole > 0 && (whole.size() - nextWhole) % 3 == 0) text += ',';
                    text += whole[nextWhole++];
                }
            } else if (piece.kind == Piece::Point) {
                if (wholeCount_ == 0) text += whole;
                if (!places.empty()) text += '.';
            } else if (nextPlace < places.size()) {
                text += places[nextPlace++];
            }
        }
        return text;
    }

private:
    struct Piece {
        enum Kind { Whole, Point, Place, Text } kind;
        std::string text;
    };

    void AddDigit(bool isForced, bool isBehindPoint) {
        pieces_.push_back({isBehindPoint ? Piece::Place : Piece::Whole, {}});
        if (isBehindPoint) {
            ++placeCount_;
            if (isForced) leastPlaces_ = placeCount_;
        } else {
            ++wholeCount_;
            if (isForced || leastWhole_ > 0) ++leastWhole_;
        }
    }
    void AddText(std::string_view text) { pieces_.push_back({Piece::Text, std::string(text)}); }

    std::vector<Piece> pieces_;
    int wholeCount_ = 0, leastWhole_ = 0;
    int placeCount_ = 0, leastPlaces_ = 0;
    int power_ = 0;  // of ten, that the number is multiplied with
    bool isGrouped_ = false;
};

std::vector<std::string_view> Sections(std::string_view format) {
    std::vector<std::string_view> sections;
    size_t start = 0;
    char quote = 0;
    for (size_t i = 0; i < format.size(); ++i) {
        const char c = format[i];
        if (quote) {
            if (c == quote) quote = 0;
        } else if (c == '\'' || c == '"') {
            quote = c;
        } else if (c == '\\') {
            ++i;
        } else if (c == ';') {
            sections.push_back(format.substr(start, i - start));
            start = i + 1;
        }
    }
    sections.push_back(format.substr(start));
    return sections;
}

std::string FormatPattern(const Decimal& number, std::string_view format) {
    const std::vector<std::string_view> sections = Sections(format);
    const bool hasNegative = sections.size() > 1 && !sections[1].empty();
    const Pattern pattern(number < 0 && hasNegative ? sections[1] : sections[0]);
    const Digits digits = pattern.DigitsOf(number);
    if (digits.IsZero() && sections.size() > 2 && !sections[2].empty()) {
        const Pattern zero(sections[2]);
        return zero.Fill(zero.DigitsOf(0));
    }
    const bool hasSign = number < 0 && !hasNegative && !digits.IsZero();
    return (hasSign ? "-" : "") + pattern.Fill(digits);
}

// One "{index,width:format}", without its braces.
struct Placeholder {
    size_t index = 0;
    int width = 0;
    std::string_view format;

    Placeholder(std::string_view text, std::string_view whole) {
        const size_t colon = std::min(text.find(':'), text.size());
        if (colon < text.size()) format = text.substr(colon + 1);
        const std::string_view head = text.substr(0, colon);
        const size_t comma = std::min(head.find(','), head.size());
        Read(head.substr(0, comma), index, whole);
        if (comma < head.size()) Read(head.substr(comma + 1), width, whole);
    }

private:
    template <class T>
    static void Read(std::string_view text, T& number, std::string_view whole) {
        while (text.starts_with(' ')) text.remove_prefix(1);
        while (text.ends_with(' ')) text.remove_suffix(1);
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error != std::errc() || end != text.data() + text.size()) Fail("no placeholder", whole);
    }
};

void AppendPadded(std::string& result, const std::string& text, int width) {
    const size_t length = Utf16Length(text), wanted = static_cast<size_t>(std::abs(width));
    const std::string padding(wanted > length ? wanted - length : 0, ' ');
    result += width > 0 ? padding + text : text + padding;
}

}  // namespace

template <class T>
void FormatArgument::SetFloating(T value, int significantDigits) {
    if (!std::isfinite(value)) {
        text_ = std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
        return;
    }
    std::array<char, 40> text;
    const int length = std::snprintf(text.data(), text.size(), "%.*G", significantDigits, static_cast<double>(value));
    text_.assign(text.data(), static_cast<size_t>(length));
    isNumber_ = std::abs(value) < static_cast<T>(1e28);
    if (isNumber_) number_ = Decimal(value);
}

FormatArgument::FormatArgument(float value) { SetFloating(value, 7); }
FormatArgument::FormatArgument(double value) { SetFloating(value, 15); }

std::string FormatNumber(const Decimal& number, std::string_view format) {
    if (format.empty()) return number.ToString();
    const char letter = format.front();
    const std::string_view count = format.substr(1);
    const bool isStandard = std::isalpha(static_cast<unsigned char>(letter)) && count.size() <= 2 &&
                            std::all_of(count.begin(), count.end(), IsDigit);
    if (!isStandard) return FormatPattern(number, format);

    int digits = -1;
    std::from_chars(count.data(), count.data() + count.size(), digits);
    const int places = digits < 0 ? 2 : digits;
    switch (letter) {
        case 'D':
        case 'd':
            return FormatWhole(number, static_cast<size_t>(std::max(digits, 0)));
        case 'F':
        case 'f':
            return FormatFixed(number, places, false);
        case 'N':
        case 'n':
            return FormatFixed(number, places, true);
        case 'P':
        case 'p':
            return FormatFixed(number * 100, places, true) + " %";
        case 'X':
        case 'x':
            return FormatHex(number, std::max(digits, 0), letter == 'X');
        case 'G':
        case 'g':
            return number.ToString();
        default:
            Fail("an unknown letter", format);
    }
}

std::string Format(std::string_view format, const FormatArguments& arguments) {
    std::string result;
    result.reserve(format.size() + 16);
    for (size_t i = 0; i < format.size(); ++i) {
        const char c = format[i];
        if (c != '{' && c != '}') {
            result += c;
            continue;
        }
        if (i + 1 < format.size() && format[i + 1] == c) {
            result += c;
            ++i;
            continue;
        }
        const size_t end = format.find('}', i);
        if (c == '}' || end == std::string_view::npos) Fail("a lone brace", format);
        const Placeholder placeholder(format.substr(i + 1, end - i - 1), format);
        if (placeholder.index >= arguments.size()) Fail("an index without an argument", format);
        const FormatArgument& argument = arguments[placeholder.index];
        const bool hasFormat = argument.IsNumber() && !placeholder.format.empty();
        AppendPadded(result, hasFormat ? FormatNumber(argument.Number(), placeholder.format) : argument.Text(),
                     placeholder.width);
        i = end;
    }
    return result;
}

}  // namespace Engine
