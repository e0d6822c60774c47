#pragma once

#include "server/rules/Clock.h"

// Tests that depend on the hour or the weekday let the server's time pass until then.

inline void WaitUntilHour(int64_t hourInJapan) {
    const int64_t now = Clock::Now(), then = Clock::MidnightBefore(now) + hourInJapan * Clock::kHour;
    Clock::Pass(then < now ? then + Clock::kDay - now : then - now);
}
inline void WaitUntilTuesday() {
    const int64_t monday = Clock::FirstDayOf(Clock::WeekOf(Clock::Today()) + 1);
    Clock::Pass(Clock::BeginOf(monday + 1) - Clock::Now());
}
