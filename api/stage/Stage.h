#pragma once

#include "api/account/Loading.h"
#include "api/adventure/Adventure.h"
#include "api/base/Record.h"
#include "api/collectword/CollectWord.h"
#include "api/event/Event.h"
#include "api/master/Quest.h"
#include "api/quest/Quest.h"
#include "api/tower/Tower.h"

namespace Ivra::Http::Stage {

struct StageResponse : Response {
    std::vector<std::shared_ptr<Quest::Map>> map_list;
    std::vector<std::shared_ptr<Quest::Area>> area_list;
    std::vector<std::shared_ptr<Quest::Stage>> stage_list;
    std::vector<std::shared_ptr<Event::Display>> display_id_list;
    std::shared_ptr<Event::Display> story;
    std::shared_ptr<Event::Display> trial_lineup;
    std::vector<std::shared_ptr<Event::Display>> main_banner_list;
    std::vector<std::shared_ptr<CollectWord::CollectWordInfo>> collect_word_list;
    std::vector<std::shared_ptr<Tower::TowerBase>> tower_base_list;
    std::vector<std::shared_ptr<Tower::TowerInfo>> tower_list;
    std::vector<std::shared_ptr<Adventure::AdventureInfo>> adv_list;
    std::shared_ptr<Loading> loading;
    std::vector<std::shared_ptr<Event::EventInfo>> library_event_list;
    std::vector<int32_t> library_trial_display;
    std::vector<std::shared_ptr<LoadingEvent>> trial_schedule;
    RECORD(StageResponse, map_list, area_list, stage_list, display_id_list, story, trial_lineup, main_banner_list,
           collect_word_list, tower_base_list, tower_list, adv_list, loading, library_event_list, library_trial_display,
           trial_schedule)
};

struct StageRequest : Call<StageRequest, StageResponse> {
    static constexpr CallSettings call{.path = "Stage.do"};
    int32_t event_id{};
    int32_t map_id{};
    FORM_FIELDS(event_id, map_id)
};

}  // namespace Ivra::Http::Stage
