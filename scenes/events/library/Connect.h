#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "api/event/EventCalls.h"

namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

// The library's calls. The data store has their answers when the callback comes, and keeps what it had where a list is
// empty. A failed call answers nullptr, once the player has read why.
class Connect {
public:
    static void RequestGetTrialSchedule(
        std::function<void(const std::shared_ptr<Http::Event::GetTrialScheduleResponse>&)> callback);
    static void RequestGetTrialLibraryList(
        std::function<void(const std::shared_ptr<Http::Event::GetTrialLibraryListResponse>&)> callback);
    static void RequestLibraryOpen(
        int32_t event_id,
        std::function<void(const std::shared_ptr<Http::Event::LibraryOpenResponse>&, int32_t code)> callback);
};

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary
