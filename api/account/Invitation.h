#pragma once

#include <string_view>

#include "api/base/Record.h"

namespace ZLKIT::HttpRequest::Qiva {

// A player's invitation is this and his number. Devices open the game with it.
inline constexpr std::string_view kInvitation = "ttid.enbx://invite/";

struct QivaRewardResponse : Ivra::Http::Response {
    int32_t reward_id{};  // above 0: both players have got something
    std::string info_msg;
    RECORD(QivaRewardResponse, reward_id, info_msg)
};

// Tells with which link the player was invited.
struct QivaRewardRequest : Ivra::Http::Call<QivaRewardRequest, QivaRewardResponse> {
    static constexpr Ivra::Http::CallSettings call{.path = "qiva/QivaReward.do", .timeout = 15};
    std::string url_scheme;
    int32_t platform{};
    std::string oxbo_id;
    FORM_FIELDS(url_scheme, platform, oxbo_id)
};

}  // namespace ZLKIT::HttpRequest::Qiva

namespace ZLKIT::HttpRequest::Oxbo {

struct RegistOxboIdResponse : Ivra::Http::Response {
    RECORD(RegistOxboIdResponse)
};

// Tells by which number the offer wall knows the player.
struct RegistOxboIdRequest : Ivra::Http::Call<RegistOxboIdRequest, RegistOxboIdResponse> {
    static constexpr Ivra::Http::CallSettings call{.path = "RegistOxboId.do", .timeout = 15};
    std::string oxbo_id;
    FORM_FIELDS(oxbo_id)
};

}  // namespace ZLKIT::HttpRequest::Oxbo
