/*
 * Cuts spans of milliseconds into days, hours, minutes and seconds and words them, either with
 * fixed patterns or through the text table. The methods for an end time first subtract the client
 * time of the time manager, then format the difference. `Parts` does the cutting for
 * `TimeToString`, `GetRemainTime` and `GetRemindTime_TimeDateSet`, while the `TimeString` methods
 * take parts that are already cut. Divisions drop the remainder, so a unit counts only once it is
 * complete.
 */
#include "data/util/Static.h"

#include <algorithm>
#include <stdexcept>

#include "data/context/ScreenServices.h"
#include "engine/base/Format.h"
#include "framework/net/time/Manager.h"
#include "framework/net/time/UnixTime.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Util {

using Engine::Format;
using ZLKIT::Text::Manager;

namespace {

constexpr int64_t kSecond = 1000, kMinute = 60 * kSecond, kHour = 60 * kMinute, kDay = 24 * kHour;

// A time cut into its parts.
struct Parts {
    explicit Parts(int64_t time) {
        // Without this a negative time would give negative parts, since division and remainder
        // keep the sign.
        time = std::max<int64_t>(time, 0);
        // Hours in total, whereas `hour` starts again each day: 90061000 ms give allHours 25, day
        // 1, hour 1, min 1 and sec 1.
        allHours = time / kHour;
        day = time / kDay;
        hour = time % kDay / kHour;
        min = time % kHour / kMinute;
        sec = time % kMinute / kSecond;
    }
    int64_t allHours, day, hour, min, sec;
};

}  // namespace

std::string Static::TimeToString(int64_t time, TimeFormat format) {
    const Parts parts(time);
    switch (format) {
        case TimeFormat::HHMMSS:
            return Format("{0:D2}:{1:D2}:{2:D2}", {parts.allHours, parts.min, parts.sec});
        case TimeFormat::MMSS:
            // Hours are dropped, not carried into the minutes: 3661000 ms show as 01:01.
            return Format("{0:D2}:{1:D2}", {parts.min, parts.sec});
        case TimeFormat::HHMM:
            return Format("{0:D2}:{1:D2}", {parts.allHours, parts.min});
        case TimeFormat::JP:
            return TimeStringJP(parts.day, parts.hour, parts.min, false);
        case TimeFormat::JPRemain:
            return TimeStringJPRemain(parts.day, parts.hour, parts.min, parts.sec);
        case TimeFormat::JPLast:
            return TimeStringJpLast(parts.day, parts.hour, parts.min, parts.sec);
        // YYMMDDHHMMSS ends here too, and gives an empty text.
        default:
            return "";
    }
}

std::string Static::TimeStringJP(int64_t day, int64_t hour, int64_t min, bool roundZeroMin) {
    // Only the minutes change, so it shows only in the two branches below a day: 2 hours and 0
    // minutes read 2時間1分.
    if (min == 0 && roundZeroMin) min = 1;
    // The limit is 365 although a year is divided as 360 days, so 365 days still read 12月5日, and
    // 400 days read 1年1月 (40 days left over, cut to one month).
    if (day > 365) return Format("{0}年{1}月", {day / 360, day % 360 / 30});
    if (day > 30) return Format("{0}月{1}日", {day / 30, day % 30});
    if (day >= 1) return Format("{0}日{1}時間", {day, hour});
    if (hour >= 1) return Format("{0}時間{1}分", {hour, min});
    return Format("{0}分", {min});
}

std::string Static::TimeStringJPRemain(int64_t day, int64_t hour, int64_t min, int64_t sec) {
    if (day >= 1) return Manager::GetText("shop_remain_days", {day});
    if (hour >= 1) return Manager::GetText("shop_remain_hours", {hour});
    // The minutes go in as text with two digits, so 5 becomes 05; days and hours go in as plain
    // numbers.
    if (min >= 1) return Manager::GetText("shop_remain_min", {Format("{0:D2}", {min})});
    // From 1 to 59 seconds the text is that for the last minute; the one for the end needs zero
    // seconds.
    return Manager::GetText(sec >= 1 ? "shop_remain_one_min" : "shop_remain_end");
}

