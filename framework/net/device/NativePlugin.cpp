/*
 * Answers the game's needs on a Linux desktop: SDL gives clipboard, locale and memory size, while
 * notify-send, systemd-run and systemctl show and schedule messages. Addresses travel in two
 * steps: Leave appends them to a file in the data folder, and AnalyzeCustomScheme moves them into
 * the settings, where the list functions read and change them. Commands that set or stop timers go
 * through RunNext, which keeps their order; Show and WasShown start theirs at once. Until
 * UseTimers has been given true, no timer is set and WasShown is false.
 */
#include "framework/net/device/NativePlugin.h"

#include <SDL2/SDL_clipboard.h>
#include <SDL2/SDL_cpuinfo.h>
#include <SDL2/SDL_locale.h>
#include <SDL2/SDL_stdinc.h>
#include <fcntl.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <functional>
#include <future>
#include <iomanip>
#include <memory>
#include <sstream>
#include <thread>
#include <utility>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/frame/Screen.h"

namespace ZLKIT::Common::NativePlugin {

using Engine::Settings;

void Clipboard::SetTextToClipboard(const std::string& text) {
    // Without a display there is none; the player sees that nothing was copied.
    if (SDL_SetClipboardText(text.c_str()) != 0) Engine::Log::Warning("There is no clipboard");
}

namespace {

std::filesystem::path LeftAddresses() { return Engine::Files::DataFolder() / "links.txt"; }

}  // namespace

bool CustomScheme::Leave(const std::string& url) {
    // A line break would split the address in the file, and the delimiter would split it in the
    // settings. The letter is unsigned so that UTF-8 bytes above 127 don't count as negative and
    // unfit.
    const auto isUnfit = [](unsigned char letter) { return letter <= ' ' || letter == customSchemeDelimiter_; };
    if (std::ranges::any_of(url, isUnfit)) return false;
    return Engine::Files::WriteWhole(LeftAddresses(),
                                     Engine::Files::ReadWhole(LeftAddresses()).value_or("") + url + "\n");
}

bool CustomScheme::AnalyzeCustomScheme() {
    std::error_code none;
    if (!std::filesystem::exists(LeftAddresses(), none)) return true;
    std::vector<std::string> urls = GetURLSchemeList();
    std::istringstream left(Engine::Files::ReadWhole(LeftAddresses()).value_or(""));
    for (std::string url; std::getline(left, url);) {
        // An address that is still waiting isn't added twice, so reading the same file again does
        // no harm.
        if (std::ranges::find(urls, url) == urls.end()) urls.push_back(url);
    }
    SetURLSchemeList(urls);
    // The settings are written out before the file goes: if the game ends in between, the
    // addresses are still in the file.
    Settings::Flush();
    std::filesystem::remove(LeftAddresses(), none);
    if (onArrival) onArrival();
    return true;
}

std::vector<std::string> CustomScheme::GetURLSchemeList() {
    const std::string stored = Settings::GetString(prefsKeyCustomScheme_);
    std::vector<std::string> urls;
    for (size_t start = 0; start < stored.size();) {
        const size_t end = std::min(stored.find(customSchemeDelimiter_, start), stored.size());
        if (end > start) urls.push_back(stored.substr(start, end - start));
        start = end + 1;
    }
    return urls;
}

void CustomScheme::SetURLSchemeList(const std::vector<std::string>& urls) {
    std::string stored;
    for (const std::string& url : urls) stored += (stored.empty() ? "" : std::string(1, customSchemeDelimiter_)) + url;
    Settings::SetString(prefsKeyCustomScheme_, stored);
}

void CustomScheme::EraseURLScheme(const std::string& url) {
    std::vector<std::string> urls = GetURLSchemeList();
    if (urls.empty()) return;
    // Takes out every copy of the address; it must match as a whole.
    std::erase(urls, url);
    SetURLSchemeList(urls);
}

std::optional<std::string> CustomScheme::FindURLScheme(const std::string& scheme) {
    for (const std::string& url : GetURLSchemeList()) {
        const size_t end = url.find("://");
        if (end != std::string::npos && url.substr(0, end) == scheme) return url;
    }
    return std::nullopt;
}

namespace {

using Words = std::vector<std::string>;

// Starts a program with these arguments. What it prints is of use to nobody here.
std::optional<pid_t> Begin(Words words) {
    std::vector<char*> list;
    // The pointers lead into this function's own copy of the words, which stays unchanged until
    // the program has started.
    for (std::string& word : words) list.push_back(word.data());
    list.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    for (const int output : {STDOUT_FILENO, STDERR_FILENO}) {
        posix_spawn_file_actions_addopen(&actions, output, "/dev/null", O_WRONLY, 0);
    }
    pid_t program = 0;
    // The program is looked up in PATH and gets its arguments without a shell, so quotes or dollar
    // signs in a message stay plain text.
    const bool hasBegun = posix_spawnp(&program, list[0], &actions, nullptr, list.data(), environ) == 0;
    posix_spawn_file_actions_destroy(&actions);
    return hasBegun ? std::optional(program) : std::nullopt;
}

bool Succeeds(const std::optional<pid_t>& program) {
    int status = 0;
    // Blocks until the program has ended, which also clears its process entry. Zero means a normal
    // exit with code 0.
    return program && waitpid(*program, &status, 0) == *program && status == 0;
}

// Runs programs beside the game, one after the other. A game that ends waits for them.
void RunNext(Words words) {
    static std::future<void> last;
    // Each task holds the future of the one before and waits for it on its own thread, so the
    // caller goes on at once. `last` is empty after the move, so assigning to it doesn't block.
    last = std::async(std::launch::async, [words = std::move(words), before = std::move(last)] {
        if (before.valid()) before.wait();
        Succeeds(Begin(words));
    });
}

// After "--" a message that begins with a dash isn't read as an option.
Words NoticeOf(const std::string& message) { return {"notify-send", "--app-name=おりことば", "--", message}; }

// Each player's folder has units of its own.
std::string UnitOf(int32_t pushId) {
    const size_t player = std::hash<std::string>()(Engine::Files::DataFolder());
    return "orikotoba-push-" + std::to_string(player) + "-" + std::to_string(pushId);
}

}  // namespace

bool LocalPush::Show(const std::string& message) {
    const auto program = Begin(NoticeOf(message));
    // The thread is there just to collect the ended program, so that the game needn't wait for it.
    if (program) std::thread([program] { Succeeds(program); }).detach();
    return program.has_value();
}

void LocalPush::RegisterLocalPush(int32_t pushId, const std::string& message, int64_t pushTime) {
    if (!hasTimers_) return;
    // The old units have to be stopped first, as systemd-run refuses a unit name that is still in
    // use. RunNext keeps that order.
    UnregisterLocalPush(pushId);
    // The calendar takes whole seconds in UTC: 86400500 becomes 86400, that is "1970-01-02
    // 00:00:00 UTC".
    const std::time_t seconds = pushTime / 1000;
    std::ostringstream calendar;
    calendar << "--on-calendar=" << std::put_time(std::gmtime(&seconds), "%Y-%m-%d %H:%M:%S UTC");
    // A unit whose program has succeeded remains, and tells so.
    Words words = {"systemd-run",  "--user", "--collect", "--remain-after-exit", "--unit=" + UnitOf(pushId),
                   calendar.str(), "--"};
    std::ranges::move(NoticeOf(message), std::back_inserter(words));
    RunNext(std::move(words));
}

void LocalPush::UnregisterLocalPush(int32_t pushId) {
    if (!hasTimers_) return;
    // The timer is there before the message is shown, the service remains after it; stopping both
    // covers either case.
    RunNext({"systemctl", "--user", "stop", UnitOf(pushId) + ".timer", UnitOf(pushId) + ".service"});
}

bool LocalPush::WasShown(int32_t pushId) {
    // An exit code of 0 means active. The caller waits for the answer.
    return hasTimers_ && Succeeds(Begin({"systemctl", "--user", "is-active", UnitOf(pushId) + ".service"}));
}

namespace {

struct Locale {
    std::string language, country;
};

Locale PreferredLocale() {
    // The list is one block that the caller must free. Its first entry is the one the player
    // prefers most; the country may be null.
    const std::unique_ptr<SDL_Locale, void (*)(void*)> locales(SDL_GetPreferredLocales(), &SDL_free);
    const auto text = [](const char* part) { return std::string(part ? part : ""); };
    return locales ? Locale{text(locales->language), text(locales->country)} : Locale{};
}

}  // namespace

std::string DeviceInfo::GetDeviceLocale() { return PreferredLocale().language; }
std::string DeviceInfo::GetDeviceCountryCode() { return PreferredLocale().country; }

int32_t Memory::TotalMemory() { return SDL_GetSystemRAM() * 1024; }

int32_t Memory::FreeMemory() {
    // Multiplied in 64 bits, since the bytes can exceed 32: 1000000 pages of 4096 bytes are
    // 4096000000 bytes, but 4000000 KiB.
    return static_cast<int32_t>(int64_t{sysconf(_SC_AVPHYS_PAGES)} * sysconf(_SC_PAGESIZE) / 1024);
}

int32_t Memory::UseMemory() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    // Linux gives the peak in KiB, so the value doesn't sink when memory is released.
    return static_cast<int32_t>(usage.ru_maxrss);
}

int32_t ScreenInfo::GetNativeRenderScreenWidth() { return Engine::Screen::Width(); }
int32_t ScreenInfo::GetNativeRenderScreenHeight() { return Engine::Screen::Height(); }

Engine::Rect ScreenInfo::GetNativeSafeArea() {
    return {0, 0, static_cast<float>(Engine::Screen::Width()), static_cast<float>(Engine::Screen::Height())};
}

}  // namespace ZLKIT::Common::NativePlugin
