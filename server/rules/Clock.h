#pragma once

#include <cstdint>

#include "api/base/Rules.h"

// The server's time, in milliseconds since 1970, as all times that clients are told. Days are counted from 1970 on.
// They begin at 5 o'clock in Japan; weeks begin on Monday.
namespace Clock {

constexpr int64_t kMinute = 60'000, kHour = 60 * kMinute, kDay = Ivra::Rules::kDay;

int64_t Now();
// Lets time pass at once: a test may play three days in a minute.
void Pass(int64_t milliseconds);

inline int64_t Today() { return Ivra::Rules::DayOf(Now()); }
constexpr int64_t BeginOf(int64_t day) { return day * kDay - Ivra::Rules::kMorning; }
// The first day of the present stretch of so many days, and when that stretch ends.
inline int64_t FirstDayOfPeriod(int64_t days) { return Today() / days * days; }
inline int64_t EndOfPeriod(int64_t days) { return BeginOf(FirstDayOfPeriod(days) + days); }
// When the calendar day in Japan began in which a time lies.
constexpr int64_t MidnightBefore(int64_t time) {
    constexpr int64_t kJapan = 9 * kHour;
    return (time + kJapan) / kDay * kDay - kJapan;
}
constexpr int64_t WeekOf(int64_t day) { return (day + 3) / 7; }
constexpr int64_t FirstDayOf(int64_t week) { return week * 7 - 3; }

// Whether a day (or week) has come that is later than a player's last one, which is the present one then. What he may
// do or gets once a day doesn't come back with a clock that is set back. A last one far ahead is of a clock that was
// wrong: it becomes the present one, too, but isn't new.
bool IsNew(int64_t& last, int64_t present);
inline bool IsNewDay(int64_t& last) { return IsNew(last, Today()); }

}  // namespace Clock
