#include "server/rules/Clock.h"

#include <atomic>
#include <chrono>

namespace {

std::atomic<int64_t> passed = 0;

}  // namespace

int64_t Clock::Now() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() + passed;
}

void Clock::Pass(int64_t milliseconds) { passed += milliseconds; }

bool Clock::IsNew(int64_t& last, int64_t present) {
    const bool isLater = present > last;
    if (isLater || last > present + 1) last = present;
    return isLater;
}
