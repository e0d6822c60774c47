#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "data/store/Records.h"

namespace Ivra::Http::Event {
struct EventInfo;
struct NotificationEvent;
}  // namespace Ivra::Http::Event
namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {
struct TrialLibraryData;
}

namespace Ivra::Util {

class IDataRepository;

namespace Repository {

// What the answer for the library of closed trials brings.
class TrialEventRepository {
public:
    explicit TrialEventRepository(IDataRepository& store) : store_(store) {}

    Records<Http::Event::EventInfo> LibraryEventList;
    Records<Http::Event::NotificationEvent> NotificationEventList;  // trials that are new in it
    std::vector<int32_t> LimitedEventIdList;

    bool IsShowTrialLibraryNotificationBadge() const;
    bool IsLimitedEventId(int32_t eventId) const;

private:
    IDataRepository& store_;
};

// The library of closed trials, which the player can reopen for points.
class TrialLibraryDataRepository {
public:
    using TrialLibraryData = Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryData;

    explicit TrialLibraryDataRepository(IDataRepository& store) : store_(store) {}

    bool LibraryBadgeStatus = false;
    bool TrialPointUpdateBadgeStatus = false;
    bool TrialPointCampaignStatus = false;
    bool TrialLibraryUpdateBadgeStatus = false;

    // The events that the library lists.
    const std::vector<int32_t>& LibraryTrialDisplay() const { return displayIds_; }
    void UpdateLibraryTrialDisplay(std::vector<int32_t> eventIds) { displayIds_ = std::move(eventIds); }
    void AddLibraryTrialDisplay(int32_t trialId);
    // Makes the library's list of them: by the element and rarity of their cards, and before them for each element the
    // trial that leads to it.
    void UpdateTrialLibraryData(const Records<Http::Event::EventInfo>& playable,
                                const Records<Http::Event::EventInfo>& opening);
    const Records<TrialLibraryData>& GetAllTrialLibraryDataList() const { return library_; }

    // Something is new, or the player has all the points that he can have.
    bool IsShowTrialLibraryBadge() const;

private:
    IDataRepository& store_;
    std::vector<int32_t> displayIds_;
    Records<TrialLibraryData> library_;
};

}  // namespace Repository
}  // namespace Ivra::Util
