#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Record.h"

namespace ZLKIT::Common {

// Records, and lists of them, as XML and back, by their field tables. A value is an element that holds one element a
// field; the root is named after the type. Whatever fails is written to the log at info level and gives nothing.
class XmlUtil {
public:
    // Replaces the file once the whole text is there.
    template <class T>
    static void Export(const std::filesystem::path& xmlFilePath, const T& exportObject) {
        Write(xmlFilePath, &exportObject, Engine::TypeOf<T>());
    }
    template <class T>
    static void ExportArray(const std::filesystem::path& xmlFilePath, const std::vector<T>& exportArray) {
        Export(xmlFilePath, exportArray);
    }
    template <class T>
    static void ExportList(const std::filesystem::path& xmlFilePath, const std::vector<T>& exportList) {
        Export(xmlFilePath, exportList);
    }
    template <class T>
    static std::string ToXmlString(const T& exportObject) {
        return ToText(&exportObject, Engine::TypeOf<T>());
    }

    template <class T>
    static std::optional<T> Import(const std::filesystem::path& xmlFilePath) {
        std::optional<T> imported(std::in_place);
        if (!Read(xmlFilePath, &*imported, Engine::TypeOf<T>())) imported.reset();
        return imported;
    }
    template <class T>
    static std::optional<std::vector<T>> ImportArray(const std::filesystem::path& xmlFilePath) {
        return Import<std::vector<T>>(xmlFilePath);
    }
    template <class T>
    static std::optional<std::vector<T>> ImportList(const std::filesystem::path& xmlFilePath) {
        return Import<std::vector<T>>(xmlFilePath);
    }
    template <class T>
    static std::optional<T> ImportFromString(std::string_view xmlText) {
        std::optional<T> imported(std::in_place);
        if (!FromText(xmlText, &*imported, Engine::TypeOf<T>())) imported.reset();
        return imported;
    }

private:
    static void Write(const std::filesystem::path& path, const void* value, const Engine::TypeInfo& type);
    static std::string ToText(const void* value, const Engine::TypeInfo& type);
    static bool Read(const std::filesystem::path& path, void* value, const Engine::TypeInfo& type);
    static bool FromText(std::string_view text, void* value, const Engine::TypeInfo& type);
};

}  // namespace ZLKIT::Common
