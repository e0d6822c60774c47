#pragma once

#include <cstdint>
#include <functional>
#include <memory>

namespace Ivra::Http {
namespace EventPortal {
struct GetEventPortalListResponse;
}
namespace Home {
struct GetTrialEventDataResponse;
}
namespace StoryMap {
struct GetStoryMapListResponse;
}
}  // namespace Ivra::Http

namespace Ivra::Scenes::Home {

// The calls behind the home screen's entrances. What an answer brings is in the data store when the callback comes.
// After a failure no callback comes: the player has read why, and the home screen has his taps again.
class Connect {
public:
    using Done = std::function<void()>;
    template <class Answer>
    using Answered = std::function<void(const Answer& answer)>;

    // The events of one of the fixed stages: type 7 is growth, 9 amulets, 12 the story.
    static void RequestGetQuestData(int32_t eventType, Done callback);
    static void RequestGetEventPortalListData(Answered<Http::EventPortal::GetEventPortalListResponse> callback);
    static void RequestGetTrialEventData(int32_t eventType, int32_t eventPortalId, Done callback, Done failed = {});
    static void RequestGetTowerData(Done callback);
    // Also into the store's battle passes.
    static void RequestGetBattlePassDetail(int32_t eventId, Done callback);
    static void RequestGetStoryMapList(Answered<Http::StoryMap::GetStoryMapListResponse> callback);
};

}  // namespace Ivra::Scenes::Home
