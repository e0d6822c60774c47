#include "framework/net/json/Reader.h"

#include <algorithm>
#include <array>
#include <bit>
#include <charconv>
#include <cstdlib>
#include <cstring>
#include <limits>

#include "engine/base/Utf.h"

namespace ZLKIT::Common::Json {

namespace {

constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
constexpr std::string_view kByteOrderMarkAsLetters = "\xC3\xAF\xC2\xBB\xC2\xBF";  // decoded byte by byte on its way

bool IsDigit(char c) { return static_cast<unsigned char>(c - '0') < 10; }

bool IsInNumber(char c) { return IsDigit(c) || c == '.' || c == '-' || c == '+' || c == 'e' || c == 'E'; }

// The next quote or backslash, or `end`. Looks at eight characters at a time.
const char* FindStop(const char* p, const char* end) {
    static_assert(std::endian::native == std::endian::little);
    constexpr uint64_t kOnes = 0x0101010101010101;
    const auto zeroBytes = [](uint64_t x) { return (x - kOnes) & ~x & (kOnes << 7); };
    for (; end - p >= 8; p += 8) {
        uint64_t eight;
        std::memcpy(&eight, p, sizeof eight);
        const uint64_t hits = zeroBytes(eight ^ (kOnes * '"')) | zeroBytes(eight ^ (kOnes * '\\'));
        if (hits) return p + std::countr_zero(hits) / 8;
    }
    return std::find_if(p, end, [](char c) { return c == '"' || c == '\\'; });
}

double ParseFloating(std::string_view digits) {
    double value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (end != digits.data() + digits.size() || error == std::errc::invalid_argument) {
        throw Error("a number that is none");
    }
    if (error == std::errc::result_out_of_range) {
        constexpr double kLargest = std::numeric_limits<double>::max();
        value = std::clamp(std::strtod(std::string(digits).c_str(), nullptr), -kLargest, kLargest);
    }
    return value;
}

int64_t ParseInteger(std::string_view digits) {
    int64_t value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (end != digits.data() + digits.size() || error != std::errc{}) {
        throw Error("a whole number that is none, or beyond 64 bits");
    }
    return value;
}

}  // namespace

bool Token::GetBool() const {
    switch (type) {
        case Type::Boolean:
            return boolValue;
        case Type::Integer:
            return longValue != 0;
        case Type::Floating:
            return doubleValue != 0;
        case Type::String:
            return IsTrue(stringValue);
        case Type::Invalid:
        case Type::Null:
            return false;
        default:
            throw Error();
    }
}

int64_t Token::GetLong() const {
    switch (type) {
        case Type::Integer:
            return longValue;
        case Type::Floating:
            return ToLong(doubleValue);
        case Type::String:
            return ToLong(stringValue).value_or(0);
        case Type::Boolean:
            return boolValue;
        case Type::Invalid:
        case Type::Null:
            return 0;
        default:
            throw Error();
    }
}

double Token::GetDouble() const {
    switch (type) {
        case Type::Floating:
            return doubleValue;
        case Type::Integer:
            return static_cast<double>(longValue);
        case Type::String:
            return ToDouble(stringValue).value_or(0);
        case Type::Boolean:
            return boolValue;
        case Type::Invalid:
        case Type::Null:
            return 0;
        default:
            throw Error();
    }
}

std::string Token::GetString() const {
    switch (type) {
        case Type::String:
            return std::string(stringValue);
        case Type::Integer:
            return std::to_string(longValue);
        case Type::Floating:
            return ToText(doubleValue);
        case Type::Boolean:
            return boolValue ? "true" : "false";
        case Type::Null:
            return "null";
        case Type::Invalid:
            return "";
        default:
            throw Error();
    }
}

Reader::Reader(std::string_view text) : start_(text.data()), end_(start_ + text.size()), p_(start_) {
    for (const std::string_view mark : {kByteOrderMark, kByteOrderMarkAsLetters}) {
        if (text.starts_with(mark)) p_ = start_ + mark.size();
    }
}

Token Reader::GetToken() {
    Token token;
    Read<true>(token);
    return token;
}

void Reader::SkipValue() {
    Token token;
    Read<false>(token);
    SkipRest(token);
}

void Reader::SkipRest(const Token& first) {
    int objects = 0, arrays = 0;
    Token token = first;
    for (;;) {
        objects += (token.type == Token::Type::ObjectBegin) - (token.type == Token::Type::ObjectEnd);
        arrays += (token.type == Token::Type::ArrayBegin) - (token.type == Token::Type::ArrayEnd);
        const bool isOver = token.type == Token::Type::Invalid || token.type == Token::Type::End;
        if (isOver || (objects <= 0 && arrays <= 0)) return;
        Read<false>(token);
    }
}

char Reader::TakeSeparator() {
    while (p_ != end_) {
        if (*p_ == ',' || *p_ == ':') return *p_++;
        if (*p_ == ' ' || *p_ == '\t' || *p_ == '\n' || *p_ == '\r') {
            ++p_;
        } else if (*p_ != '/' || !SkipComment()) {
            break;
        }
    }
    return 0;
}

int Reader::Line() const { return 1 + static_cast<int>(std::count(start_, p_, '\n')); }

template <bool isKept>
void Reader::Read(Token& token) {
    const auto take = [&](Token::Type type) {
        token.type = type;
        ++p_;
    };
    while (p_ != end_) {
        switch (*p_) {
            case ' ':
            case '\t':
            case '\n':
            case '\r':
            case ',':
            case ':':
                ++p_;
                continue;
            case '/':
                if (!SkipComment()) return Fail(token);
                continue;
            case '"':
                return ReadString<isKept>(token);
            case '{':
                return take(Token::Type::ObjectBegin);
            case '}':
                return take(Token::Type::ObjectEnd);
            case '[':
                return take(Token::Type::ArrayBegin);
            case ']':
                return take(Token::Type::ArrayEnd);
            case 't':
            case 'f':
            case 'n':
                return ReadWord(token);
            case '\'':
                return ReadCharacter(token);
            default:
                if (*p_ != '-' && !IsDigit(*p_)) return Fail(token);
                return ReadNumber(token);
        }
    }
    token.type = Token::Type::End;
}

bool Reader::SkipComment() {
    const std::string_view rest(p_, end_ - p_);
    const bool isLine = rest.starts_with("//");
    if (!isLine && !rest.starts_with("/*")) return false;
    const size_t close = rest.find(isLine ? "\n" : "*/", 2);
    p_ = close == rest.npos ? end_ : p_ + close + (isLine ? 1 : 2);
    return true;
}

void Reader::ReadNumber(Token& token) {
    // Nearly all numbers are short: those are put together here, and exactly, since a double holds 15 digits and every
    // power of ten up to 22.
    static constexpr std::array<double, 16> kPowers{1,   1e1, 1e2,  1e3,  1e4,  1e5,  1e6,  1e7,
                                                    1e8, 1e9, 1e10, 1e11, 1e12, 1e13, 1e14, 1e15};
    const char* const start = p_;
    const bool isNegative = *p_ == '-';
    const char* p = start + isNegative;
    const char* const digits = p;
    int64_t value = 0;
    const auto takeDigits = [&](int most) {
        for (; p != end_ && IsDigit(*p) && p - digits < most; ++p) value = value * 10 + (*p - '0');
    };
    takeDigits(18);
    const bool hasDigits = p != digits;
    if (hasDigits && (p == end_ || !IsInNumber(*p))) {
        token.type = Token::Type::Integer;
        token.longValue = isNegative ? -value : value;
        p_ = p;
        return;
    }
    if (hasDigits && *p == '.' && p - digits <= 15) {
        const char* const point = p++;
        takeDigits(16);  // the point counts too
        if (p == end_ || !IsInNumber(*p)) {
            const double size = static_cast<double>(value) / kPowers[p - point - 1];
            token.type = Token::Type::Floating;
            token.doubleValue = isNegative ? -size : size;
            p_ = p;
            return;
        }
    }
    p_ = std::find_if_not(start, end_, IsInNumber);
    const std::string_view run(start, p_ - start);
    if (run.find('.') == run.npos) {
        token.longValue = ParseInteger(run);
        token.type = Token::Type::Integer;
    } else {
        token.doubleValue = ParseFloating(run);
        token.type = Token::Type::Floating;
    }
}

void Reader::ReadWord(Token& token) {
    const std::string_view rest(p_, end_ - p_);
    const auto take = [&](std::string_view word, Token::Type type) {
        if (!rest.starts_with(word)) return false;
        token.type = type;
        token.boolValue = *p_ == 't';
        p_ += word.size();
        return true;
    };
    if (!take("true", Token::Type::Boolean) && !take("false", Token::Type::Boolean) &&
        !take("null", Token::Type::Null)) {
        Fail(token);
    }
}

template <bool isKept>
void Reader::ReadString(Token& token) {
    const char* start = ++p_;
    p_ = FindStop(p_, end_);
    if (p_ != end_ && *p_ == '"') {
        token.type = Token::Type::String;
        token.stringValue = {start, static_cast<size_t>(p_++ - start)};
        return;
    }
    buffer_.clear();
    while (p_ != end_) {
        if (isKept) buffer_.append(start, p_);
        if (*p_++ == '"') {
            token.type = Token::Type::String;
            token.stringValue = buffer_;
            return;
        }
        if (!ReadEscape<isKept>()) break;
        start = p_;
        p_ = FindStop(p_, end_);
    }
    Fail(token);
}

template <bool isKept>
bool Reader::ReadEscape() {
    if (p_ == end_) return false;
    const char letter = *p_++;
    if (letter != 'u') {
        constexpr std::string_view kLetters = "\"/\\bfnrt", kMeanings = "\"/\\\b\f\n\r\t";
        const size_t which = kLetters.find(letter);
        if (which == kLetters.npos) return false;
        if (isKept) buffer_ += kMeanings[which];
        return true;
    }
    // Escapes that follow each other are converted together: a letter beyond 16 bits comes as two.
    std::u16string units;
    for (bool isMore = true; isMore;) {
        uint32_t unit = 0;
        if (!ReadUnit(unit)) return false;
        if (isKept) units += static_cast<char16_t>(unit);
        isMore = std::string_view(p_, end_ - p_).starts_with("\\u");
        if (isMore) p_ += 2;
    }
    if (isKept) buffer_ += Engine::ToUtf8(units);
    return true;
}

bool Reader::ReadUnit(uint32_t& unit) {
    constexpr size_t kLength = 4;
    const std::string_view rest(p_, end_ - p_);
    const std::string_view digits = rest.substr(0, kLength);
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), unit, 16);
    if (error == std::errc{} && end == p_ + kLength) {
        p_ += kLength;
        return true;
    }
    if (Engine::Utf16Length(rest.substr(0, 3 * kLength)) < kLength) return false;
    throw Error("not four hexadecimal digits after \\u");
}

void Reader::ReadCharacter(Token& token) {
    ++p_;
    buffer_.clear();
    while (p_ != end_ && *p_ != '\'') {
        if (*p_ != '\\') {
            buffer_ += *p_++;
        } else if (++p_ == end_ || *p_ == 'u' || !ReadEscape<true>()) {
            return Fail(token);
        }
    }
    if (p_ == end_) return Fail(token);
    ++p_;
    std::erase(buffer_, '\0');
    const std::u16string units = Engine::ToUtf16(buffer_);
    token.type = Token::Type::Integer;
    token.longValue = units.empty() ? 0 : units.back();
}

void Reader::Fail(Token& token) {
    token.type = Token::Type::Invalid;
    IsError = true;
}

}  // namespace ZLKIT::Common::Json
