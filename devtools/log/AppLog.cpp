/*
 * Keeps messages in a queue that drops its oldest entry at LOG_MAX and, if asked, passes their
 * text on to the engine's log.
 */
#include "devtools/log/AppLog.h"

#include <string>
#include <utility>

#include "engine/base/Log.h"

namespace DevTools {

std::string AppLog::TextOf(const Engine::Value& log) {
    const auto text = log.As<std::string>();
    return text ? *text : "no message";
}

void AppLog::Set(Engine::Value log, bool isDebugLog, TYPE type) {
    if (LogList.size() >= LOG_MAX) LogList.pop_front();
    LogList.push_back({std::move(log), type});
    if (!isDebugLog) return;
    // Indexed by TYPE, so the order must match it.
    constexpr Engine::Log::Level levels[] = {Engine::Log::Level::Info, Engine::Log::Level::Warning,
                                             Engine::Log::Level::Error};
    // Lets code that runs within Write, on this thread, see that the message comes from here.
    isTelling = true;
    Engine::Log::Write(levels[static_cast<int>(type)], TextOf(LogList.back().log), nullptr);
    isTelling = false;
}

}  // namespace DevTools
