#include "server/rules/Campaigns.h"

#include <algorithm>

#include "server/rules/Clock.h"

Campaign::Sum Campaign::Today(const World& world) {
    const auto weekday = static_cast<int32_t>(Clock::Today() - Clock::FirstDayOf(Clock::WeekOf(Clock::Today()))) + 1;
    Sum sum;
    for (const Campaign& campaign : world.Table<Campaign>("campaigns")) {
        if (std::ranges::find(campaign.weekdays, weekday) == campaign.weekdays.end()) continue;
        if (!campaign.text.empty()) sum.texts.push_back(campaign.text);
        sum.exp += campaign.exp;
        sum.library_points += campaign.library_points;
        sum.is_luk_max |= campaign.is_luk_max;
    }
    return sum;
}
