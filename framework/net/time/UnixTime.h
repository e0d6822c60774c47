#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/net/time/DateTime.h"

namespace ZLKIT::Common::Time {

// Whose clock a date-time shows: Japan's, UTC, or the device's. Default is the one that the language brings.
enum class TimeLocale : int32_t { Default = -1, JST, GMT, Local };

// Times on the wire are milliseconds since 1970 in UTC. This turns them into what players read, and back.
class UnixTime {
public:
    // Set once at start.
    static inline TimeLocale defaultLocale = TimeLocale::JST;

    static DateTime ConvertDateTime(int64_t unixTime, TimeLocale locale = TimeLocale::Default);
    // One that shows Japan's time is taken for UTC, so it comes back nine hours late.
    static int64_t ConvertUnixTime(const DateTime& dateTime);
    // Empty for no time (0 or less).
    static std::string ConvertDateTimeString(int64_t unixTime, std::string_view format,
                                             TimeLocale locale = TimeLocale::Default);
};

}  // namespace ZLKIT::Common::Time
