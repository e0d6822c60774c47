/*
 * Shifts UTC milliseconds by the chosen clock's lead, so that the digits of the DateTime already
 * show that clock. The Kind stored with them decides the way back: Utc digits are counted as they
 * stand, while others are read as the device's local time.
 */
#include "framework/net/time/UnixTime.h"

#include <ctime>

namespace ZLKIT::Common::Time {

using std::chrono::milliseconds;
using std::chrono::seconds;

namespace {

// How far the device's clock was ahead of UTC at that moment.
seconds LocalOffset(milliseconds unixTime) {
    // Floor rather than truncation, so that -1 ms belongs to second -1 and not to second 0.
    const std::time_t moment = std::chrono::floor<seconds>(unixTime).count();
    std::tm local{};
    return localtime_r(&moment, &local) ? seconds(local.tm_gmtoff) : seconds(0);
}

}  // namespace

DateTime UnixTime::ConvertDateTime(int64_t unixTime, TimeLocale locale) {
    if (locale == TimeLocale::Default) locale = defaultLocale;
    const milliseconds moment = DateTime(milliseconds(unixTime)).Shown();  // within the calendar's years
    switch (locale) {
        case TimeLocale::GMT:
            return DateTime(moment, DateTime::Kind::Utc);
        case TimeLocale::Local:
            return DateTime(moment + LocalOffset(moment), DateTime::Kind::Local);
        // Besides JST, this takes a defaultLocale that is itself Default.
        default:
            return DateTime(moment + std::chrono::hours(9), DateTime::Kind::Utc);
    }
}

int64_t UnixTime::ConvertUnixTime(const DateTime& dateTime) {
    const milliseconds shown = dateTime.Shown();
    if (dateTime.GetKind() == DateTime::Kind::Utc) return shown.count();
    const seconds whole = std::chrono::floor<seconds>(shown);
    const std::time_t asUtc = whole.count();
    std::tm local{};
    // Only splits the shown digits into fields; mktime then reads the same fields as local time.
    // The milliseconds, for which tm has no room, are added back afterwards.
    gmtime_r(&asUtc, &local);
    local.tm_isdst = -1;  // the device knows
    return (seconds(std::mktime(&local)) + (shown - whole)).count();
}

std::string UnixTime::ConvertDateTimeString(int64_t unixTime, std::string_view format, TimeLocale locale) {
    return unixTime <= 0 ? "" : ConvertDateTime(unixTime, locale).ToString(format);
}

}  // namespace ZLKIT::Common::Time
