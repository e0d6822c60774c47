#pragma once

#include "api/adventure/Adventure.h"
#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/collectword/CollectWord.h"
#include "api/event/Event.h"
#include "api/infodata/InfoData.h"
#include "api/loginbonus/LoginBonus.h"
#include "api/master/Quest.h"
#include "api/quest/Quest.h"
#include "api/user/User.h"

// What every return to the world map brings up to date.

namespace Ivra::Http {

namespace Map {

// `cards` and `decks` come only when the request asked for them.
struct MapResponse : Response {
    std::shared_ptr<User::UserInfo> usr;
    std::vector<std::shared_ptr<Quest::Map>> map_list;
    std::optional<std::vector<std::shared_ptr<Quest::Area>>> area_list;  // none: the areas stay as they were
    std::vector<std::shared_ptr<Quest::Stage>> stage_list;
    std::shared_ptr<Event::Display> story;
    std::vector<std::shared_ptr<CollectWord::CollectWordInfo>> collect_word_list;
    std::vector<std::shared_ptr<Adventure::AdventureInfo>> adv_list;
    std::shared_ptr<User::NoticeDetail> notice_present_box;
    std::shared_ptr<User::NoticeDetail> notice_evolve_box;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    std::vector<std::shared_ptr<InfoData::InfoDataInfo>> info_data_list;
    std::vector<std::string> panel_icon_images;
    std::vector<std::shared_ptr<Card::CardInfo>> cards;
    std::vector<std::shared_ptr<Card::Deck>> decks;
    std::optional<std::vector<std::shared_ptr<LoginBonus::LoginBonusInfo>>> bonuses;  // none: no visit to reward
    RECORD(MapResponse, usr, map_list, area_list, stage_list, story, collect_word_list, adv_list, notice_present_box,
           notice_evolve_box, notice_homework_box, notice_panel_boxes, info_data_list, panel_icon_images, cards, decks,
           bonuses)
};

struct MapRequest : Call<MapRequest, MapResponse> {
    static constexpr CallSettings call{.path = "Map.do"};
    int32_t event_id{};  // the adventure that the player is on; 0 on the world map
    int32_t map_id{};
    bool is_login{};  // the client has no cards or decks yet
    FORM_FIELDS(event_id, map_id, is_login)
};

struct CollectSilverResponse : Response {
    int32_t add_silver{};
    int32_t total_silver{};
    std::shared_ptr<User::UserInfo> usr;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    RECORD(CollectSilverResponse, add_silver, total_silver, usr, notice_homework_box, notice_panel_boxes)
};

// Collects the flowers of the word tree.
struct CollectSilverRequest : Call<CollectSilverRequest, CollectSilverResponse> {
    static constexpr CallSettings call{.path = "CollectSilver.do"};
};

// No answer carries this record and the next.
struct URLInfo {
    std::string url;
    std::string text;
    RECORD(URLInfo, url, text)
};

}  // namespace Map

struct MapBase {
    int32_t map_id{};
    std::string map_name;
    RECORD(MapBase, map_id, map_name)
};

}  // namespace Ivra::Http
