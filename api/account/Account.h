#pragma once

#include "api/account/Loading.h"
#include "api/base/Record.h"
#include "api/multigacha/MultiGacha.h"
#include "api/user/User.h"

// From nothing to a player who is logged in, in this order: Url, RegistAccount (once), Login, BaseData. And the calls
// that take an account to another device.

namespace Ivra::Http {

// Where the servers are. `status` 2: this client is too old, and nothing else counts; 3: ask at `redirect_url` instead,
// if there is one.
struct UrlResponse : Response {
    std::string asset_bundle_url;
    std::string base_data_url;  // the game server
    std::string notice_url;
    std::string chat_url;
    std::optional<std::string> redirect_url;
    std::string asset_bundle_version;
    std::string user_policy_version;
    int32_t is_need_version_up{};
    std::string sv_revision;
    std::string sv_branch;
    int32_t status{};
    RECORD(UrlResponse, asset_bundle_url, base_data_url, notice_url, chat_url, redirect_url, asset_bundle_version,
           user_policy_version, is_need_version_up, sv_revision, sv_branch, status)
};

struct UrlRequest : Call<UrlRequest, UrlResponse> {
    static constexpr CallSettings call{.path = "common/Url.do", .server = "root", .key = RequestKey::BuiltIn};
    std::string check_code;  // the client's version
    int32_t platform{};
    std::string account_id;  // empty for a new player
    FORM_FIELDS(check_code, platform, account_id)
};

struct RegistAccountResponse : Response {
    std::string account;
    std::string uuid;
    std::string transfer_id;
    RECORD(RegistAccountResponse, account, uuid, transfer_id)
};

struct RegistAccountRequest : Call<RegistAccountRequest, RegistAccountResponse> {
    static constexpr CallSettings call{.path = "RegistAccount.do", .key = RequestKey::BuiltIn};
    int32_t platform{};
    std::string dbg_account;
    FORM_FIELDS(platform, dbg_account)
};

struct LoginResponse : Response {
    std::string sid;
    int32_t user_id{};
    int32_t is_friend_inv{};  // 1: friends can't be invited
    bool have_uncleard_quest{};
    std::optional<std::string> enc_key;  // the pass phrase with which the battle that was left is stored
    std::shared_ptr<Loading> loading_data;
    std::shared_ptr<User::UserInfo> user;
    std::vector<int32_t> card_base_id;  // the cards that the player has already looked at
    int32_t is_age_regist{};            // above 0: the player has told his age
    bool is_amulet_equip{};
    std::shared_ptr<MultiGacha::MultiGachaResumeInfo> multiGachaResumeInfo;
    RECORD(LoginResponse, sid, user_id, is_friend_inv, have_uncleard_quest, enc_key, loading_data, user, card_base_id,
           is_age_regist, is_amulet_equip, multiGachaResumeInfo)
};

struct LoginRequest : Call<LoginRequest, LoginResponse> {
    static constexpr CallSettings call{.path = "Login.do", .key = RequestKey::BuiltIn};
    std::string account;
    std::string uuid;
    std::string secure_id;
    std::string check_code;
    int32_t lang{};
    int32_t platform{};
    FORM_FIELDS(account, uuid, secure_id, check_code, lang, platform)
};

// One table of the master data: base64 of a gzip of its JSON rows.
struct BaseDataItem {
    std::string key;
    std::string base_data;
    RECORD(BaseDataItem, key, base_data)
};

struct BaseDataResponse : Response {
    std::string hash;                                                // the version of the master data
    std::optional<std::vector<std::shared_ptr<BaseDataItem>>> data;  // none: the client's version is the latest
    RECORD(BaseDataResponse, hash, data)
};

// Asks for the tables that have changed since the version `hash`; without one, for all.
struct BaseDataRequest : Call<BaseDataRequest, BaseDataResponse> {
    static constexpr CallSettings call{.path = "BaseData.do", .timeout = 600};
    std::string hash;
    FORM_FIELDS(hash)
};

struct QivaInviteResponse : Response {
    std::string invite_url;
    RECORD(QivaInviteResponse, invite_url)
};

// Asks for the page on which the player invites friends.
struct QivaInviteRequest : Call<QivaInviteRequest, QivaInviteResponse> {
    static constexpr CallSettings call{.path = "qiva/QivaInvite.do"};
    int32_t platform{};
    std::string campaign_id;
    FORM_FIELDS(platform, campaign_id)
};

namespace AccountTransfer {

struct AccountTransferAppleIDRegisterResponse : Response {};

// Binds the account to an Apple ID, whose sign-in gave the token `jwt`.
struct AccountTransferAppleIDRegisterRequest
    : Call<AccountTransferAppleIDRegisterRequest, AccountTransferAppleIDRegisterResponse> {
    static constexpr CallSettings call{.path = "common/AccountTransferAppleIDRegister.do", .isPost = true};
    std::string jwt;
    std::string secure_id;
    std::string uuid;
    FORM_FIELDS(jwt, secure_id, uuid)
};

struct AccountTransferAppleIDResponse : Response {
    std::shared_ptr<User::AccountData> account_data;
    RECORD(AccountTransferAppleIDResponse, account_data)
};

// Fetches the account that is bound to an Apple ID.
struct AccountTransferAppleIDRequest : Call<AccountTransferAppleIDRequest, AccountTransferAppleIDResponse> {
    static constexpr CallSettings call{
        .path = "common/AccountTransferAppleID.do", .key = RequestKey::BuiltIn, .isPost = true};
    std::string jwt;
    int32_t platform{};
    FORM_FIELDS(jwt, platform)
};

}  // namespace AccountTransfer

}  // namespace Ivra::Http
