#include "api/notification/Notification.h"
#include "framework/net/http/ResCode.h"
#include "server/Call.h"

// Of what a player wants to be told while he is away.

using namespace Ivra;

namespace {

constexpr int32_t kEventStarts = 1;  // the only kind

struct NoticeWish {
    bool is_unwanted{};
    RECORD(NoticeWish, is_unwanted)
};

Json UserGetNotification(PlayerCall& call) {
    Http::Notification::UserGetNotificationResponse answer;
    answer.data.push_back(std::make_shared<Http::Notification::UserNotification>(
        Http::Notification::UserNotification{kEventStarts, !call.Mine<NoticeWish>().is_unwanted}));
    return ToAnswer(answer);
}
ANSWER("UserGetNotification.do", UserGetNotification)

// Takes a kind, and whether it is wanted.
Json UserSetNotification(PlayerCall& call) {
    const std::vector<int64_t> wish = call.form.Numbers("req_state_list");
    if (wish.size() != 2 || wish[0] != kEventStarts) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};
    call.Mine<NoticeWish>().is_unwanted = wish[1] == 0;
    Http::Notification::UserSetNotificationResponse answer;
    answer.res_state_list = {kEventStarts, wish[1] != 0};
    return ToAnswer(answer);
}
ANSWER("UserSetNotification.do", UserSetNotification)

}  // namespace
