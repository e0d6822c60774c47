#pragma once

#include <string>

#include "engine/base/Format.h"
#include "engine/base/Log.h"

// Wraps a debug log call, so that builds without the debug log don't even evaluate its arguments:
// DEBUG_LOG(Verbose::LogFormat("{0} views left", Count()));
#ifdef ZLKIT_DEBUG_LOG
#define DEBUG_LOG(call) (call)
#else
#define DEBUG_LOG(call) static_cast<void>(0)
#endif

namespace ZLKIT::Common {

// "[BattleLog][2026/04/01 12:00:00]" and a line break, then the coloured message; decimals cut to two places.
std::string BattleLogLine(const std::string& format, Engine::FormatArguments arguments);
std::string CardDataLine(const std::string& text);

// The logging switch of one area of the code. Each area derives a class named Verbose from it and logs through that,
// so that one area's log can be switched on without the others'.
template <class T>
class Verbose {
public:
    static constexpr const char* CONDITION_SWITCH = "ZLKIT_DEBUG_LOG";
    static inline bool Enabled = false;

    using Context = const Engine::SceneObject*;

    static void Log(const std::string& message, Context context = nullptr) {
        if (Enabled) Engine::Log::Info(message, context);
    }
    static void LogFormat(const std::string& format, const Engine::FormatArguments& arguments) {
        if (Enabled) Engine::Log::Info(Engine::Format(format, arguments));
    }
    static void LogWarning(const std::string& message, Context context = nullptr) {
        if (Enabled) Engine::Log::Warning(message, context);
    }
    static void LogWarningFormat(const std::string& format, const Engine::FormatArguments& arguments) {
        if (Enabled) Engine::Log::Warning(Engine::Format(format, arguments));
    }
    static void LogError(const std::string& message, Context context = nullptr) {
        if (Enabled) Engine::Log::Error(message, context);
    }
    static void LogErrorFormat(const std::string& format, const Engine::FormatArguments& arguments) {
        if (Enabled) Engine::Log::Error(Engine::Format(format, arguments));
    }
    static void LogException(const std::exception& error, Context context = nullptr) {
        if (Enabled) Engine::Log::Exception(error, context);
    }
    static void BattleLogFormat(const std::string& format, const Engine::FormatArguments& arguments) {
        if (Enabled) Engine::Log::Info(BattleLogLine(format, arguments));
    }
    // Assertions and dumps of objects are for the editor's log; a device writes nothing.
    static void Assert(bool condition, const std::string& message = "") {}
    static void AssertFormat(bool condition, const std::string& format, const Engine::FormatArguments& arguments) {}
    template <class Type>
    static void LogObject(const Type& object, const std::string& message = "") {}
    static void CardDataFormat(const std::string& text) {
        if (Enabled) Engine::Log::Info(CardDataLine(text));
    }
};

}  // namespace ZLKIT::Common
