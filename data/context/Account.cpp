// What the context keeps of the player and the account, in the settings and the secret store.

#include <cstdlib>
#include <optional>

#include "data/context/Context.h"
#include "data/context/Identity.h"
#include "data/context/PlatformServices.h"
#include "data/util/StoredPrefs.h"
#include "engine/base/SecretBatch.h"
#include "engine/base/Settings.h"
#include "framework/net/time/Manager.h"

namespace Ivra::Util {

using Engine::SecretStore;
using Engine::Settings;
using ZLKIT::Common::Time::DateTime;
using ZLKIT::Common::Time::TimeLocale;

namespace {

constexpr const char* kAccount = "account";
constexpr const char* kUuid = "uuid";
constexpr const char* kTransferPassword = "transfer_password";
constexpr const char* kTransferId = "transfer_id";
constexpr const char* kUserId = "UserId";
constexpr const char* kUserName = "UserName";
constexpr const char* kClientUserPolicyVersion = "ClientUserPolicyVersion";
constexpr const char* kLanguage = "language";
constexpr const char* kIsRedistAge = "is_redist_age";
constexpr const char* kIsPurchased = "is_purchased";
constexpr const char* kInfoNomoreToday = "INFO_NOMORE_TODAY";
constexpr const char* kLastInfoTime = "LAST_INFO_TIME";

void Store(const char* key, const std::string& text) {
    if (text.empty()) {
        Settings::Delete(key);
    } else {
        Settings::SetString(key, text);
    }
    Settings::Flush();
}

// Older versions kept secrets in the settings: one that is still there leaves them once it is safe in the store.
std::string GetSecret(const char* key) {
    std::string secret = SecretStore::Get(key);
    if (!Settings::Has(key)) return secret;
    // A value in the secret store wins over an old one in the settings. When the store has none,
    // the settings' value is copied over, and the old copy goes only after Set succeeds; if Set
    // fails, it stays and the next read tries again.
    if (secret.empty()) {
        secret = Settings::GetString(key);
        if (!secret.empty() && !SecretStore::Set(key, secret)) return secret;
    }
    Store(key, "");
    return secret;
}

void StoreSecret(const char* key, const std::string& secret) {
    if (secret.empty()) {
        SecretStore::Delete(key);
    } else {
        SecretStore::Set(key, secret);
    }
    // Without this a deletion wouldn't last: GetSecret would find the store empty and bring the
    // old value back from the settings.
    if (Settings::Has(key)) Store(key, "");
}

// "2026/12/23"; nothing when the text is no date.
std::optional<DateTime> ReadDate(const std::string& text) {
    int year = 0, month = 0, day = 0, end = 0;
    // %n stores how many characters were read and isn't counted in the result, so a full match
    // gives 3, not 4.
    if (std::sscanf(text.c_str(), "%4d/%2d/%2d%n", &year, &month, &day, &end) != 3) return std::nullopt;
    const bool isDate = std::chrono::year_month_day(std::chrono::year(year) / month / day).ok();
    // Trailing text and impossible days are refused: "2026/12/23x" ends at 10 with a size of 11,
    // and "2026/02/30" fails ok().
    if (static_cast<size_t>(end) != text.size() || !isDate) return std::nullopt;
    return DateTime(year, month, day);
}

bool IsSystemEnglish() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        // The first variable that is set and not empty decides, even when it isn't English: LC_ALL
        // "ja_JP.UTF-8" beats LANG "en_US.UTF-8".
        if (value && *value) return std::string_view(value).starts_with("en");
    }
    return false;
}

}  // namespace

std::string Context::Account() { return GetSecret(kAccount); }
void Context::SetAccount(const std::string& account) { StoreSecret(kAccount, account); }
std::string Context::Uuid() { return GetSecret(kUuid); }
void Context::SetUuid(const std::string& uuid) { StoreSecret(kUuid, uuid); }
std::string Context::TransferPassword() { return GetSecret(kTransferPassword); }
void Context::SetTransferPassword(const std::string& password) { StoreSecret(kTransferPassword, password); }

