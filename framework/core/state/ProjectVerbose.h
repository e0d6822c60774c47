#pragma once

#include "framework/core/state/Verbose.h"

namespace IVKT {

// The logging switch of the client's own layer above the framework. What it adds is for the editor's log: a device
// writes nothing.
struct Verbose : ZLKIT::Common::Verbose<Verbose> {
    static void EditorLog(const std::string& message, Context context = nullptr) {}
    static void EditorLogFormat(const std::string& format, const Engine::FormatArguments& arguments) {}
    static void EditorLogWarning(const std::string& message, Context context = nullptr) {}
    static void EditorLogWarningFormat(const std::string& format, const Engine::FormatArguments& arguments) {}
    static void EditorLogError(const std::string& message, Context context = nullptr) {}
    static void EditorLogErrorFormat(const std::string& format, const Engine::FormatArguments& arguments) {}
    static void EditorLogException(const std::exception& error, Context context = nullptr) {}
    static void EditorAssert(bool condition, const std::string& message = "") {}
    static void EditorAssertFormat(bool condition, const std::string& format,
                                   const Engine::FormatArguments& arguments) {}
    template <class Type>
    static void EditorLogObject(const Type& object, const std::string& message = "") {}
};

}  // namespace IVKT
