#include "framework/net/json/Convert.h"

#include <cmath>
#include <limits>

#include "engine/base/Format.h"
#include "engine/base/Parse.h"

namespace ZLKIT::Common::Json {

namespace {

std::string_view Trim(std::string_view text) {
    constexpr std::string_view kSpaces = " \t\n\v\f\r";
    const size_t start = text.find_first_not_of(kSpaces);
    return start == text.npos ? "" : text.substr(start, text.find_last_not_of(kSpaces) + 1 - start);
}

template <class Number>
std::optional<Number> Parse(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    return Engine::ParseNumber<Number>(text);
}

}  // namespace

std::optional<int64_t> ToLong(std::string_view text) { return Parse<int64_t>(text); }

std::optional<double> ToDouble(std::string_view text) { return Parse<double>(text); }

bool IsTrue(std::string_view text) {
    text = Trim(text);
    constexpr std::string_view kTrue = "true";
    if (text.size() != kTrue.size()) return false;
    for (size_t i = 0; i < kTrue.size(); ++i) {
        if ((text[i] | 0x20) != kTrue[i]) return false;
    }
    return true;
}

int64_t ToLong(double value) {
    constexpr double kBeyond = 9223372036854775808.0;  // 2 to the power 63, the first that doesn't fit
    if (std::isnan(value)) return 0;
    if (value >= kBeyond) return std::numeric_limits<int64_t>::max();
    if (value < -kBeyond) return std::numeric_limits<int64_t>::min();
    return static_cast<int64_t>(value);
}

std::string ToText(double value) { return Engine::FormatArgument(value).Text(); }

}  // namespace ZLKIT::Common::Json
