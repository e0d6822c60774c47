#pragma once

#include "api/anniversary/Anniversary.h"
#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/collectword/CollectWord.h"
#include "api/competition/Competition.h"
#include "api/event/Event.h"
#include "api/home/Home.h"
#include "api/infodata/InfoData.h"
#include "api/loginbonus/LoginBonus.h"
#include "api/quest/QuestInfo.h"
#include "api/tower/Tower.h"
#include "api/user/User.h"

// The home screen: what it shows at each return, and the quests behind its buttons.

namespace Ivra::Http::Home {

// A badge hash stands for all that a list holds; the list's badge is shown while it is another one than at the last
// look.
struct HomeResponse : Response {
    std::shared_ptr<User::UserInfo> usr;
    std::vector<std::shared_ptr<CollectWord::CollectWordInfo>> collect_word_list;
    std::optional<std::vector<std::shared_ptr<LoginBonus::LoginBonusInfo>>> bonuses;  // none: the last ones stay
    std::shared_ptr<User::NoticeDetail> notice_present_box;
    std::shared_ptr<User::NoticeDetail> notice_evolve_box;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    std::vector<std::shared_ptr<Card::CardInfo>> cards;  // all, or none when the client has them
    std::vector<std::shared_ptr<Card::Deck>> decks;
    std::vector<std::shared_ptr<InfoData::InfoDataInfo>> info_data_list;
    std::string guild_kick_msg;
    int32_t guild_kick_type{};  // 1: the player was removed from his guild; 2: it was dissolved
    int32_t guild_multi_room_num{};
    std::vector<std::shared_ptr<Quest::QuestTicker>> ticker_list;
    std::vector<std::string> panel_icon_images;
    bool event_open_status{};
    std::vector<int32_t> trial_icon_card_id_list;
    int32_t event_badge_hash{};
    int64_t tower_end_ts{};  // 0: there is no tower
    bool library_badge_status{};
    int32_t trial_badge_hash{};
    int32_t amulet_badge_hash{};
    bool trial_library_point_badge{};
    bool trial_library_point_campaign{};
    bool trial_library_update_badge{};
    int32_t free_gacha_id{};  // a free lottery to point out
    std::shared_ptr<MinigameHomeIcon> minigameIcon;
    std::vector<std::shared_ptr<AvailableFunctionFlag>> available_function_flag_list;
    std::optional<std::vector<std::shared_ptr<BattlePassHomeButton>>> battle_pass_home_buttons;  // none: as before
    std::shared_ptr<Competition::CompetitionEventInfo> competition_event_info;
    std::shared_ptr<Anniversary::AnniversaryEventInfo> anniversary_event_info;
    std::string friend_invite_campaign_id;
    RECORD(HomeResponse, usr, collect_word_list, bonuses, notice_present_box, notice_evolve_box, notice_homework_box,
           notice_panel_boxes, cards, decks, info_data_list, guild_kick_msg, guild_kick_type, guild_multi_room_num,
           ticker_list, panel_icon_images, event_open_status, trial_icon_card_id_list, event_badge_hash, tower_end_ts,
           library_badge_status, trial_badge_hash, amulet_badge_hash, trial_library_point_badge,
           trial_library_point_campaign, trial_library_update_badge, free_gacha_id, minigameIcon,
           available_function_flag_list, battle_pass_home_buttons, competition_event_info, anniversary_event_info,
           friend_invite_campaign_id)
};

struct HomeRequest : Call<HomeRequest, HomeResponse> {
    static constexpr CallSettings call{.path = "Home.do"};
    bool is_login{};  // the client has no cards or no decks yet
    FORM_FIELDS(is_login)
};

struct GetQuestDataResponse : Response {
    std::vector<std::shared_ptr<Event::EventInfo>> event_list;
    RECORD(GetQuestDataResponse, event_list)
};

struct GetQuestDataRequest : Call<GetQuestDataRequest, GetQuestDataResponse> {
    static constexpr CallSettings call{.path = "GetQuestData.do"};
    int32_t type{};  // of the events: 7 material, 9 amulets, 12 story
    FORM_FIELDS(type)
};

struct GetTowerDataResponse : Response {
    std::shared_ptr<Tower::TowerInfo> tower;
    std::shared_ptr<Tower::TowerBase> towerBase;
    RECORD(GetTowerDataResponse, tower, towerBase)
};

struct GetTowerDataRequest : Call<GetTowerDataRequest, GetTowerDataResponse> {
    static constexpr CallSettings call{.path = "GetTowerData.do"};
};

struct GetTrialEventDataResponse : Response {
    std::vector<std::shared_ptr<Event::EventInfo>> trial_list;
    int32_t panel_progress{};
    std::vector<int32_t> trial_cycle_ids;
    RECORD(GetTrialEventDataResponse, trial_list, panel_progress, trial_cycle_ids)
};

struct GetTrialEventDataRequest : Call<GetTrialEventDataRequest, GetTrialEventDataResponse> {
    static constexpr CallSettings call{.path = "GetTrialEventData.do"};
    int32_t type{};             // 1
    int32_t event_portal_id{};  // 0: all trials
    FORM_FIELDS(type, event_portal_id)
};

}  // namespace Ivra::Http::Home
