/*
 * Sends the title's requests and keeps the master data up to date. The account calls pass the
 * answer and its code on to their callback. For the master data the stored hash goes out, and what
 * comes back is laid over the cached tables, loaded into the data store and written to the caches
 * under the new hash. If the caches turn out to be incomplete, the hash is dropped and everything
 * is requested once more with an empty one.
 */
#include "scenes/startup/title/Connect.h"

#include <algorithm>

#include "api/account/Account.h"
#include "api/master/Tables.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"
#include "data/util/BuildTime.h"
#include "engine/base/Digest.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/http/Manager.h"
#include "framework/net/login/Calls.h"
#include "framework/net/login/Util.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/startup/AppleID.h"

namespace Ivra::Scenes::Title {

namespace {

// The setting that names the cache files in use. Without it no cache is read, and the request goes
// out with an empty hash.
constexpr const char* kHashKey = "basedata_hash";

// The server chose the hash: as a file's name it has only letters and digits.
std::filesystem::path CacheFile(const std::string& hash, const std::string& key) {
    // Whatever the hash contains, its MD5 in hex is 32 plain characters. The key tells the tables
    // of one hash apart.
    return Engine::Files::CacheFolder() / (Engine::ToHex(Engine::Md5(hash)) + "_" + key + ".d");
}

}  // namespace

std::string Connect::Salt() { return Util::Context::Instance()->secureSalt; }

void Connect::RequestResist(int32_t platform, Callback<Http::RegistAccountResponse> callback) {
    IVKT::Common::Connect::Request(
        Http::RegistAccountRequest::Create(platform, ""),
        [callback](const auto& answer, int32_t code, const std::string&) { callback(answer, code); });
}

void Connect::RequestLogin(Callback<Http::LoginResponse> callback) {
    using Util::Context;
    // Read once, so that the request, the secure id and the later encryption key belong to the
    // same account even if the context changes before the answer.
    const std::string account = Context::Account();
    const auto request = Http::LoginRequest::Create(account, Context::Uuid(), CreateSecureId(account, Salt()),
                                                    BuildTime::BUILD_VERSION, 0, Context::GetPlatform());
    IVKT::Common::Connect::Request(request, [account, callback](const auto& answer, int32_t code, const std::string&) {
        // The key and the session are set before the callback runs, so requests made from there
        // find them in place. A failed login leaves the former ones untouched.
        if (answer) {
            ZLKIT::Http::Manager::AccountEncryptKey = account;
            ZLKIT::Http::Manager::SessionID = answer->sid;
        }
        callback(answer, code);
    });
}

// Accounts on other devices.

void Connect::RequestTransferExecute(const std::string& transfer_id, const std::string& password,
                                     const std::string& secure_id, int32_t platform,
                                     Callback<ZLKIT::HttpRequest::Login::AccountTransferResponse> callback) {
    const std::string digest = ZLKIT::Login::Util::GetPasswordDigest(password);
    IVKT::Common::Connect::Request(
        ZLKIT::HttpRequest::Login::AccountTransferRequest::Create(transfer_id, digest, secure_id, platform),
        [callback](const auto& answer, int32_t code, const std::string&) { callback(answer, code); });
}

void Connect::RequestAccountTransferAppleID(int32_t platform,
                                            Callback<Http::AccountTransfer::AccountTransferAppleIDResponse> callback) {
    AppleID::Manager* const apple = AppleID::Manager::Instance();
    // Without a manager no request is sent and the callback doesn't run.
    if (!apple) return;
    const auto signedIn = [platform, callback](const AppleID::UserInfo& user) {
        // Starts only after the sign-in, so a player who gives up there gets no indicator from
        // this call.
        IVKT::Scene::UI::Indicator::Start();
        IVKT::Common::Connect::Request(
            Http::AccountTransfer::AccountTransferAppleIDRequest::Create(user.token, platform),
            [callback](const auto& answer, int32_t code, const std::string&) { callback(answer, code); });
    };
    apple->Login(signedIn, {});
}

void Connect::RequestSetTransferPass(
    const std::string& transfer_id, const std::string& password, const std::string& uuid, const std::string& secure_id,
    Callback<ZLKIT::HttpRequest::Login::AccountTransferPasswordRegistResponse> callback) {
    const std::string digest = ZLKIT::Login::Util::GetPasswordDigest(password);
    IVKT::Common::Connect::Request(
        ZLKIT::HttpRequest::Login::AccountTransferPasswordRegistRequest::Create(transfer_id, digest, uuid, secure_id),
        [callback](const auto& answer, int32_t code, const std::string&) { callback(answer, code); });
}

// The master data.

void Connect::RequestBaseData(std::function<void()> callback) {
    RequestBaseData(Engine::Settings::GetString(kHashKey), callback);
}

// The hash is a parameter so that a retry can pass an empty one and ask for all tables, whatever
// the settings hold.
void Connect::RequestBaseData(const std::string& hash, const std::function<void()>& callback) {
    IVKT::Common::Connect::Request(
        Http::BaseDataRequest::Create(hash),
        [callback](const auto& answer, int32_t, const std::string&) { BaseDataCallback(answer, callback); });
}

// Handles three cases: no answer, an answer without data, which means that the caches still hold,
// and an answer with some or all tables. The last two may each start a second request, but only
// while a former hash is stored. As the hash is deleted first, the second round finds none and
// can't ask again.
void Connect::BaseDataCallback(const std::shared_ptr<Http::BaseDataResponse>& answer,
                               const std::function<void()>& callback) {
    if (!answer) return;
    const std::string formerHash = Engine::Settings::GetString(kHashKey);
    // An answer without data is usable only if each table can be read from the device.
    if (!answer->data) {
        if (RecycleBaseData()) {
            callback();
        } else if (!formerHash.empty()) {
            // The caches were damaged or cleaned away.
            Engine::Settings::Delete(kHashKey);
            RequestBaseData("", callback);
        } else {
            Engine::Log::Fault("The server sent no master data although the device has none");
        }
        return;
    }

    // Tables that were not sent are still those of the former answer.
    Tables tables = ReadCaches(formerHash);
    // Sent tables replace cached ones of the same key. If one of ten tables has changed, nine come
    // from the caches and one from here.
    for (const auto& item : *answer->data) {
        const bool isKnown = item && std::ranges::any_of(Http::MasterTables(), [&item](const Http::MasterTable& table) {
                                 return table.key == item->key;
                             });
        if (!isKnown) continue;  // newer clients have more tables
        if (const auto packed = Engine::FromBase64(item->base_data)) tables[item->key] = *packed;
    }
    // ExpandBaseData passes over absent tables, so the count has to be compared too. Both sources
    // admit only known keys, and a map holds each once, so equal sizes mean that none is missing.
    // With ten tables and one lost cache the size is 9, and all are requested again.
    const bool isWhole = ExpandBaseData(tables) && tables.size() == Http::MasterTables().size();
    if (!isWhole && !formerHash.empty()) {
        Engine::Settings::Delete(kHashKey);  // some of the former caches are gone or damaged
        return RequestBaseData("", callback);
    }
    if (!isWhole) Engine::Log::Fault("Some of the master data is missing or can't be read");
    SaveCaches(answer->hash, tables, formerHash);
    callback();
}

void Connect::RefreshSeasons(std::function<void()> callback) {
    const auto answered = [callback = std::move(callback)](const auto& answer, int32_t code, const std::string&) {
        // On a negative code the callback doesn't run.
        if (code < 0) return;
        Tables seasons;
        if (answer && answer->data) {
            for (const auto& item : *answer->data) {
                // Only these two tables are replaced while the game runs. Neither the caches nor
                // the stored hash change, so the next full request still starts from the old state
                // and gets the other changes too.
                if (!item || (item->key != "battle_pass" && item->key != "competition")) continue;
                if (const auto packed = Engine::FromBase64(item->base_data)) seasons[item->key] = *packed;
            }
        }
        // The result isn't asked for: without seasons, the callback follows all the same.
        ExpandBaseData(seasons);
        callback();
    };
    IVKT::Common::Connect::Request(Http::BaseDataRequest::Create(Engine::Settings::GetString(kHashKey)), answered);
}

bool Connect::RecycleBaseData() {
    const Tables tables = ReadCaches(Engine::Settings::GetString(kHashKey));
    // The count comes first, so a missing file leaves the data store as it was.
    return tables.size() == Http::MasterTables().size() && ExpandBaseData(tables);
}

bool Connect::ExpandBaseData(const Tables& tables) {
    bool isWhole = true;
    for (const Http::MasterTable& table : Http::MasterTables()) {
        const auto packed = tables.find(table.key);
        // Being absent is no failure here, because RefreshSeasons passes two tables at most.
        // Callers that need all of them compare the size.
        if (packed == tables.end()) continue;
        const auto json = Engine::Gunzip(packed->second);
        // A table that can't be unpacked or loaded makes the result false, but the loop goes on
        // and the remaining tables are still loaded.
        try {
            if (json) Util::LoadMasterTable(Util::Context::data(), table.key, *json);
            isWhole &= json.has_value();
        } catch (const std::exception& error) {
            Engine::Log::Fault(std::string(table.key) + ": " + error.what());
            isWhole = false;
        }
    }
    return isWhole;
}

Connect::Tables Connect::ReadCaches(const std::string& hash) {
    Tables tables;
    if (hash.empty()) return tables;
    for (const Http::MasterTable& table : Http::MasterTables()) {
        if (auto packed = Engine::Files::ReadWhole(CacheFile(hash, table.key))) tables[table.key] = std::move(*packed);
    }
    return tables;
}

// The files first and their hash last: whenever the game ends between, the next start fetches all again.
void Connect::SaveCaches(const std::string& hash, const Tables& tables, const std::string& formerHash) {
    Engine::Settings::Delete(kHashKey);
    // Written out at once, so that the old hash is gone before the first file is touched.
    Engine::Settings::Flush();
    bool isSaved = true;
    for (const Http::MasterTable& table : Http::MasterTables()) {
        std::error_code ignored;
        // Files of the same hash are overwritten below. Those of another hash can go, as the
        // caller has already merged their contents into `tables`. The error code keeps a file that
        // isn't there from throwing.
        if (!formerHash.empty() && formerHash != hash)
            std::filesystem::remove(CacheFile(formerHash, table.key), ignored);
        const auto packed = tables.find(table.key);
        if (packed != tables.end()) isSaved &= Engine::Files::WriteCache(CacheFile(hash, table.key), packed->second);
    }
    // One failed write is enough to leave the hash out; the next request then asks for everything
    // instead of trusting half a cache.
    if (isSaved) Engine::Settings::SetString(kHashKey, hash);
    Engine::Settings::Flush();
}

}  // namespace Ivra::Scenes::Title
