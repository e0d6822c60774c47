#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Util {

// Lists, 64-bit numbers and booleans in the device's settings, which hold only numbers and texts themselves.
//
// What older versions stored must stay readable, so these layouts never change:
//   numbers    base64 of the kind (one byte), then 4 bytes for each element, the lowest first
//   booleans   base64 of the kind, their count (4 bytes), then their bits, the first one lowest
//   texts      base64 of the kind and the length of each in letters (one byte), then "|" and all texts in a row
//   int64      two numbers: <key>_lowBits and <key>_highBits
//
// Reading never fails. Without the key the answer is empty, or `defaultSize` times the default; a value of another kind
// or length reads as empty, and a damaged one as if it weren't there.
class StoredPrefsArray {
public:
    enum class ArrayType : uint8_t { Float, Int32, Bool, String };

    static void SetInts(const std::string& key, const std::vector<int32_t>& values);
    static std::vector<int32_t> GetInts(const std::string& key, int32_t defaultValue = 0, size_t defaultSize = 0);
    static void SetFloats(const std::string& key, const std::vector<float>& values);
    static std::vector<float> GetFloats(const std::string& key, float defaultValue = 0, size_t defaultSize = 0);
    static void SetBoolArray(const std::string& key, const std::vector<bool>& values);
    static std::vector<bool> GetBoolArray(const std::string& key, bool defaultValue = false, size_t defaultSize = 0);
    // False, with nothing stored, when one of them has more than 255 letters.
    static bool SetStrings(const std::string& key, const std::vector<std::string>& values);
    static std::vector<std::string> GetStrings(const std::string& key, const std::string& defaultValue = "",
                                               size_t defaultSize = 0);

    static void SetLong(const std::string& key, int64_t value);
    static int64_t GetLong(const std::string& key, int64_t defaultValue = 0);
    static void SetBool(const std::string& name, bool value);
    // Only a stored 1 is true.
    static bool GetBool(const std::string& name, bool defaultValue = false);
};

// Whole records in the device's settings, as JSON.
class StoredPrefsUtils {
public:
    template <class T>
    static void SetObject(std::string_view key, const T& object) {
        Write(key, &object, Engine::TypeOf<T>());
    }
    // A record as new when there is none, or only a damaged one.
    template <class T>
    static T GetObject(std::string_view key) {
        T object{};
        return Read(key, &object, Engine::TypeOf<T>()) ? object : T{};
    }

    // Says once in the log that something stored can't be read and counts as missing.
    static void ReportDamaged(std::string_view key);

private:
    static void Write(std::string_view key, const void* object, const Engine::TypeInfo& type);
    static bool Read(std::string_view key, void* object, const Engine::TypeInfo& type);
};

}  // namespace Ivra::Util