// Uses the same limits as `TimeStringJP` but names only the largest unit: 45 days are one month.
// Seconds play no part, so less than a minute gives 0 minutes.
std::string Static::TimeStringJpLast(int64_t day, int64_t hour, int64_t min, int64_t sec) {
    if (day > 365) return Manager::GetText("common_last_time_year", {day / 360});
    if (day > 30) return Manager::GetText("common_last_time_month", {day / 30});
    if (day >= 1) return Manager::GetText("common_last_time_day", {day});
    if (hour >= 1) return Manager::GetText("common_last_time_hour", {hour});
    return Manager::GetText("common_last_time_min", {min});
}

bool Static::GetRemainTime(int64_t endTime, std::string& remainTimeStr, int64_t& remainTime) {
    remainTime = endTime - ZLKIT::Common::Time::Manager::clientTime();
    // An end that is exactly now isn't past yet: the text is 0:00 as well, but the result is
    // false. When it is past, `remainTime` stays negative for the caller.
    if (remainTime < 0) {
        remainTimeStr = "0:00";
        return true;
    }
    const Parts parts(remainTime);
    // Hours appear only when there are some: 61000 ms give 1:01, and 3661000 ms give 1:01:01.
    remainTimeStr = parts.allHours > 0 ? Format("{0}:{1:D2}:{2:D2}", {parts.allHours, parts.min, parts.sec})
                                       : Format("{0}:{1:D2}", {parts.min, parts.sec});
    return false;
}

bool Static::GetRemainTime(int64_t endTime, std::string& remainTime) {
    int64_t milliseconds = 0;
    return GetRemainTime(endTime, remainTime, milliseconds);
}

std::string Static::GetRemainModelTransfer(int64_t endTime) {
    std::string text;
    int64_t remainTime = 0;
    // Only the number is used here, the text is thrown away. With less than a second left the
    // seconds are cut to 0, so the text for the end already shows.
    return TimeToString(GetRemainTime(endTime, text, remainTime) ? 0 : remainTime, TimeFormat::JPRemain);
}

Static::TimeDateSet Static::GetRemindTime_TimeDateSet(int64_t endTime) {
    const Parts parts(endTime - ZLKIT::Common::Time::Manager::clientTime());
    if (parts.day >= 1) return {0, static_cast<int32_t>(parts.day), Manager::GetText("common_day")};
    if (parts.hour >= 1) return {1, static_cast<int32_t>(parts.hour), Manager::GetText("common_hour")};
    if (parts.min >= 1) return {2, static_cast<int32_t>(parts.min), Manager::GetText("common_min")};
    // The number is 1 whatever the seconds are, because the unit text already says less than a
    // minute.
    if (parts.sec >= 1) return {3, 1, Manager::GetText("common_min") + Manager::GetText("common_less")};
    // Under one second, or past the end, the type is 0 as for days; the time of 0 and the empty
    // unit text mark this case.
    return {};
}

int64_t Static::ToUnixTime(const ZLKIT::Common::Time::DateTime& targetTime) {
    // Dividing and multiplying whole numbers drops the milliseconds: 1234567 becomes 1234000.
    return ZLKIT::Common::Time::UnixTime::ConvertUnixTime(targetTime) / kSecond * kSecond;
}

void Static::ResetApplicationStatics() { ScreenServices::current.resetLotteryResult(); }

ZLKIT::Common::Time::DateTime DateTimeExtension::FromUnixTime(int64_t unixTime) {
    return ZLKIT::Common::Time::UnixTime::ConvertDateTime(unixTime, ZLKIT::Common::Time::TimeLocale::Local);
}

Engine::Decimal DecimalExtensions::FloorWithDigits(const Engine::Decimal& value, int32_t digits) {
    if (digits < 0 || digits > 28) throw std::out_of_range("digits");
    // The rest works on the text, to take off zeros that the fraction ends with: 2.50 becomes 2.5.
    std::string text = value.Truncate(digits).ToString();
    // Only with a decimal point may zeros go; without this check 100 would become 1.
    if (text.find('.') != std::string::npos) text.erase(text.find_last_not_of('0') + 1);
    // When the whole fraction was zeros the point is left over, as in "2." from 2.00.
    if (text.ends_with('.')) text.pop_back();
    return Engine::Decimal::Parse(text).value_or(0);
}

}  // namespace Ivra::Util
