#pragma once

#include <string>
#include <string_view>

namespace Engine {

// The device's key-value store: whole numbers, floats and texts that outlive the run. Changes are kept in memory until
// Flush; a value of another type reads as the fallback. Texts and keys are UTF-8. Main thread only.
class Settings {
public:
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    static std::string GetString(std::string_view key, std::string_view fallback = "");
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, std::string_view value);
    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();
    // Writes the changes to disk; false when that failed (they stay in memory).
    static bool Flush();
    // Forgets what is in memory and reads the file again at the next use.
    static void Reload();
};

// Secrets of the account, in a file of their own that only the player can read.
class SecretStore {
public:
    static std::string Get(std::string_view key);
    // Stored before the call returns; false when that failed.
    static bool Set(std::string_view key, std::string_view value);
    static bool Delete(std::string_view key);
    static void Reload();
};

}  // namespace Engine
