#pragma once

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace ZLKIT::Common::Json {

// Thrown where a text or value can't be what the caller takes it for.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& what = "Json Type Mismatch") : std::runtime_error(what) {}
};

// The conversions between texts, numbers and booleans that tokens and document nodes share. A text reads as a number or
// boolean with white space around it; anything else in it makes it none.
std::optional<int64_t> ToLong(std::string_view text);
std::optional<double> ToDouble(std::string_view text);
bool IsTrue(std::string_view text);
// Truncated toward zero; beyond 64 bits the nearest number that fits.
int64_t ToLong(double value);
std::string ToText(double value);

}  // namespace ZLKIT::Common::Json
