/*
 * Takes an account from the first question for server addresses to a running session, keeps master
 * data tables on the device and moves accounts between devices. GetUrl comes first, as it stores
 * the sender and the server id on which the later steps rely. Login then goes through the states
 * CheckAccount, RegistAccount if nothing is stored, and Login, whose answer brings the session and
 * the table versions. GetBaseDataStart delivers a table from its file if version and digest agree,
 * and otherwise downloads it. The three transfer calls differ in the requests they build and share
 * the routine Transfer.
 */
#include "framework/net/login/Manager.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <optional>

#include "engine/base/Digest.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/thread/ThreadPool.h"
#include "framework/net/http/Manager.h"
#include "framework/net/login/Calls.h"
#include "framework/net/login/Util.h"

namespace ZLKIT::Login {

using Engine::Files;
using Engine::SecretStore;
using Engine::Settings;
using namespace HttpRequest::Login;

// Starts with the header's default functions, so calls work before a library fills in its own.
Services Services::current;

namespace {

// The server's id is appended to this key and the next two, so a device can hold one account per
// server: for server "s1" the key ends in "account_s1".
constexpr const char* kAccountKey = "zlkit_login_account_";
constexpr const char* kUuidKey = "zlkit_login_uuid_";
constexpr const char* kTransferIdKey = "zlkit_login_transfer_id_";
// Holds the types joined by commas, such as "a,b". IsName admits no comma, so the list can be
// split again.
constexpr const char* kTypesKey = "zlkit_basedata_type_list";
constexpr const char* kVersionKey = "zlkit_basedata_version_";
constexpr const char* kFailed = "ベースデータの取得に失敗しました";
constexpr float kMethodTime = 3;  // seconds that a way to transfer accounts may take to get ready

// Types and versions come from the server and become names of files and settings.
bool IsName(const std::string& text) {
    // Dots and slashes are refused, so a type can't lead out of the temporary folder. The
    // parameter is unsigned because std::isalnum is undefined for negative values.
    const auto isPlain = [](unsigned char letter) {
        return letter < 0x80 && (std::isalnum(letter) || letter == '_' || letter == '-');
    };
    return !text.empty() && std::ranges::all_of(text, isPlain);
}

std::filesystem::path TablePath(const std::string& type) { return Files::TemporaryFolder() / (type + ".d"); }

// Empty entries are dropped: "a,,b" gives "a" from 0 to 1, nothing at 2, and "b" from 3 to the end
// at 4. The next start, 5, ends the loop.
std::vector<std::string> StoredTypes() {
    std::vector<std::string> types;
    const std::string list = Settings::GetString(kTypesKey);
    for (size_t start = 0; start < list.size();) {
        const size_t end = std::min(list.find(',', start), list.size());
        if (end > start) types.push_back(list.substr(start, end - start));
        start = end + 1;
    }
    return types;
}

// The version goes first: if the work stops halfway, a file without a version remains, and that is
// simply downloaded again.
void ForgetTable(const std::string& type) {
    Settings::Delete(kVersionKey + type);
    // With an error code, remove doesn't throw when the file can't be deleted.
    std::error_code fault;
    std::filesystem::remove(TablePath(type), fault);
}

// The JSON of a packed table, if the bytes are those of this version.
std::string Unpack(const std::string& packed, const std::string& version) {
    // The digest is taken of the packed bytes, before unzipping. A wrong digest and a failed
    // Gunzip both give an empty string, which callers take as "no table".
    if (Engine::ToHex(Engine::Md5(packed)) != version) return "";
    return Engine::Gunzip(packed).value_or("");
}

// An older client kept secrets in the settings: they leave them once they are safe in the store.
std::string GetSecret(const std::string& key) {
    // A value in the store wins over one in the settings.
    std::string secret = SecretStore::Get(key);
    if (!Settings::Has(key)) return secret;
    if (secret.empty()) {
        secret = Settings::GetString(key);
        // If the store refuses the secret, the copy in the settings stays, and the next read tries
        // the move again.
        if (!secret.empty() && !SecretStore::Set(key, secret)) return secret;
    }
    Settings::Delete(key);
    Settings::Flush();
    return secret;
}

}  // namespace

void Manager::OnSingletonAwake() {
    // Login and OnFrame both use mode_, so it has to exist from the moment the singleton wakes.
    mode_ = Common::Mode::create<State>(this);
    mode_->enabledChangeStateLog = true;
}

// --- Addresses, registration, login ---

void Manager::GetUrl(HttpRequestDelegate send, Finished finished, const std::string& checkCode, int32_t languageCode,
                     int32_t assetBundleLanguage, int32_t platform) {
    // Kept because Login and GetBaseDataStart take no sender of their own.
    httpRequestFunc_ = std::move(send);
    checkCode_ = checkCode;
    languageCode_ = languageCode;
    platform_ = platform;
    const auto answered = [=, this](const ResponsePtr& response, int32_t code, const std::string& message) {
        if (code == 0) {
            const auto answer = std::static_pointer_cast<GetUrlResponse>(response);
            Http::Manager::SetServerRoot("sim", answer->base_data_url);
            serverId_ = answer->server_id;
            // Must follow serverId_, which ends the keys that are read here. It also comes before
            // `finished`, so the caller can already ask for Account() there.
            LoadAccountData();
            Services::current.startAssetBundles(answer->asset_bundle_url, answer->asset_bundle_version,
                                                assetBundleLanguage);
        }
        finished(code, message);
    };
    // The flags are isRetry and isLogDisabled; transfers pass false for the first.
    httpRequestFunc_(GetUrlRequest::Create(checkCode, platform), answered, true, false);
}

// Returns at once, and the outcome comes through `finished`. Callback and salt lie in members, so
// run one login at a time, after GetUrl has succeeded.
void Manager::Login(LoggedIn finished, const std::string& digestSalt) {
    finishedCallback_ = std::move(finished);
    digestSalt_ = digestSalt;
    isNewUser_ = false;
    mode_->set(State::CheckAccount);
}

void Manager::CheckAccount_Init() {
    LoadAccountData();
    // An empty account id means that this server has none stored on the device, so one is
    // registered before the login.
    isNewUser_ = account_.empty();
    mode_->set(isNewUser_ ? State::RegistAccount : State::Login);
}

void Manager::RegistAccount_Init() {
    const auto answered = [this](const ResponsePtr& response, int32_t code, const std::string& message) {
        if (code != 0) {
            mode_->set(State::None);
            return finishedCallback_(false, code, message);
        }
        const auto answer = std::static_pointer_cast<RegistAccountResponse>(response);
        account_ = answer->account_id;
        uuid_ = answer->uuid;
        transferId_ = answer->transfer_id;
        userId_ = answer->user_id;
        // Saved before the login is tried: should that fail, the next Login finds this account and
        // doesn't register a second one.
        SaveAccountData();
        mode_->set(State::Login);
    };
    httpRequestFunc_(RegistAccountRequest::Create(platform_), answered, true, false);
}

void Manager::Login_Init() {
    const auto answered = [this](const ResponsePtr& response, int32_t code, const std::string& message) {
        if (code == 0) {
            const auto answer = std::static_pointer_cast<LoginResponse>(response);
            // Key, session and versions are in place before finishedCallback_ runs, so it can send
            // further requests. A failed login leaves all of them as they were.
            Http::Manager::AccountEncryptKey = account_;
            sessionId_ = answer->sid;
            userId_ = answer->user_id;
            SaveVersions(answer->basedata_version);
        }
        // Set before the callback, which may call Login again; set afterwards, it would overwrite
        // the state of that new login.
        mode_->set(State::None);
        finishedCallback_(isNewUser_, code, message);
    };
    httpRequestFunc_(LoginRequest::Create(account_, uuid_, Util::GetLoginSecureID(account_, digestSalt_), checkCode_,
                                          languageCode_, platform_, Services::current.assetBundleVersion()),
                     answered, true, false);
}

// Replaces all three members, so nothing of another server's account remains after serverId_ has
// changed.
void Manager::LoadAccountData() {
    account_ = GetSecret(kAccountKey + serverId_);
    uuid_ = GetSecret(kUuidKey + serverId_);
    transferId_ = Settings::GetString(kTransferIdKey + serverId_);
}

void Manager::SaveAccountData() {
    SecretStore::Set(kAccountKey + serverId_, account_);
    SecretStore::Set(kUuidKey + serverId_, uuid_);
    Settings::SetString(kTransferIdKey + serverId_, transferId_);
    Settings::Flush();
}

// --- Master data ---

void Manager::SaveVersions(const std::vector<std::shared_ptr<HttpRequest::Login::BaseDataVersion>>& announced) {
    const std::vector<std::string> known = StoredTypes();
    std::string list = Settings::GetString(kTypesKey);
    // This holds only what the latest login announced, while the stored list keeps growing, so
    // that RemoveBaseDataCaches also finds tables that are no longer announced.
    basedata_version_.clear();
    for (const auto& table : announced) {
        if (!table || !IsName(table->type) || !IsName(table->version)) {
            Engine::Log::Warning("The server announced master data that can't be kept");
            continue;
        }
        basedata_version_.push_back({table->type, table->version});
        // With "a" stored and a and b announced, the list becomes "a,b". `known` isn't updated in
        // the loop, so a new type announced twice is listed twice and later just forgotten twice.
        if (std::ranges::find(known, table->type) == known.end()) list += (list.empty() ? "" : ",") + table->type;
    }
    Settings::SetString(kTypesKey, list);
}

Engine::Routine Manager::GetBaseDataStart(BaseDataVersion table, Delivered finished) {
    // The caller supplies the table, so its names are checked again before they form a path.
    if (!IsName(table.type) || !IsName(table.version)) {
        finished(table.type, "", -1, kFailed);
        co_return;
    }
    if (Settings::GetString(kVersionKey + table.type) == table.version) {
        // Reading, digest and unzipping run on the pool while this routine looks once a frame, so
        // the frame isn't held up. The task has its own copy of `table`.
        const auto read = Thread::ThreadPool::Invoke<std::string>([table] {
            const auto packed = Files::ReadWhole(TablePath(table.type));
            return packed ? Unpack(*packed, table.version) : "";
        });
        while (!read->isCompleted()) co_await Engine::NextFrame{};
        if (!read->result().empty()) {
            finished(table.type, read->result(), 0, "");
            co_return;
        }
    }
    // Missing, old or damaged.
    ForgetTable(table.type);
    // The table was forgotten before asking, so after a failure neither version nor file remains
    // and the next call downloads again.
    const auto answered = [=, this](const ResponsePtr& response, int32_t code, const std::string& message) {
        if (code != 0) return finished(table.type, "", code, message);
        const auto answer = std::static_pointer_cast<GetBaseDataResponse>(response);
        // A routine of its own, because GetBaseDataStart may have ended long before the answer
        // comes.
        StartRoutine(SaveTable(table, answer->data, message, finished));
    };
    httpRequestFunc_(GetBaseDataRequest::Create(table.type), answered, true, false);
}

Engine::Routine Manager::SaveTable(BaseDataVersion table, std::string data, std::string message, Delivered finished) {
    // Failed decoding, a wrong digest, a failed unzip and a failed write all end in an empty
    // string. The packed bytes are written, not the JSON, so that the next read can check the same
    // digest.
    const auto save = Thread::ThreadPool::Invoke<std::string>([table, data = std::move(data)]() -> std::string {
        const auto packed = Engine::FromBase64(data);
        if (!packed) return "";
        std::string json = Unpack(*packed, table.version);
        return !json.empty() && Files::WriteWhole(TablePath(table.type), *packed) ? json : "";
    });
    while (!save->isCompleted()) co_await Engine::NextFrame{};
    if (save->result().empty()) {
        finished(table.type, "", -1, kFailed);
        co_return;
    }
    // Only now: a version without its file would be taken for a table that is there.
    Settings::SetString(kVersionKey + table.type, table.version);
    Settings::Flush();
    finished(table.type, save->result(), 0, message);
}

void Manager::RemoveBaseDataCaches() {
    for (const std::string& type : StoredTypes()) {
        if (IsName(type)) ForgetTable(type);
    }
    // Deleted last: if the work stops earlier, the list still names the tables that are left.
    Settings::Delete(kTypesKey);
}

// --- To another device and back ---

Engine::Routine Manager::WaitForMethod(std::shared_ptr<IAccountTransferBase> method, bool needsSession, bool& isReady) {
    // The result goes through a reference, so the caller's variable must outlive this routine;
    // Transfer sees to that by awaiting it.
    isReady = false;
    // A method that is ready at once costs no frame. With frames of half a second, waited is 3.0
    // after six, which still passes, and 3.5 after the seventh, which gives up.
    for (float waited = 0; !method->IsRequestReady();) {
        co_await Engine::NextFrame{};
        waited += Engine::Time::Delta();
        if (waited > kMethodTime) co_return;
    }
    if (needsSession) {
        co_await Engine::Seconds{1};
        if (!method->HasSession()) co_return;
    }
    isReady = true;
}

Engine::Routine Manager::Transfer(std::shared_ptr<IAccountTransferBase> method, bool needsSession,
                                  std::function<RequestPtr()> makeRequest, Answered answered, Answered finished) {
    // The request is built by a function because the method may not be able to make it until the
    // wait is over. If the wait fails, `answered` isn't called.
    bool isReady = false;
    co_await WaitForMethod(method, needsSession, isReady);
    if (!isReady) {
        finished(nullptr, kNotReady, "");
        co_return;
    }
    const auto both = [=](const ResponsePtr& response, int32_t code, const std::string& message) {
        // Runs first, so the method has handled the answer, and a moved account is saved, when the
        // caller hears of it.
        answered(response, code, message);
        finished(response, code, message);
    };
    httpRequestFunc_(makeRequest(), both, false, false);
}

void Manager::RegistAccountTransferAsync(HttpRequestDelegate send, Answered finished,
                                         std::shared_ptr<IAccountTransferRegist> method,
                                         const std::string& digestSalt) {
    httpRequestFunc_ = std::move(send);
    // Takes the account the game plays with, not this manager's account_, and takes it now, so a
    // change during the wait has no effect.
    const auto makeRequest = [method, account = Services::current.account(), uuid = Services::current.uuid(),
                              digestSalt] {
        return method->CreateRegistRequest(account, uuid, Util::GetLoginSecureID(account, digestSalt));
    };
    const auto answered = [method](const ResponsePtr& response, int32_t code, const std::string& message) {
        method->HandleRegistResponse(response, code, message);
    };
    StartRoutine(Transfer(method, true, makeRequest, answered, std::move(finished)));
}

void Manager::UnregistAccountTransferAsync(HttpRequestDelegate send, Answered finished,
                                           std::shared_ptr<IAccountTransferUnregist> method,
                                           const std::string& digestSalt) {
    httpRequestFunc_ = std::move(send);
    const auto makeRequest = [method, account = Services::current.account(), uuid = Services::current.uuid(),
                              digestSalt] {
        return method->CreateUnregistRequest(account, uuid, Util::GetLoginSecureID(account, digestSalt));
    };
    const auto answered = [method](const ResponsePtr& response, int32_t code, const std::string& message) {
        method->HandleUnregistResponse(response, code, message);
    };
    // Passes false where the other two pass true: removal goes ahead without asking HasSession.
    StartRoutine(Transfer(method, false, makeRequest, answered, std::move(finished)));
}

void Manager::RequestAccountTransferAsync(HttpRequestDelegate send, Answered finished,
                                          std::shared_ptr<IAccountTransferExec> method, const std::string& secureId,
                                          int32_t platform) {
    httpRequestFunc_ = std::move(send);
    const auto makeRequest = [=] { return method->CreateExecRequest(secureId, platform); };
    const auto answered = [=, this](const ResponsePtr& response, int32_t code, const std::string& message) {
        // Must come first, since the account is read from the method below. After a failure the
        // device keeps the account it had.
        method->HandleExecResponse(response, code, message);
        if (code != 0) return;
        account_ = method->Account();
        uuid_ = method->Uuid();
        transferId_ = method->TransferId();
        // Stores the account under the present serverId_, in place of the one that was there.
        SaveAccountData();
    };
    StartRoutine(Transfer(method, true, makeRequest, answered, std::move(finished)));
}

}  // namespace ZLKIT::Login

REGISTER_COMPONENT(ZLKIT::Login::Manager)
