#pragma once

#include <concepts>
#include <string>
#include <string_view>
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
    template <std::integral T>
    FormatArgument(T value) : text_(std::to_string(value)), number_(value), isNumber_(true) {}
    FormatArgument(float value);
    FormatArgument(double value);
    FormatArgument(const Decimal& value) : text_(value.ToString()), number_(value), isNumber_(true) {}

    const std::string& Text() const { return text_; }
    bool IsNumber() const { return isNumber_; }
    const Decimal& Number() const { return number_; }

private:
    template <class T>
    void SetFloating(T value, int significantDigits);

    std::string text_;
    Decimal number_;
    bool isNumber_ = false;
};

using FormatArguments = std::vector<FormatArgument>;

// Fills "{0}", "{1,5}" (padded to width 5; a negative width pads on the right) and "{2:#,0.0}" (numbers in a format of
// their own) from the arguments; "{{" and "}}" are single braces. Throws std::invalid_argument for a lone brace or an
// index without an argument.
std::string Format(std::string_view format, const FormatArguments& arguments);

// One number in a format of its own: a letter with a number of digits, or a pattern. Halves round away from zero.
//
//   D3  whole, at least 3 digits     F2  2 places          N2  2 places, 12,345.00      P1  percent: 12.5 %
//   x8  hexadecimal, 8 digits (X8 in capitals)             G   as it is
//
// In a pattern, each "0" is a digit, each "#" a digit when there is one, "." the point; a "," between digits groups
// them by thousands, one behind them divides by a thousand; "%" shows a hundredfold. Quoted and other letters stand for
// themselves, where they are: "# ###" makes 12345 to "12 345" and 5 to " 5". Patterns for positive numbers, negative
// numbers and zero are parted by ";".
std::string FormatNumber(const Decimal& number, std::string_view format);

}  // namespace Engine
