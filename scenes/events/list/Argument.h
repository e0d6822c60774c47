#pragma once

#include <cstdint>

#include "engine/base/Value.h"

// How other screens open the overlay "Map.EventListDialog": what is going on now, the trials, and the exchange shops.
namespace Ivra::Scenes::Map::EventListDialog {

enum class EventListType : int32_t { None, Trial, Exchange };  // the page that is shown first; None: the events

struct Argument : Engine::Boxed {
    // The trials' data have to be there; see Home::Connect::RequestGetTrialEventData.
    explicit Argument(EventListType type, bool listUnplayableTrials = false)
        : type_(type), listUnplayableTrials_(listUnplayableTrials) {}

    EventListType type_;
    bool listUnplayableTrials_;  // closed trials, too, with the time of their return
};

}  // namespace Ivra::Scenes::Map::EventListDialog
