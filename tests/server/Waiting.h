#pragma once

#include "server/rules/Clock.h"

// Tests begin at the same moment whenever they run, so that none fails on certain days: at noon in Japan on a Tuesday,
// in the middle of a competition's first round, while the pages of all events are open.
inline void BeginOnATuesday() {
    constexpr int64_t kTuesday = 1'805'166'000'000;
    Clock::Pass(kTuesday - Clock::Now());
}

// Those that depend on another hour let the server's time pass until then.
inline void WaitUntilHour(int64_t hourInJapan) {
    const int64_t now = Clock::Now(), then = Clock::MidnightBefore(now) + hourInJapan * Clock::kHour;
    Clock::Pass(then < now ? then + Clock::kDay - now : then - now);
}
