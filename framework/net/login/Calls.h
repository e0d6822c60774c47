/*
 * Declares pairs of request and response records for finding the servers, registering, logging in,
 * fetching master data and moving an account. Each request names its response as the second
 * argument of Call, and the login manager's callbacks cast the general response back to that type.
 * The manager passes the arguments of Create in the order of FORM_FIELDS, so two strings swapped
 * there would still compile. A start runs through GetUrl, RegistAccount if no account is stored,
 * Login, and then GetBaseData for the tables wanted.
 */
#pragma once

#include "framework/net/http/Call.h"

// The framework's own calls for an account's life: where the servers are, registration, login, the master data, and
// taking an account to another device.

namespace ZLKIT::HttpRequest::Login {

using Http::Call;
using Http::CallSettings;
using Http::RequestKey;
using Http::Response;

// The login manager makes base_data_url the root of the server called "sim" and appends server_id
// to the keys under which it stores the account.
struct GetUrlResponse : Response {
    std::string asset_bundle_url;
    std::string base_data_url;  // the game server
    std::string notice_url;
    std::string asset_bundle_version;
    std::string server_id;  // which of the servers keeps the account
    RECORD(GetUrlResponse, asset_bundle_url, base_data_url, notice_url, asset_bundle_version, server_id)
};

struct GetUrlRequest : Call<GetUrlRequest, GetUrlResponse> {
    // Names its server itself, since the root of "sim" is set only from the answer to this call.
    static constexpr CallSettings call{
        .path = "common/GetUrl.do", .server = "root", .key = RequestKey::BuiltIn, .timeout = 5};
    std::string check_code;
    int32_t platform{};
    FORM_FIELDS(check_code, platform)
};

// The manager stores account_id and uuid at once and sends both back in the LoginRequest that
// follows.
struct RegistAccountResponse : Response {
    std::string account_id;
    std::string uuid;
    std::string transfer_id;
    int32_t user_id{};
    RECORD(RegistAccountResponse, account_id, uuid, transfer_id, user_id)
};

struct RegistAccountRequest : Call<RegistAccountRequest, RegistAccountResponse> {
    // Goes out before the player has an account, so it can't depend on a key taken from one.
    static constexpr CallSettings call{.path = "RegistAccount.do", .key = RequestKey::BuiltIn, .timeout = 5};
    int32_t platform{};
    FORM_FIELDS(platform)
};

// One table of the master data. Its version is the digest of its packed bytes.
struct BaseDataVersion {
    // Becomes part of a file name and of a settings key, so the manager skips entries that fail
    // its IsName check.
    std::string type;
    // Compared as text with the hexadecimal MD5 that Engine::ToHex gives by default, so the case
    // of the letters counts.
    std::string version;
    RECORD(BaseDataVersion, type, version)
};

struct LoginResponse : Response {
    std::string sid;
    // Entries may be null; the manager's SaveVersions skips those.
    std::vector<std::shared_ptr<BaseDataVersion>> basedata_version;
    int32_t user_id{};
    RECORD(LoginResponse, sid, basedata_version, user_id)
};

struct LoginRequest : Call<LoginRequest, LoginResponse> {
    // Uses the built-in key because the manager sets the account's key only when this call has
    // succeeded.
    static constexpr CallSettings call{.path = "Login.do", .key = RequestKey::BuiltIn};
    std::string account;
    std::string uuid;
    // Comes from Util::GetLoginSecureID: for account "ab" and salt "x" it is the MD5 of "ababx".
    std::string secure_id;
    std::string check_code;
    int32_t lang{};
    int32_t platform{};
    std::string asset_bundle_version;
    FORM_FIELDS(account, uuid, secure_id, check_code, lang, platform, asset_bundle_version)
};

struct GetBaseDataResponse : Response {
    // The digest covers the gzipped bytes, so check it after decoding the base64 and before
    // unzipping.
    std::string data;  // base64 of the gzipped JSON
    RECORD(GetBaseDataResponse, data)
};

// Asks by type alone, so the caller has to check the answer against the version it expects.
struct GetBaseDataRequest : Call<GetBaseDataRequest, GetBaseDataResponse> {
    static constexpr CallSettings call{.path = "GetBaseData.do"};
    std::string type;
    FORM_FIELDS(type)
};

// Adds no fields: the code given to the callback tells how it went.
struct AccountTransferPasswordRegistResponse : Response {};

// Passwords go out as digests only; see Login::Util.
struct AccountTransferPasswordRegistRequest
    : Call<AccountTransferPasswordRegistRequest, AccountTransferPasswordRegistResponse> {
    static constexpr CallSettings call{
        .path = "common/AccountTransferPasswordRegist.do", .key = RequestKey::None, .isPost = true};
    std::string transfer_id;
    std::string password;
    std::string uuid;
    std::string secure_id;
    FORM_FIELDS(transfer_id, password, uuid, secure_id)
};

// Has no transfer_id, which the request already carries; the Twitter answer below has to bring it.
struct AccountTransferResponse : Response {
    std::string account_id;
    std::string uuid;
    int32_t year{}, month{}, day{};
    RECORD(AccountTransferResponse, account_id, uuid, year, month, day)
};

// Carries neither account nor uuid: the transfer_id and the password's digest stand for them, and
// the answer supplies both.
struct AccountTransferRequest : Call<AccountTransferRequest, AccountTransferResponse> {
    static constexpr CallSettings call{.path = "common/AccountTransfer.do", .key = RequestKey::BuiltIn};
    std::string transfer_id;
    std::string password;
    std::string secure_id;
    int32_t platform{};
    FORM_FIELDS(transfer_id, password, secure_id, platform)
};

// For developers: an account of their choice.
struct DbgLoginResponse : Response {
    std::string sid;
    std::vector<std::shared_ptr<BaseDataVersion>> basedata_version;
    int32_t user_id{};
    RECORD(DbgLoginResponse, sid, basedata_version, user_id)
};

// Unlike LoginRequest it sends no uuid and no asset bundle version. Its answer has the fields of
// LoginResponse but is a type of its own, so cast to DbgLoginResponse.
struct DbgLoginRequest : Call<DbgLoginRequest, DbgLoginResponse> {
    static constexpr CallSettings call{.path = "dbg/DbgLogin.do", .key = RequestKey::BuiltIn};
    std::string account;
    std::string secure_id;
    std::string check_code;
    int32_t lang{};
    int32_t platform{};
    FORM_FIELDS(account, secure_id, check_code, lang, platform)
};

struct DbgRegistAccountResponse : Response {
    std::string account_id;
    std::string uuid;
    std::string transfer_id;
    int32_t user_id{};
    RECORD(DbgRegistAccountResponse, account_id, uuid, transfer_id, user_id)
};

struct DbgRegistAccountRequest : Call<DbgRegistAccountRequest, DbgRegistAccountResponse> {
    static constexpr CallSettings call{.path = "dbg/DbgRegistAccount.do", .key = RequestKey::None, .timeout = 5};
    std::string dbg_account;
    int32_t platform{};
    FORM_FIELDS(dbg_account, platform)
};

}  // namespace ZLKIT::HttpRequest::Login

