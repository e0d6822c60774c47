/*
 * Declares the calls that read and change the player's profile, name and stamina, each as a
 * request with the response that answers it. Answers to changes bring back records from User.h, a
 * whole UserInfo or parts of one, so that the state the client holds can follow without a second
 * call.
 */
#pragma once

#include "api/base/Record.h"
#include "api/user/User.h"

// The player's profile and stamina.

namespace Ivra::Http::User {

struct GetEmblemListResponse : Response {
    std::vector<std::shared_ptr<Item>> emblems;
    RECORD(GetEmblemListResponse, emblems)
};

struct GetEmblemListRequest : Call<GetEmblemListRequest, GetEmblemListResponse> {
    static constexpr CallSettings call{.path = "GetEmblemList.do"};
};

struct GetProfileResponse : Response {
    std::shared_ptr<Profile> profile;
    RECORD(GetProfileResponse, profile)
};

struct GetProfileRequest : Call<GetProfileRequest, GetProfileResponse> {
    static constexpr CallSettings call{.path = "GetProfile.do", .key = RequestKey::None};
    int32_t user_id{};
    FORM_FIELDS(user_id)
};

struct UpdateProfileResponse : Response {
    // Name and emblem are kept in both UserInfo and Profile, so a change touches both records and
    // both come back.
    std::shared_ptr<UserInfo> user;
    std::shared_ptr<Profile> profile;
    std::vector<std::shared_ptr<NoticeDetail>> notice_panel_boxes;
    RECORD(UpdateProfileResponse, user, profile, notice_panel_boxes)
};

// Takes the fields of Profile that the player can choose; word_count, rank and emblem_num are
// absent here and come with the answer's profile.
struct UpdateProfileRequest : Call<UpdateProfileRequest, UpdateProfileResponse> {
    static constexpr CallSettings call{.path = "UpdateProfile.do", .key = RequestKey::None};
    std::string name;
    int32_t main_card_id{};
    std::string main_card;
    int32_t favorite_word_id{};
    std::string favorite_word;
    int32_t favorite_multi_type{};
    int32_t emblem_id{};
    FORM_FIELDS(name, main_card_id, main_card, favorite_word_id, favorite_word, favorite_multi_type, emblem_id)
};

struct UserProfileResponse : Response {
    std::shared_ptr<UserInfo> user;
    std::vector<std::shared_ptr<NoticeDetail>> notice_panel_boxes;
    RECORD(UserProfileResponse, user, notice_panel_boxes)
};

// Changes the player's name and the character that stands for him.
struct UserProfileRequest : Call<UserProfileRequest, UserProfileResponse> {
    static constexpr CallSettings call{.path = "UserProfile.do", .key = RequestKey::None};
    std::string name;
    int32_t base_id{};
    FORM_FIELDS(name, base_id)
};

struct UserRecoverApResponse : Response {
    // Part of a UserInfo, not a whole one: it belongs in the ap_info of the record already held.
    std::shared_ptr<ApInfo> ap_info;
    std::shared_ptr<Item> item;  // what was spent, with the count that is left
    RECORD(UserRecoverApResponse, ap_info, item)
};

// Refills stamina, with an item (type 2) or with the paid currency (type 3).
struct UserRecoverApRequest : Call<UserRecoverApRequest, UserRecoverApResponse> {
    static constexpr CallSettings call{.path = "UserRecoverAp.do", .key = RequestKey::None};
    int32_t type{};
    int32_t item_id{};
    FORM_FIELDS(type, item_id)
};

}  // namespace Ivra::Http::User
