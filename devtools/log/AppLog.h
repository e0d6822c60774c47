#pragma once

#include <deque>
#include <memory>
#include <string>
#include <utility>

#include "engine/base/Value.h"
#include "engine/reflect/Enum.h"

namespace DevTools {

// One T for all, made when somebody asks for it.
template <class T>
class Singleton {
public:
    static T& GetInstance() {
        if (!instance_) instance_ = std::make_unique<T>();
        return *instance_;
    }
    // The next one who asks gets a new one.
    static void Destroy() { instance_.reset(); }

private:
    static inline std::unique_ptr<T> instance_;
};

// The latest messages of this run, to be read within the game. The oldest go first.
class AppLog : public Singleton<AppLog> {
public:
    static constexpr size_t LOG_MAX = 200;

    enum class TYPE { INFO, WARNING, ERROR };
    struct APP_LOG_INFO {
        Engine::Value log;  // the window shows texts
        TYPE type;
    };
    std::deque<APP_LOG_INFO> LogList;

    // With `isDebugLog` the engine's log gets it, too.
    void Set(Engine::Value log, bool isDebugLog, TYPE type);
    void Log(Engine::Value log, TYPE type = TYPE::INFO) { Set(std::move(log), true, type); }
    void Info(Engine::Value log) { Log(std::move(log), TYPE::INFO); }
    void Warning(Engine::Value log) { Log(std::move(log), TYPE::WARNING); }
    void Error(Engine::Value log) { Log(std::move(log), TYPE::ERROR); }
    void Clear() { LogList.clear(); }

    // A message of this log is just being told to the engine's.
    static bool IsTelling() { return isTelling; }
    // What the window shows of a message.
    static std::string TextOf(const Engine::Value& log);

private:
    static inline thread_local bool isTelling = false;
};

}  // namespace DevTools
