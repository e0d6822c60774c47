#pragma once

#include <cstdint>
#include <vector>

#include "api/eventportal/EventPortal.h"

// The page of an event: as clients are told of it, and what only the server knows. A row of the table "event_portals".
struct EventPortal : Ivra::Http::EventPortal::PortalDetail {
    int32_t open_days{};    // it is there for so many days,
    int32_t period_days{};  // and comes again after so many; 0: it has no end
    std::vector<int32_t> event_ids;
    DERIVED_RECORD(EventPortal, Ivra::Http::EventPortal::PortalDetail, open_days, period_days, event_ids)
};
