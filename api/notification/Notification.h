#pragma once

#include "api/base/Record.h"

// Which messages the server may push to the player's device.

namespace Ivra::Http::Notification {

struct UserNotification {
    int32_t push_type{};
    int32_t is_push{};  // above 0: on
    RECORD(UserNotification, push_type, is_push)
};

// No answer carries it.
struct NotificationBase {};

struct UserGetNotificationResponse : Response {
    std::vector<std::shared_ptr<UserNotification>> data;
    RECORD(UserGetNotificationResponse, data)
};

struct UserGetNotificationRequest : Call<UserGetNotificationRequest, UserGetNotificationResponse> {
    static constexpr CallSettings call{.path = "UserGetNotification.do"};
};

struct UserSetNotificationResponse : Response {
    std::vector<int32_t> res_state_list;
    RECORD(UserSetNotificationResponse, res_state_list)
};

struct UserSetNotificationRequest : Call<UserSetNotificationRequest, UserSetNotificationResponse> {
    static constexpr CallSettings call{.path = "UserSetNotification.do"};
    std::vector<int32_t> req_state_list;
    FORM_FIELDS(req_state_list)
};

}  // namespace Ivra::Http::Notification
