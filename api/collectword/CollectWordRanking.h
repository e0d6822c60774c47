/*
 * Fetches the standings of a word collection: the request sends the event's id with a ranking
 * number, and the answer brings the players as shared records.
 */
#pragma once

#include "api/base/Record.h"
#include "api/ranking/Ranking.h"

namespace Ivra::Http::CollectWord {

struct CollectWordRankingResponse : Response {
    std::vector<std::shared_ptr<Ranking::User>> usr;
    RECORD(CollectWordRankingResponse, usr)
};

struct CollectWordRankingRequest : Call<CollectWordRankingRequest, CollectWordRankingResponse> {
    static constexpr CallSettings call{.path = "CollectWordRanking.do"};
    int32_t event_id{};
    int32_t ranking{};  // 0
    FORM_FIELDS(event_id, ranking)
};

}  // namespace Ivra::Http::CollectWord
