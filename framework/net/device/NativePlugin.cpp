#include "framework/net/device/NativePlugin.h"

#include <SDL2/SDL_clipboard.h>
#include <SDL2/SDL_cpuinfo.h>
#include <SDL2/SDL_locale.h>
#include <SDL2/SDL_stdinc.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <memory>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/frame/Screen.h"

namespace ZLKIT::Common::NativePlugin {

using Engine::Settings;

void Clipboard::SetTextToClipboard(const std::string& text) {
    // Without a display there is none; the player sees that nothing was copied.
    if (SDL_SetClipboardText(text.c_str()) != 0) Engine::Log::Warning("There is no clipboard");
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

bool LocalPush::Show(const std::string& message) {
    std::string words[] = {"notify-send", "--app-name=おりことば", "--", message};
    char* list[] = {words[0].data(), words[1].data(), words[2].data(), words[3].data(), nullptr};
    pid_t program = 0;
    if (posix_spawnp(&program, list[0], nullptr, nullptr, list, environ) != 0) return false;
    std::thread([program] { waitpid(program, nullptr, 0); }).detach();
    return true;
}

namespace {

struct Locale {
    std::string language, country;
};

Locale PreferredLocale() {
    const std::unique_ptr<SDL_Locale, void (*)(void*)> locales(SDL_GetPreferredLocales(), &SDL_free);
    const auto text = [](const char* part) { return std::string(part ? part : ""); };
    return locales ? Locale{text(locales->language), text(locales->country)} : Locale{};
}

}  // namespace

std::string DeviceInfo::GetDeviceLocale() { return PreferredLocale().language; }
std::string DeviceInfo::GetDeviceCountryCode() { return PreferredLocale().country; }

int32_t Memory::TotalMemory() { return SDL_GetSystemRAM() * 1024; }

int32_t Memory::FreeMemory() {
    return static_cast<int32_t>(int64_t{sysconf(_SC_AVPHYS_PAGES)} * sysconf(_SC_PAGESIZE) / 1024);
}

int32_t Memory::UseMemory() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return static_cast<int32_t>(usage.ru_maxrss);
}

int32_t ScreenInfo::GetNativeRenderScreenWidth() { return Engine::Screen::Width(); }
int32_t ScreenInfo::GetNativeRenderScreenHeight() { return Engine::Screen::Height(); }

Engine::Rect ScreenInfo::GetNativeSafeArea() {
    return {0, 0, static_cast<float>(Engine::Screen::Width()), static_cast<float>(Engine::Screen::Height())};
}

}  // namespace ZLKIT::Common::NativePlugin
