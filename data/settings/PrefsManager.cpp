/*
 * Reads and writes single values and lists in the engine's settings. A list is stored as JSON with
 * the name of its item type in front, all in Base64, and reading it back checks that name before
 * the rows. Nothing here flushes the settings; GuildNews, for one, does that itself after writing.
 */
#include "data/settings/PrefsManager.h"

#include "data/util/StoredPrefs.h"
#include "engine/base/Digest.h"
#include "engine/base/Settings.h"
#include "engine/reflect/Json.h"
#include "framework/net/json/Records.h"

namespace Ivra::Scenes::Setting {

using Engine::Settings;

namespace {

// A list is stored with what it is a list of, so that it is never taken for one of something else.
std::string NameOfItems(const Engine::TypeInfo& list) {
    return list.element->kind == Engine::TypeKind::Record ? list.element->record().Name() : "int";
}

}  // namespace

bool PrefsManager::GetBool(std::string_view key, bool defaultflg, bool setKey) {
    // Truth values are stored as integers: the default goes in as 0 or 1, and a stored value other
    // than 0 reads as true.
    return GetInt(key, defaultflg, setKey) != 0;
}

void PrefsManager::SetBool(std::string_view key, bool flg) { SetInt(key, flg); }

int32_t PrefsManager::GetInt(std::string_view key, int32_t defaultValue, bool setKey) {
    // With setKey, the first default is written down, so a later call with another default still
    // gets the first.
    if (setKey && !Settings::Has(key)) SetInt(key, defaultValue);
    return Settings::GetInt(key, defaultValue);
}

void PrefsManager::SetInt(std::string_view key, int32_t value) { Settings::SetInt(key, value); }

float PrefsManager::GetFloat(std::string_view key, float defaultValue, bool setKey) {
    if (setKey && !Settings::Has(key)) SetFloat(key, defaultValue);
    return Settings::GetFloat(key, defaultValue);
}

void PrefsManager::SetFloat(std::string_view key, float value) { Settings::SetFloat(key, value); }

std::string PrefsManager::GetString(std::string_view key, std::string_view defaultValue, bool setKey) {
    // SetString would drop an empty default, so ClearString writes it.
    if (setKey && !Settings::Has(key)) ClearString(key, defaultValue);
    return Settings::GetString(key, defaultValue);
}

void PrefsManager::SetString(std::string_view key, std::string_view value) {
    // An empty value is ignored and the old text stays; ClearString is the way to store an empty
    // one.
    if (!value.empty()) Settings::SetString(key, value);
}

void PrefsManager::ClearString(std::string_view key, std::string_view defaultValue) {
    Settings::SetString(key, defaultValue);
}

bool PrefsManager::ReadList(std::string_view key, void* list, const Engine::TypeInfo& type) {
    // An absent list is no damage and isn't reported.
    if (!Settings::Has(key)) return false;
    if (Deserialize(Settings::GetString(key), list, type)) return true;
    Util::StoredPrefsUtils::ReportDamaged(key);
    return false;
}

std::string PrefsManager::Serialize(const void* list, const Engine::TypeInfo& type) {
    return Engine::ToBase64(NameOfItems(type) + Engine::ToJson(list, type));
}

bool PrefsManager::Deserialize(std::string_view text, void* list, const Engine::TypeInfo& type) {
    const auto stored = Engine::FromBase64(text);
    const std::string name = NameOfItems(type);
    // The bracket belongs to the check, so that a longer type name with the same beginning doesn't
    // match. A list of numbers starts with "int[", and substr below leaves the bracket for the
    // JSON reader.
    if (!stored || !stored->starts_with(name + "[")) return false;
    try {
        ZLKIT::Common::Json::ReadRows(std::string_view(*stored).substr(name.size()), list, type);
        return true;
    } catch (const ZLKIT::Common::Json::Error&) {
        return false;
    }
}

}  // namespace Ivra::Scenes::Setting
