#pragma once

#include "api/base/Record.h"

// The rewards that wait at the player's next levels.

namespace Ivra::Http::Home {

struct UserLevelReward {
    int32_t user_level{};
    int32_t item_id{};
    RECORD(UserLevelReward, user_level, item_id)
};

struct UserLevelRewardListResponse : Response {
    int64_t expire_time{};  // in milliseconds since 1970
    std::vector<std::shared_ptr<UserLevelReward>> rewards;
    RECORD(UserLevelRewardListResponse, expire_time, rewards)
};

struct UserLevelRewardListRequest : Call<UserLevelRewardListRequest, UserLevelRewardListResponse> {
    static constexpr CallSettings call{.path = "UserLevelRewardList.do"};
};

struct UserLevelRewardZavuveriListResponse : Response {
    std::vector<int32_t> cardBaseIds;
    RECORD(UserLevelRewardZavuveriListResponse, cardBaseIds)
};

// Asks which cards the reward of a level can bring.
struct UserLevelRewardZavuveriListRequest
    : Call<UserLevelRewardZavuveriListRequest, UserLevelRewardZavuveriListResponse> {
    static constexpr CallSettings call{.path = "UserLevelRewardZavuveriList.do"};
    int32_t level{};
    FORM_FIELDS(level)
};

}  // namespace Ivra::Http::Home
