#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "api/eventportal/EventPortal.h"
#include "server/rules/Clock.h"

// The page of an event: as clients are told of it, and what only the server knows. A row of the table "event_portals".
struct EventPortal : Ivra::Http::EventPortal::PortalDetail {
    int32_t open_days{};    // it is there for so many days,
    int32_t period_days{};  // and comes again after so many; 0: it has no end
    std::vector<int32_t> event_ids;
    DERIVED_RECORD(EventPortal, Ivra::Http::EventPortal::PortalDetail, open_days, period_days, event_ids)

    int64_t FirstDay() const { return Clock::FirstDayOfPeriod(period_days); }
    int64_t End() const { return Clock::BeginOf(FirstDay() + open_days); }
    bool IsOpen() const { return period_days == 0 || Clock::Now() < End(); }
    // Whether the event, or the trial, belongs to it.
    bool Has(int32_t eventId) const {
        return std::ranges::find(event_ids, eventId) != event_ids.end() ||
               std::ranges::find(trial_ids, eventId) != trial_ids.end();
    }
};
