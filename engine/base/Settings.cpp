#include "engine/base/Settings.h"

#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <variant>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/SecretBatch.h"

namespace Engine {

namespace {

using Value = std::variant<int, float, std::string>;
using Values = std::map<std::string, Value, std::less<>>;

// With 32-bit floats, so that 0.1 is written as 0.1.
using Json = nlohmann::basic_json<std::map, std::vector, std::string, bool, int64_t, uint64_t, float>;

std::string ToText(const Values& values) {
    Json json = Json::object();
    for (const auto& [key, value] : values) {
        std::visit([&json, &key](const auto& plain) { json[key] = plain; }, value);
    }
    return json.dump(1, '\t', false, Json::error_handler_t::replace) + "\n";
}

// False when the text is damaged.
bool FromText(const std::string& text, Values& values) {
    const Json json = Json::parse(text, nullptr, false);
    if (!json.is_object()) return false;
    for (const auto& [key, value] : json.items()) {
        if (value.is_string()) {
            values[key] = value.get<std::string>();
        } else if (value.is_number_float()) {
            values[key] = value.get<float>();
        } else if (value.is_number_integer()) {
            values[key] = value.get<int>();
        }
    }
    return true;
}

// A damaged file is put aside, so that nothing overwrites what may still be saved by hand. The report names the file
// only: what stands in it may be secret.
Values Load(const std::filesystem::path& path) {
    Values values;
    std::error_code error;
    if (!std::filesystem::exists(path, error)) return values;
    const auto text = Files::ReadWhole(path);
    if (text && FromText(*text, values)) return values;
    std::filesystem::path aside = path;
    aside += ".damaged";
    for (int count = 2; std::filesystem::exists(aside, error); ++count) {
        aside = path;
        aside += ".damaged" + std::to_string(count);
    }
    std::filesystem::rename(path, aside, error);
    Log::Error("damaged, put aside as " + aside.string());
    return {};
}

// The settings in memory, read at their first use.
struct Memory {
    Values values;
    bool isLoaded = false;
    bool isChanged = false;
};

std::filesystem::path SettingsPath() { return Files::DataFolder() / "settings.json"; }
std::filesystem::path SecretsPath() { return Files::DataFolder() / "private" / "secrets.json"; }

Memory settings;
Memory secrets;

Values& All(Memory& memory, const std::filesystem::path& path) {
    if (!memory.isLoaded) memory.values = Load(path);
    memory.isLoaded = true;
    return memory.values;
}

Values& AllSettings() { return All(settings, SettingsPath()); }
Values& AllSecrets() { return All(secrets, SecretsPath()); }

template <class T>
T Get(const Values& values, std::string_view key, T fallback) {
    const auto found = values.find(key);
    if (found == values.end()) return fallback;
    const T* value = std::get_if<T>(&found->second);
    return value ? *value : fallback;
}

void Set(std::string_view key, Value value) {
    AllSettings().insert_or_assign(std::string(key), std::move(value));
    settings.isChanged = true;
}

bool StoreSecrets(Values changed) {
    if (!Files::WritePrivate(SecretsPath(), ToText(changed))) return false;
    secrets.values = std::move(changed);
    return true;
}

}  // namespace

int Settings::GetInt(std::string_view key, int fallback) { return Get(AllSettings(), key, fallback); }
float Settings::GetFloat(std::string_view key, float fallback) { return Get(AllSettings(), key, fallback); }
std::string Settings::GetString(std::string_view key, std::string_view fallback) {
    return Get(AllSettings(), key, std::string(fallback));
}

void Settings::SetInt(std::string_view key, int value) { Set(key, value); }
void Settings::SetFloat(std::string_view key, float value) { Set(key, value); }
void Settings::SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

bool Settings::Has(std::string_view key) { return AllSettings().contains(key); }

void Settings::Delete(std::string_view key) {
    Values& values = AllSettings();
    const auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    settings.isChanged = true;
}

void Settings::DeleteAll() {
    AllSettings().clear();
    settings.isChanged = true;
}

bool Settings::Flush() {
    if (!settings.isChanged) return true;
    if (!Files::WriteWhole(SettingsPath(), ToText(settings.values))) return false;
    settings.isChanged = false;
    return true;
}

void Settings::Reload() { settings = {}; }

std::string SecretStore::Get(std::string_view key) { return Engine::Get(AllSecrets(), key, std::string()); }

bool SecretStore::Set(std::string_view key, std::string_view value) {
    Values changed = AllSecrets();
    changed.insert_or_assign(std::string(key), std::string(value));
    return StoreSecrets(std::move(changed));
}

bool SecretStore::Delete(std::string_view key) {
    Values changed = AllSecrets();
    const auto found = changed.find(key);
    if (found == changed.end()) return true;
    changed.erase(found);
    return StoreSecrets(std::move(changed));
}

void SecretStore::Reload() { secrets = {}; }

bool StoreTogether(const std::map<std::string, std::string>& secrets) {
    Values changed = AllSecrets();
    for (const auto& [key, value] : secrets) {
        if (value.empty()) {
            changed.erase(key);
        } else {
            changed.insert_or_assign(key, value);
        }
    }
    return StoreSecrets(std::move(changed));
}

}  // namespace Engine
