#include "framework/core/util/CrashLogManager.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <csignal>
#include <ctime>
#include <map>
#include <string_view>

#include "engine/base/Breadcrumbs.h"
#include "engine/base/Files.h"

namespace IVKT {

namespace {

constexpr uintmax_t kMostBytes = 256 * 1024;  // of older reports

struct Crash {
    int signal;
    const char* name;
};
constexpr Crash kCrashes[] = {
    {SIGSEGV, "SIGSEGV"}, {SIGABRT, "SIGABRT"}, {SIGFPE, "SIGFPE"}, {SIGBUS, "SIGBUS"}, {SIGILL, "SIGILL"}};

// All of these live on, because a program can crash while it ends.
auto& extraData = *new std::map<std::string, std::string>;  // by section and key
// Ready to be written: a program that has crashed can't make texts any more.
auto& reportPath = *new std::string;
auto& aboutPlayer = *new std::string;

void Write(int file, std::string_view text) {
    while (!text.empty()) {
        const ssize_t written = write(file, text.data(), text.size());
        if (written <= 0) return;
        text.remove_prefix(static_cast<size_t>(written));
    }
}

// Only calls that are safe in a signal handler.
void Report(int signal) {
    const int file = open(reportPath.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
    if (file < 0) return;
    char now[24];
    const auto end = std::to_chars(now, now + sizeof now, static_cast<int64_t>(time(nullptr))).ptr;
    Write(file, "\ncrash: ");
    for (const Crash& crash : kCrashes) {
        if (crash.signal == signal) Write(file, crash.name);
    }
    Write(file, "\ntime: ");
    Write(file, {now, static_cast<size_t>(end - now)});
    Write(file, "\n");
    Write(file, aboutPlayer);
    for (const std::string& crumb : Engine::Breadcrumbs::All()) {
        Write(file, "did: ");
        Write(file, crumb);
        Write(file, "\n");
    }
    void* frames[64];
    backtrace_symbols_fd(frames, backtrace(frames, std::size(frames)), file);
    close(file);
}

// The handler works only once; then the signal does what it always does.
void OnCrash(int signal) {
    Report(signal);
    raise(signal);
}

}  // namespace

std::filesystem::path CrashLogManager::ReportFile() { return Engine::Files::DataFolder() / "crashes.txt"; }

void CrashLogManager::Initialize() {
    reportPath = ReportFile().string();
    std::error_code none;
    if (const auto size = std::filesystem::file_size(reportPath, none); !none && size > kMostBytes) {
        std::filesystem::remove(reportPath, none);
    }
    void* frame;
    backtrace(&frame, 1);                      // its first call takes memory
    static std::array<char, 64 * 1024> stack;  // the own one may be full
    const stack_t spare{.ss_sp = stack.data(), .ss_flags = 0, .ss_size = stack.size()};
    sigaltstack(&spare, nullptr);
    for (const Crash& crash : kCrashes) {
        struct sigaction action {};
        sigaction(crash.signal, nullptr, &action);
        if (action.sa_handler != SIG_DFL) continue;  // somebody looks for faults himself
        action.sa_handler = OnCrash;
        action.sa_flags = static_cast<int>(SA_ONSTACK | SA_RESETHAND);
        sigaction(crash.signal, &action, nullptr);
    }
}

void CrashLogManager::SetExtraData(const std::string& section, const std::string& detaKey,
                                   const std::string& detaValue) {
    extraData[section + "." + detaKey] = detaValue;
    std::string text;
    for (const auto& [key, value] : extraData) text += key + ": " + value + "\n";
    aboutPlayer = std::move(text);
}

std::string CrashLogManager::ExtraData(const std::string& section, const std::string& detaKey) {
    const auto found = extraData.find(section + "." + detaKey);
    return found == extraData.end() ? "" : found->second;
}

}  // namespace IVKT
