#pragma once

#include "api/base/Record.h"
#include "api/user/User.h"

namespace Ivra::Http::Home {

struct MinigameRank {
    int32_t count{};  // up to which a result has this rank
    std::string se_name;
    std::string message;
    RECORD(MinigameRank, count, se_name, message)
};

// A small game that is paid with one item and won in another.
struct MinigameInfo {
    int32_t game_id{};
    int32_t game_type{};  // 1 tapping, 2 making words
    int32_t item_id{};
    int32_t reward_item_id{};
    int32_t max_count{};
    std::string game_name;
    std::string tweet_retry_msg;
    std::string tweet_msg;
    std::vector<std::shared_ptr<MinigameRank>> rank_list;
    RECORD(MinigameInfo, game_id, game_type, item_id, reward_item_id, max_count, game_name, tweet_retry_msg, tweet_msg,
           rank_list)
};

struct MiniGameEntranceResponse : Response {
    std::shared_ptr<MinigameInfo> minigame;
    RECORD(MiniGameEntranceResponse, minigame)
};

struct MiniGameEntranceRequest : Call<MiniGameEntranceRequest, MiniGameEntranceResponse> {
    static constexpr CallSettings call{.path = "MiniGameEntrance.do"};
};

struct MiniGameResultResponse : Response {
    int32_t num{};                     // the count that the server accepted
    std::shared_ptr<User::Item> item;  // what the player now has
    RECORD(MiniGameResultResponse, num, item)
};

struct MiniGameResultRequest : Call<MiniGameResultRequest, MiniGameResultResponse> {
    static constexpr CallSettings call{.path = "MiniGameResult.do"};
    int32_t game_id{};
    int32_t result{};
    FORM_FIELDS(game_id, result)
};

}  // namespace Ivra::Http::Home
