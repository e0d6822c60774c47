#pragma once

#include <chrono>
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace ZLKIT::Common::Time {

// A moment as a calendar and a clock show it somewhere, to the millisecond. Two of them compare by what they show, so
// only those of one place should be compared.
class DateTime {
public:
    enum class Kind : uint8_t { Unspecified, Utc, Local };

    // `shown` counts from 1970-01-01 00:00 on the same clock. Moments outside the years 1 to 9999 are moved to the
    // nearest one inside.
    explicit DateTime(std::chrono::milliseconds shown, Kind kind = Kind::Unspecified);
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    // The device's own clock.
    static DateTime Now();

    Kind GetKind() const { return kind_; }
    std::chrono::milliseconds Shown() const { return shown_; }
    int Year() const { return static_cast<int>(Date().year()); }
    int Month() const { return static_cast<int>(static_cast<unsigned>(Date().month())); }
    int Day() const { return static_cast<int>(static_cast<unsigned>(Date().day())); }
    int DayOfWeek() const;  // 0 is Sunday
    int Hour() const { return static_cast<int>(Clock().hours().count()); }
    int Minute() const { return static_cast<int>(Clock().minutes().count()); }
    int Second() const { return static_cast<int>(Clock().seconds().count()); }
    int Millisecond() const { return static_cast<int>(Clock().subseconds().count()); }

    // "yyyy/MM/dd HH:mm", "M/d (ddd)": runs of the letters y M d H h m s f t are replaced, with the Japanese names of
    // days and halves of the day. Letters between quotes, or after a backslash, stay.
    std::string ToString(std::string_view format) const;

    friend std::strong_ordering operator<=>(const DateTime& a, const DateTime& b) { return a.shown_ <=> b.shown_; }
    friend bool operator==(const DateTime& a, const DateTime& b) { return a.shown_ == b.shown_; }

private:
    std::chrono::year_month_day Date() const { return std::chrono::floor<std::chrono::days>(Point()); }
    std::chrono::hh_mm_ss<std::chrono::milliseconds> Clock() const {
        return std::chrono::hh_mm_ss(Point() - std::chrono::floor<std::chrono::days>(Point()));
    }
    std::chrono::sys_time<std::chrono::milliseconds> Point() const { return std::chrono::sys_time(shown_); }
    std::string Part(char letter, size_t length) const;

    std::chrono::milliseconds shown_;
    Kind kind_;
};

}  // namespace ZLKIT::Common::Time
