#pragma once

#include "scenes/common/requests/Connect.h"

namespace Ivra::Http {
struct QivaInviteResponse;
namespace Map {
struct CollectSilverResponse;
}
namespace StoryMap {
struct GetStoryStageListResponse;
}
namespace User {
struct UserProfileResponse;
}
}  // namespace Ivra::Http

namespace Ivra::Scenes::Map {

// The calls of the world map and its neighbours. What an answer brings is in the data store when the callback comes.
// After a failure the callback gets no answer, and the player knows why.
class Connect : public Common::Connect {
public:
    static void RequestUserProfile(const std::string& userName, int32_t charaBaseId,
                                   Callback<Http::User::UserProfileResponse> callback);
    static void RequestSilver(Callback<Http::Map::CollectSilverResponse> callback, bool retry);
    static void RequestQivaInvite(const std::string& campaign_id, int32_t platform,
                                  Callback<Http::QivaInviteResponse> callback, bool retry);
    static void RequestStoryStageList(Callback<Http::StoryMap::GetStoryStageListResponse> callback,
                                      int32_t storyAreaId);
};

}  // namespace Ivra::Scenes::Map
