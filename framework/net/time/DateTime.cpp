/*
 * Builds calendar moments and writes them as text. Both constructors end in the one that clamps,
 * so each moment lies in the years 1 to 9999. ToString cuts a format into runs of one letter,
 * quoted text and single characters, and has Part write each run.
 */
#include "framework/net/time/DateTime.h"

#include <algorithm>
#include <array>

#include "framework/net/time/UnixTime.h"

namespace ZLKIT::Common::Time {

using std::chrono::milliseconds;

namespace {

constexpr milliseconds kFirst = std::chrono::sys_days(std::chrono::year(1) / 1 / 1).time_since_epoch();
constexpr milliseconds kLast =
    std::chrono::sys_days(std::chrono::year(10000) / 1 / 1).time_since_epoch() - milliseconds(1);

// Pads but never cuts: 7 at width 2 gives "07", 2024 at width 2 stays "2024".
std::string Digits(int number, size_t width) {
    std::string digits = std::to_string(number);
    return digits.size() < width ? std::string(width - digits.size(), '0') + digits : digits;
}

}  // namespace

DateTime::DateTime(milliseconds shown, Kind kind) : shown_(std::clamp(shown, kFirst, kLast)), kind_(kind) {}

// Time parts are simply added, so hour 24 on January 31 gives February 1, 00:00.
DateTime::DateTime(int year, int month, int day, int hour, int minute, int second)
    : DateTime(std::chrono::sys_days(std::chrono::year(year) / month / day).time_since_epoch() +
               std::chrono::hours(hour) + std::chrono::minutes(minute) + std::chrono::seconds(second)) {}

DateTime DateTime::Now() {
    const auto now = std::chrono::floor<milliseconds>(std::chrono::system_clock::now());
    return UnixTime::ConvertDateTime(now.time_since_epoch().count(), TimeLocale::Local);
}

int DateTime::DayOfWeek() const {
    // Rounds down, so moments before 1970, whose counts are negative, still fall on their own day.
    return static_cast<int>(std::chrono::weekday(std::chrono::floor<std::chrono::days>(Point())).c_encoding());
}

std::string DateTime::ToString(std::string_view format) const {
    constexpr std::string_view kLetters = "yMdHhmsft";
    std::string text;
    for (size_t i = 0; i < format.size();) {
        const char c = format[i];
        if (kLetters.find(c) != kLetters.npos) {
            // "HH:mm" gives Part('H', 2), a plain colon and Part('m', 2).
            const size_t end = std::min(format.find_first_not_of(c, i), format.size());
            text += Part(c, end - i);
            i = end;
        } else if (c == '\'' || c == '"') {
            // Without a closing quote, the rest of the format is copied.
            const size_t end = std::min(format.find(c, i + 1), format.size());
            text += format.substr(i + 1, end - i - 1);
            i = end + 1;
        } else {
            // A backslash at the very end adds nothing, as substr at the size is empty.
            if (c == '\\') ++i;
            text += format.substr(i++, 1);
        }
    }
    return text;
}

std::string DateTime::Part(char letter, size_t length) const {
    static constexpr std::array<const char*, 7> kDays{"日", "月", "火", "水", "木", "金", "土"};
    const size_t width = std::min<size_t>(length, 2);
    switch (letter) {
        case 'y':
            return length > 2 ? Digits(Year(), length) : Digits(Year() % 100, width);
        case 'M':
            return length > 3 ? std::to_string(Month()) + "月" : Digits(Month(), length > 2 ? 1 : width);
        case 'd':
            return length <= 2 ? Digits(Day(), width) : kDays[DayOfWeek()] + std::string(length > 3 ? "曜日" : "");
        case 'H':
            return Digits(Hour(), width);
        case 'h':
            // Hour 0 gives 11 % 12 + 1 = 12, and hour 13 gives 24 % 12 + 1 = 1.
            return Digits((Hour() + 11) % 12 + 1, width);
        case 'm':
            return Digits(Minute(), width);
        case 's':
            return Digits(Second(), width);
        case 'f':
            // Cuts without rounding: 45 ms is "045", and "ff" shows "04".
            return Digits(Millisecond(), 3).substr(0, length);
        default:
            return Hour() < 12 ? "午前" : "午後";
    }
}

}  // namespace ZLKIT::Common::Time
