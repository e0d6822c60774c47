#include "engine/base/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <string>

#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

std::atomic<Log::Level> lowestLevel = Log::Level::Info;
std::mutex listenerLock;
Log::Listener listener;

}  // namespace

void Log::SetLowestLevel(Level level) { lowestLevel = level; }

void Log::SetListener(Listener newListener) {
    const std::lock_guard lock(listenerLock);
    listener = std::move(newListener);
}

void Log::Exception(const std::exception& error, const SceneObject* context) {
    Write(Level::Exception, error.what(), context);
}

void Log::Write(Level level, std::string_view text, const SceneObject* context) {
    if (level < lowestLevel) return;
    std::string line(text);
    if (context) line += " (" + context->name + ")";
    const std::lock_guard lock(listenerLock);
    if (listener) {
        listener(level, line);
        return;
    }
    static constexpr const char* names[] = {"info", "warning", "error", "exception"};
    std::fprintf(stderr, "%s: %s\n", names[static_cast<int>(level)], line.c_str());
}

}  // namespace Engine
