#pragma once

#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/homework/Homework.h"
#include "api/result/Result.h"
#include "api/user/User.h"

// The missions' lists, rewards and boards.

namespace Ivra::Http::Homework {

struct HomeworkListResponse : Response {
    std::vector<std::shared_ptr<HomeworkInfo>> homework_list;
    RECORD(HomeworkListResponse, homework_list)
};

struct HomeworkListRequest : Call<HomeworkListRequest, HomeworkListResponse> {
    static constexpr CallSettings call{.path = "HomeworkList.do"};
};

struct HomeworkGroupListResponse : Response {
    std::vector<std::shared_ptr<HomeworkInfo>> homework_list;
    RECORD(HomeworkGroupListResponse, homework_list)
};

struct HomeworkGroupListRequest : Call<HomeworkGroupListRequest, HomeworkGroupListResponse> {
    static constexpr CallSettings call{.path = "HomeworkGroupList.do"};
    int32_t mission_id{};
    int32_t group_id{};
    FORM_FIELDS(mission_id, group_id)
};

struct HomeworkRecvResponse : Response {
    std::shared_ptr<User::UserInfo> user;
    std::vector<std::shared_ptr<Result::RewardItem>> receive_list;
    std::vector<std::shared_ptr<Result::RewardItem>> failed_list;  // they went to the present box
    bool is_receive_failed{};
    std::vector<std::shared_ptr<Card::CardInfo>> cards;
    std::shared_ptr<User::NoticeDetail> notice_present_box;
    std::shared_ptr<User::NoticeDetail> notice_evolve_box;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    RECORD(HomeworkRecvResponse, user, receive_list, failed_list, is_receive_failed, cards, notice_present_box,
           notice_evolve_box, notice_homework_box, notice_panel_boxes)
};

// Takes the rewards of a cleared mission.
struct HomeworkRecvRequest : Call<HomeworkRecvRequest, HomeworkRecvResponse> {
    static constexpr CallSettings call{.path = "HomeworkRecv.do"};
    int32_t homework_id{};  // its `mission_id`; 0: of all
    FORM_FIELDS(homework_id)
};

struct HomeworkBrowserOpenResponse : Response {
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    RECORD(HomeworkBrowserOpenResponse, notice_homework_box, notice_panel_boxes)
};

// Tells that the player opens the web page of a mission.
struct HomeworkBrowserOpenRequest : Call<HomeworkBrowserOpenRequest, HomeworkBrowserOpenResponse> {
    static constexpr CallSettings call{.path = "HomeworkBrowserOpen.do"};
    int32_t homework_webview_id{};
    FORM_FIELDS(homework_webview_id)
};

// One board of a series, as the list of its rewards shows it.
struct PanelInfo {
    std::string InfoText;
    std::string symbol_image;
    std::shared_ptr<HomeworkInfo> complete_mission;
    std::vector<std::shared_ptr<HomeworkInfo>> mission_list;
    RECORD(PanelInfo, InfoText, symbol_image, complete_mission, mission_list)
};

// The board that the player is at. It is complete once no mission is open.
struct PanelHomeworkResponse : Response {
    int32_t page_num{};
    std::string InfoText;  // what the figure beside the board says
    int32_t panel_group_id{};
    std::vector<std::shared_ptr<PanelInfo>> other_panel_info;
    std::vector<std::shared_ptr<HomeworkInfo>> homework_list;  // the open missions
    std::shared_ptr<HomeworkInfo> complete_homework;           // the reward for the whole board
    bool have_next{};
    std::string back_panel_image;
    std::string symbol_image;
    std::string title;
    int64_t limit_ts{};
    std::vector<std::shared_ptr<HomeworkInfo>> clear_homework_list;
    std::vector<std::shared_ptr<Result::RewardItem>> receive_list;  // received with this answer
    std::vector<std::shared_ptr<Result::RewardItem>> failed_list;
    bool is_receive_failed{};
    std::shared_ptr<User::UserInfo> user;
    std::vector<std::shared_ptr<Card::CardInfo>> cards;
    std::shared_ptr<User::NoticeDetail> notice_present_box;
    std::shared_ptr<User::NoticeDetail> notice_evolve_box;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    RECORD(PanelHomeworkResponse, page_num, InfoText, panel_group_id, other_panel_info, homework_list,
           complete_homework, have_next, back_panel_image, symbol_image, title, limit_ts, clear_homework_list,
           receive_list, failed_list, is_receive_failed, user, cards, notice_present_box, notice_evolve_box,
           notice_homework_box, notice_panel_boxes)
};

struct PanelHomeworkRequest : Call<PanelHomeworkRequest, PanelHomeworkResponse> {
    static constexpr CallSettings call{.path = "PanelHomework.do"};
    int32_t panel_type{};  // 0 for beginners, 1 for an event
    FORM_FIELDS(panel_type)
};

}  // namespace Ivra::Http::Homework
