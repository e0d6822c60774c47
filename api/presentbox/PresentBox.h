#pragma once

#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/result/Result.h"
#include "api/user/User.h"

// What waits for the player until he takes it.

namespace Ivra::Http::PresentBox {

struct PresentReward {
    int64_t present_id{};
    int32_t priority{};
    std::vector<std::shared_ptr<Result::RewardItem>> items;
    std::string name;
    std::string desc;
    int64_t regist_ts{};   // when it arrived, in milliseconds since 1970
    int64_t receive_ts{};  // when it was taken
    std::string icon;
    RECORD(PresentReward, present_id, priority, items, name, desc, regist_ts, receive_ts, icon)
};

struct PresentListResponse : Response {
    std::vector<std::shared_ptr<PresentReward>> present_list;
    RECORD(PresentListResponse, present_list)
};

struct PresentListRequest : Call<PresentListRequest, PresentListResponse> {
    static constexpr CallSettings call{.path = "PresentList.do"};
};

struct PresentRecvHistoryResponse : Response {
    std::vector<std::shared_ptr<PresentReward>> receive_list;
    RECORD(PresentRecvHistoryResponse, receive_list)
};

struct PresentRecvHistoryRequest : Call<PresentRecvHistoryRequest, PresentRecvHistoryResponse> {
    static constexpr CallSettings call{.path = "PresentRecvHistory.do"};
};

struct PresentRecvResponse : Response {
    std::shared_ptr<User::UserInfo> user;
    std::vector<std::shared_ptr<PresentReward>> receive_list;  // taken now
    std::vector<std::shared_ptr<PresentReward>> present_list;  // still waiting
    bool is_receive_failed{};                                  // there was no room for some
    std::vector<std::shared_ptr<Card::CardInfo>> cards;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    RECORD(PresentRecvResponse, user, receive_list, present_list, is_receive_failed, cards, notice_homework_box,
           notice_panel_boxes)
};

struct PresentRecvRequest : Call<PresentRecvRequest, PresentRecvResponse> {
    static constexpr CallSettings call{.path = "PresentRecv.do"};
    std::vector<int64_t> uniq_id;  // the presents' ids; a single -1 takes all
    FORM_FIELDS(uniq_id)
};

}  // namespace Ivra::Http::PresentBox
