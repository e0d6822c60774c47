#pragma once

#include "api/base/Record.h"

// Guilds. What stands for the same everywhere:
// `cond_type`: who can join. 1 everyone, 2 whom the guild accepts.
// `cond_activity`: what the guild is after. 1 beginners, 2 chat, 3 no hurry, 4 battles with others, 5 earnest.
// `position` and, for the player himself, `status`: 0 a stranger, 1 has asked to join, 2 member, 3 deputy, 4 master.

namespace Ivra::Http::Guild {

struct Member {
    int32_t member_no{};
    int32_t user_id{};
    std::string name;
    int32_t rank{};  // the player's level
    int32_t position{};
    int32_t card_id{};
    int32_t guild_point{};
    int64_t last_login_ts{};  // in milliseconds since 1970
    RECORD(Member, member_no, user_id, name, rank, position, card_id, guild_point, last_login_ts)
};

struct GuildData {
    int32_t guild_id{};
    std::string guild_code;  // by which others find it
    std::string name;
    std::shared_ptr<Member> leader;
    std::string comment;
    int32_t member_num{};
    int32_t max_member_num{};
    int32_t cond_type{};
    int32_t emblem{};
    int32_t cond_activity{};
    int32_t guild_point{};
    int32_t status{};
    bool join_req_flg{};  // someone has asked to join
    int64_t create_ts{};
    RECORD(GuildData, guild_id, guild_code, name, leader, comment, member_num, max_member_num, cond_type, emblem,
           cond_activity, guild_point, status, join_req_flg, create_ts)
};

struct GuildTopResponse : Response {
    std::shared_ptr<GuildData> guild_data;
    bool join_accept{};  // the player has just been accepted
    RECORD(GuildTopResponse, guild_data, join_accept)
};

struct GuildTopRequest : Call<GuildTopRequest, GuildTopResponse> {
    static constexpr CallSettings call{.path = "GuildTop.do", .timeout = 5};
    int32_t guild_id{};
    FORM_FIELDS(guild_id)
};

struct GuildCreateResponse : Response {
    std::shared_ptr<GuildData> guild_data;
    RECORD(GuildCreateResponse, guild_data)
};

struct GuildCreateRequest : Call<GuildCreateRequest, GuildCreateResponse> {
    static constexpr CallSettings call{.path = "GuildCreate.do", .key = RequestKey::None};
    std::string name;
    int32_t emblem{};
    int32_t cond_type{};
    int32_t cond_activity{};
    std::string comment;
    FORM_FIELDS(name, emblem, cond_type, cond_activity, comment)
};

struct GuildConfigResponse : Response {
    std::shared_ptr<GuildData> guild_data;
    RECORD(GuildConfigResponse, guild_data)
};

// Changes what a guild says about itself. The fields have another order than for a new one.
struct GuildConfigRequest : Call<GuildConfigRequest, GuildConfigResponse> {
    static constexpr CallSettings call{.path = "GuildConfig.do", .timeout = 5};
    int32_t guild_id{};
    std::string name;
    int32_t cond_type{};
    int32_t emblem{};
    int32_t cond_activity{};
    std::string comment;
    FORM_FIELDS(guild_id, name, cond_type, emblem, cond_activity, comment)
};

struct GuildSearchResponse : Response {
    std::vector<std::shared_ptr<GuildData>> guild_list;
    RECORD(GuildSearchResponse, guild_list)
};

struct GuildSearchRequest : Call<GuildSearchRequest, GuildSearchResponse> {
    static constexpr CallSettings call{.path = "GuildSearch.do", .timeout = 5};
    std::string guild_code;
    int32_t cond_type{};      // 0: either
    int32_t cond_activity{};  // here a set: bit 0, and one for each of the values
    std::string name;
    FORM_FIELDS(guild_code, cond_type, cond_activity, name)
};

struct GuildJoinResponse : Response {
    std::shared_ptr<GuildData> guild_data;  // nullptr: the guild has to accept the player first
    RECORD(GuildJoinResponse, guild_data)
};

struct GuildJoinRequest : Call<GuildJoinRequest, GuildJoinResponse> {
    static constexpr CallSettings call{.path = "GuildJoin.do", .key = RequestKey::None};
    int32_t guild_id{};
    FORM_FIELDS(guild_id)
};

struct GuildJoinRequestListResponse : Response {
    std::vector<std::shared_ptr<Member>> req_list;
    RECORD(GuildJoinRequestListResponse, req_list)
};

// Asks who wants to join.
struct GuildJoinRequestListRequest : Call<GuildJoinRequestListRequest, GuildJoinRequestListResponse> {
    static constexpr CallSettings call{.path = "GuildJoinRequestList.do", .key = RequestKey::None};
    int32_t guild_id{};
    FORM_FIELDS(guild_id)
};

struct GuildJoinAcceptResponse : Response {};

struct GuildJoinAcceptRequest : Call<GuildJoinAcceptRequest, GuildJoinAcceptResponse> {
    static constexpr CallSettings call{.path = "GuildJoinAccept.do", .timeout = 5};
    int32_t guild_id{};
    int32_t user_id{};
    FORM_FIELDS(guild_id, user_id)
};

struct GuildJoinRejectResponse : Response {};

struct GuildJoinRejectRequest : Call<GuildJoinRejectRequest, GuildJoinRejectResponse> {
    static constexpr CallSettings call{.path = "GuildJoinReject.do", .timeout = 5};
    int32_t guild_id{};
    int32_t user_id{};
    FORM_FIELDS(guild_id, user_id)
};

struct GuildMemberListResponse : Response {
    std::vector<std::shared_ptr<Member>> member_list;
    RECORD(GuildMemberListResponse, member_list)
};

struct GuildMemberListRequest : Call<GuildMemberListRequest, GuildMemberListResponse> {
    static constexpr CallSettings call{.path = "GuildMemberList.do", .timeout = 5};
    int32_t guild_id{};
    FORM_FIELDS(guild_id)
};

struct GuildMemberPositionChangeResponse : Response {};

struct GuildMemberPositionChangeRequest : Call<GuildMemberPositionChangeRequest, GuildMemberPositionChangeResponse> {
    static constexpr CallSettings call{.path = "GuildMemberPositionChange.do", .timeout = 5};
    int32_t tgt_user_id{};
    int32_t position{};
    FORM_FIELDS(tgt_user_id, position)
};

struct GuildMemberRemoveResponse : Response {
    std::vector<std::shared_ptr<Member>> member_list;
    RECORD(GuildMemberRemoveResponse, member_list)
};

struct GuildMemberRemoveRequest : Call<GuildMemberRemoveRequest, GuildMemberRemoveResponse> {
    static constexpr CallSettings call{.path = "GuildMemberRemove.do", .timeout = 5};
    int32_t guild_id{};
    int32_t user_id{};
    std::string comment;  // to the member
    FORM_FIELDS(guild_id, user_id, comment)
};

struct GuildRemovalSubMasterResponse : Response {};

struct GuildRemovalSubMasterRequest : Call<GuildRemovalSubMasterRequest, GuildRemovalSubMasterResponse> {
    static constexpr CallSettings call{.path = "GuildRemovalSubMaster.do", .key = RequestKey::None};
    int32_t user_id{};
    FORM_FIELDS(user_id)
};

struct GuildWithdrawalResponse : Response {};

// The player leaves his guild. Its master dissolves it by this.
struct GuildWithdrawalRequest : Call<GuildWithdrawalRequest, GuildWithdrawalResponse> {
    static constexpr CallSettings call{.path = "GuildWithdrawal.do", .timeout = 5};
    int32_t guild_id{};
    FORM_FIELDS(guild_id)
};

}  // namespace Ivra::Http::Guild
