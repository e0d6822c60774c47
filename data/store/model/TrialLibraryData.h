#pragma once

#include <memory>
#include <utility>

namespace Ivra::Http::Event {
struct EventInfo;
}

namespace Ivra::Scenes {
namespace Common {
struct EventData;
}

namespace Map::EventListDialog::TrialLibrary {

// A trial as the library of closed trials lists it.
struct TrialLibraryData {
    std::shared_ptr<Common::EventData> eventData;
    std::shared_ptr<Http::Event::EventInfo> trialData;  // nullptr while the player can't play it

    const std::shared_ptr<Common::EventData>& GetEventData() const { return eventData; }
    void SetEventData(std::shared_ptr<Common::EventData> event) { eventData = std::move(event); }
    const std::shared_ptr<Http::Event::EventInfo>& GetTrialData() const { return trialData; }
    void SetTrialData(std::shared_ptr<Http::Event::EventInfo> trial) { trialData = std::move(trial); }
};

}  // namespace Map::EventListDialog::TrialLibrary
}  // namespace Ivra::Scenes
