#pragma once

#include "server/rules/Clock.h"

// Tests that depend on the hour or the weekday let the server's time pass until then.

inline void WaitUntilHour(int64_t hourInJapan) {
    constexpr int64_t kHour = 60 * Clock::kMinute, kJapan = 9 * kHour;
    const int64_t time = (Clock::Now() + kJapan) % Clock::kDay;
    Clock::Pass((hourInJapan * kHour - time + Clock::kDay) % Clock::kDay);
}
inline void WaitUntilTuesday() {
    const int64_t monday = Clock::FirstDayOf(Clock::WeekOf(Clock::Today()) + 1);
    Clock::Pass(Clock::BeginOf(monday + 1) - Clock::Now());
}
