#pragma once

#include <exception>
#include <functional>
#include <string_view>

namespace Engine {

class SceneObject;

// The engine's log. `context` names the scene object that a line is about.
class Log {
public:
    enum class Level { Info, Warning, Error, Exception };

    static void Info(std::string_view text, const SceneObject* context = nullptr) { Write(Level::Info, text, context); }
    static void Warning(std::string_view text, const SceneObject* context = nullptr) {
        Write(Level::Warning, text, context);
    }
    static void Error(std::string_view text, const SceneObject* context = nullptr) {
        Write(Level::Error, text, context);
    }
    // Something that the client needs is missing or broken: shown even where plain errors are switched off.
    static void Fault(std::string_view text, const SceneObject* context = nullptr) {
        Write(Level::Exception, text, context);
    }
    static void Exception(const std::exception& error, const SceneObject* context = nullptr);

    // Lines below this level are dropped.
    static void SetLowestLevel(Level level);
    // Where lines go instead of standard error; tests listen here. An empty function brings standard error back.
    using Listener = std::function<void(Level level, std::string_view text)>;
    static void SetListener(Listener listener);

    static void Write(Level level, std::string_view text, const SceneObject* context);
};

}  // namespace Engine
