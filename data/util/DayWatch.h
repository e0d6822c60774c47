#pragma once

#include <algorithm>
#include <cstdint>

#include "api/base/Rules.h"
#include "engine/frame/SleepClock.h"
#include "framework/net/time/Manager.h"

namespace Ivra::Util {

// Notices that a day has begun since a screen asked the server for what each day brings. The player may look on
// meanwhile, or his device sleep through the night. It takes its time: long after the latest answer the client's clock
// may be ahead, and a device that has just woken has no network yet.
class DayWatch {
public:
    DayWatch() { Begin(); }
    void Begin() { day_ = Rules::DayOf(std::max(Clock::answerTime(), Clock::clientTime() - kPatience * 1000)); }
    bool IsOver() const {
        return Engine::SleepClock::AwakeFor() > kPatience &&
               Rules::DayOf(Clock::clientTime() - kPatience * 1000) > day_;
    }

private:
    using Clock = ZLKIT::Common::Time::Manager;
    static constexpr int64_t kPatience = 10;  // seconds

    int64_t day_;
};

}  // namespace Ivra::Util
