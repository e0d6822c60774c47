#pragma once

#include <chrono>
#include <cstdint>
#include <string>

#include "engine/base/Decimal.h"
#include "framework/net/time/DateTime.h"

namespace Ivra::Util {

// Turns times of the server (milliseconds since 1970) into the texts that players read. What is below 0 shows as 0.
class Static {
public:
    enum class TimeFormat : int32_t {
        HHMMSS,  // 25:01:01, with as many hours as there are
        MMSS,
        YYMMDDHHMMSS,  // nothing
        JP,            // 1日1時間
        JPRemain,      // what is left, from the text table
        HHMM,
        JPLast,  // how long ago, from the text table
    };

    // What is left of a time, as a number and its unit.
    struct TimeDateSet {
        int32_t type = 0;  // 0 days, 1 hours, 2 minutes, 3 less than a minute
        int32_t time = 0;
        std::string strDatetime;
    };

    static constexpr float DETAIL_PRESSED_TIMER = 0.5f;  // seconds until a press is a long one
    static constexpr float SCREEN_BASE_W = 640, SCREEN_BASE_H = 1136;
    static constexpr std::chrono::sys_seconds UNIX_EPOCH{};

    static std::string TimeToString(int64_t time, TimeFormat format);
    // Months have 30 days and years 360. With `roundZeroMin`, no minutes count as one.
    static std::string TimeStringJP(int64_t day, int64_t hour, int64_t min, bool roundZeroMin);
    static std::string TimeStringJPRemain(int64_t day, int64_t hour, int64_t min, int64_t sec);
    static std::string TimeStringJpLast(int64_t day, int64_t hour, int64_t min, int64_t sec);

    // True when the end has passed by the server's clock.
    static bool GetRemainTime(int64_t endTime, std::string& remainTimeStr, int64_t& remainTime);
    static bool GetRemainTime(int64_t endTime, std::string& remainTime);
    static std::string GetRemainModelTransfer(int64_t endTime);
    static TimeDateSet GetRemindTime_TimeDateSet(int64_t endTime);

    // Whole seconds, in milliseconds.
    static int64_t ToUnixTime(const ZLKIT::Common::Time::DateTime& targetTime);

    // What must not outlast a return to the title.
    static void ResetApplicationStatics();
};

struct DateTimeExtension {
    // What the device's clock shows then.
    static ZLKIT::Common::Time::DateTime FromUnixTime(int64_t unixTime);
};

struct DecimalExtensions {
    // Cuts towards zero. Throws std::out_of_range for digits outside 0 to 28.
    static Engine::Decimal FloorWithDigits(const Engine::Decimal& value, int32_t digits);
};

}  // namespace Ivra::Util
