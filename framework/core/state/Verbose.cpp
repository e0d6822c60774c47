/*
 * Builds the text of battle and card log entries, each headed by a tag and the local time, and
 * leaves the writing to the caller.
 */
#include "framework/core/state/Verbose.h"

#include <ctime>

namespace ZLKIT::Common {

namespace {

std::string LocalTime() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    // Fills the caller's buffer, so threads that log at once don't share one.
    localtime_r(&now, &local);
    char text[32];
    std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &local);
    return text;
}

}  // namespace

std::string BattleLogLine(const std::string& format, Engine::FormatArguments arguments) {
    for (Engine::FormatArgument& argument : arguments) {
        if (argument.IsNumber()) argument = argument.Number().Truncate(2);
    }
    return "[BattleLog][" + LocalTime() + "]\n <color=#FF6600FF>" + Engine::Format(format, arguments) + "</color>";
}

std::string CardDataLine(const std::string& text) { return "[CardDataLog][" + LocalTime() + "]\n" + text; }

}  // namespace ZLKIT::Common