namespace ZLKIT::HttpRequest::Twitter {

using Http::Call;
using Http::CallSettings;
using Http::RequestKey;
using Http::Response;

struct AccountTransferTwitterRegistResponse : Response {};

// Binds the account to a Twitter user; sent once more, it removes that. The user's id goes out as a digest only.
struct AccountTransferTwitterRegistRequest
    : Call<AccountTransferTwitterRegistRequest, AccountTransferTwitterRegistResponse> {
    static constexpr CallSettings call{
        .path = "common/twitter/AccountTransferTwitterRegist.do", .key = RequestKey::None, .isPost = true};
    std::string tw_user_id;
    std::string uuid;
    std::string secure_id;
    FORM_FIELDS(tw_user_id, uuid, secure_id)
};

struct AccountTransferTwitterResponse : Response {
    std::string account_id;
    std::string uuid;
    std::string transfer_id;
    int32_t year{}, month{}, day{};
    RECORD(AccountTransferTwitterResponse, account_id, uuid, transfer_id, year, month, day)
};

// Here tw_user_id takes the place of the transfer_id and password of AccountTransferRequest.
struct AccountTransferTwitterRequest : Call<AccountTransferTwitterRequest, AccountTransferTwitterResponse> {
    static constexpr CallSettings call{.path = "common/twitter/AccountTransferTwitter.do", .key = RequestKey::BuiltIn};
    std::string tw_user_id;
    std::string secure_id;
    int32_t platform{};
    FORM_FIELDS(tw_user_id, secure_id, platform)
};

}  // namespace ZLKIT::HttpRequest::Twitter