bool Identity::Store() const {
    // On failure nothing in the settings has been touched, so an old copy there can still be read
    // by GetSecret.
    if (!Engine::StoreTogether({{kAccount, account}, {kUuid, uuid}, {kTransferPassword, transferPassword}}))
        return false;
    // These deletions have no Flush of their own; the one inside Store below writes them out.
    // Store needs its full name there because Identity::Store hides it.
    for (const char* key : {kAccount, kUuid, kTransferPassword}) Settings::Delete(key);
    ::Ivra::Util::Store(kTransferId, transferId);
    return true;
}

std::string Context::TransferId() { return Settings::GetString(kTransferId); }
void Context::SetTransferId(const std::string& id) { Store(kTransferId, id); }

std::string Context::UserId() { return Settings::GetString(kUserId); }
void Context::SetUserId(const std::string& id) {
    Store(kUserId, id);
    if (!id.empty()) PlatformServices::current.setCrashReportUserId(id);
}

std::string Context::UserName() { return Settings::GetString(kUserName); }
void Context::SetUserName(const std::string& name) {
    Store(kUserName, name);
    if (!name.empty()) PlatformServices::current.setCrashReportUserName(name);
}

std::string Context::ClientUserPolicyVersion() { return Settings::GetString(kClientUserPolicyVersion); }
void Context::SetClientUserPolicyVersion(const std::string& version) { Store(kClientUserPolicyVersion, version); }

bool Context::IsRedistAge() { return Settings::GetInt(kIsRedistAge) == 1; }
void Context::SetIsRedistAge(bool isRegistered) { Settings::SetInt(kIsRedistAge, isRegistered); }
bool Context::IsPurchased() { return Settings::GetInt(kIsPurchased) == 1; }
void Context::SetIsPurchased(bool isPurchased) { Settings::SetInt(kIsPurchased, isPurchased); }

bool Context::IsInfoNomoreToday() {
    if (const std::string stored = Settings::GetString(kLastInfoTime); !stored.empty()) {
        const auto last = ReadDate(stored);
        if (!last) StoredPrefsUtils::ReportDamaged(kLastInfoTime);
        // The stored text has no time of day, so the span counts from the start of that day. With
        // "2026/12/23", 18:00 on the same day is 18 hours later and not past; 00:01 on the 24th is
        // more than one day later and is past. An unreadable date is past as well.
        const bool isPast =
            !last || ZLKIT::Common::Time::Manager::GetDateTime().Shown() - last->Shown() > std::chrono::days(1);
        if (isPast) {
            // Clearing isInfoView lets the question be answered from the setting again, which
            // becomes 0 here, so the answer is false. That repeats at each call until
            // SetIsInfoNomoreToday stores a newer date.
            isInfoView = false;
            Settings::SetInt(kInfoNomoreToday, 0);
        }
    }
    if (isInfoView) return true;
    isInfoView = true;
    return Settings::GetInt(kInfoNomoreToday) == 1;
}

void Context::SetIsInfoNomoreToday(bool isNoMore) {
    // The pattern has to match what ReadDate takes apart, or the next question reports the value
    // as damaged.
    Settings::SetString(kLastInfoTime, ZLKIT::Common::Time::Manager::GetDateTime().ToString("yyyy/MM/dd"));
    Settings::SetInt(kInfoNomoreToday, isNoMore);
}

std::string Context::Language() {
    std::string language = Settings::GetString(kLanguage);
    if (language.empty()) {
        language = IsSystemEnglish() ? "En" : "Ja";
        // The choice is stored at the first read, so a later change of the system's language has
        // no effect.
        SetLanguage(language);
    }
    return language;
}

void Context::SetLanguage(const std::string& language) { Settings::SetString(kLanguage, language); }

TimeLocale Context::TimeLocal() { return Language() == "En" ? TimeLocale::GMT : TimeLocale::JST; }

}  // namespace Ivra::Util
