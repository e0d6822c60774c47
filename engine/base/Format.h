#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Decimal.h"

namespace Engine {

// One argument of Format: a number or a text, with the text it shows by default.
class FormatArgument {
public:
    FormatArgument(std::string_view text) : text_(text) {}
    FormatArgument(const std::string& text) : text_(text) {}
    FormatArgument(const char* text) : text_(text ? text : "") {}
    FormatArgument(bool value) : text_(value ? "True" : "False") {}
    template <class T>
        requires(std::is_integral_v<T> && !std::is_same_v<T, bool>)
    FormatArgument(T value) : text_(std::to_string(value)), number_(static_cast<int64_t>(value)), isNumber_(true) {}
    FormatArgument(float value);
    FormatArgument(double value);
    FormatArgument(const Decimal& value) : text_(value.ToString()), number_(value), isNumber_(true) {}

    const std::string& Text() const { return text_; }
    bool IsNumber() const { return isNumber_; }
    const Decimal& Number() const { return number_; }

private:
    std::string text_;
    Decimal number_;
    bool isNumber_ = false;
};

using FormatArguments = std::vector<FormatArgument>;

// Fills "{0}", "{1,5}" (padded to width 5; a negative width pads on the right) and "{2:#,0.0}" (numbers in a format of
// their own) from the arguments; "{{" and "}}" are single braces. Throws std::invalid_argument for a lone brace or an
// index without an argument.
std::string Format(std::string_view format, const FormatArguments& arguments);
// One number in a format such as "D3", "N0", "F2", "P1", "x8", "#,##0.00" or "000".
std::string FormatNumber(const Decimal& number, std::string_view format);

}  // namespace Engine
