/*
 * Fetches the event pages in one call: the request carries no fields of its own, and the answer
 * holds a list of pages that mostly refer to shops, banners and trials by id.
 */
#pragma once

#include "api/base/Record.h"
#include "api/event/Event.h"

namespace Ivra::Http::EventPortal {

// The page of an event: its banners, shops, missions and trials in one place.
struct PortalDetail {
    // The shop list and trial data requests take a field of this name to narrow their answers; 0
    // there means all, so it can't pick out one page.
    int32_t event_portal_id{};
    std::string title;
    std::vector<std::string> how_to_play_image_ids;
    std::string how_to_play_webview;
    int64_t start_ts{};
    // Differs from the exchange shop's `end_ts`, where 0 means no end and -1 that nothing is said.
    int64_t end_ts{};  // below 0: the event has no end
    int32_t banner_id{};
    std::vector<int32_t> relation_item_ids;
    std::vector<int32_t> exchange_shop_ids;
    bool is_available_event_panel{};
    int32_t homework_sub_category_id{};  // the class of its missions; 0: none
    std::string trial_banner_path;
    std::vector<int32_t> trial_ids;
    std::vector<int32_t> relation_banner_ids;
    std::vector<std::shared_ptr<Event::EventInfo>> event_list;
    bool is_new{};
    bool is_recommend{};
    // Names every field in order of declaration; a new field belongs in both places.
    RECORD(PortalDetail, event_portal_id, title, how_to_play_image_ids, how_to_play_webview, start_ts, end_ts,
           banner_id, relation_item_ids, exchange_shop_ids, is_available_event_panel, homework_sub_category_id,
           trial_banner_path, trial_ids, relation_banner_ids, event_list, is_new, is_recommend)
};

struct GetEventPortalListResponse : Response {
    std::vector<std::shared_ptr<PortalDetail>> event_portal_list;
    RECORD(GetEventPortalListResponse, event_portal_list)
};

struct GetEventPortalListRequest : Call<GetEventPortalListRequest, GetEventPortalListResponse> {
    static constexpr CallSettings call{.path = "GetEventPortalList.do"};
};

}  // namespace Ivra::Http::EventPortal
