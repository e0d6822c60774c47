#pragma once

#include "api/base/Record.h"
#include "api/quest/QuestInfo.h"

// What a fallen party can do: pay to go on, or give up.

namespace Ivra::Http::Battle {

struct BattleContinueResponse : Response {
    int32_t cp_num{};  // what the player has left of the paid currency
    RECORD(BattleContinueResponse, cp_num)
};

struct BattleContinueRequest : Call<BattleContinueRequest, BattleContinueResponse> {
    static constexpr CallSettings call{.path = "BattleContinue.do"};
    int32_t quest_id{};
    FORM_FIELDS(quest_id)
};

struct BattleRetireResponse : Response {
    int32_t ap{};
    int32_t ap_max{};
    int32_t ap_recover_sec{};
    int64_t ap_next_recover_ts{};
    int64_t ap_full_recover_ts{};
    std::shared_ptr<Quest::QuestInfo> retire_quest;
    RECORD(BattleRetireResponse, ap, ap_max, ap_recover_sec, ap_next_recover_ts, ap_full_recover_ts, retire_quest)
};

struct BattleRetireRequest : Call<BattleRetireRequest, BattleRetireResponse> {
    static constexpr CallSettings call{.path = "BattleRetire.do"};
    int32_t quest_id{};
    bool is_multi{};
    int32_t total_rooms{};  // as in BattleEntryRequest
    int32_t total_users{};
    std::vector<int32_t> found_weaks_ids;
    FORM_FIELDS(quest_id, is_multi, total_rooms, total_users, found_weaks_ids)
};

}  // namespace Ivra::Http::Battle
