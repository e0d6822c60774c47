#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

// What the device itself offers to the game. A desktop has less to say than a phone; what it doesn't know is empty.
namespace ZLKIT::Common::NativePlugin {

class Clipboard {
public:
    static void SetTextToClipboard(const std::string& text);
};

// The addresses with which the application was opened, until somebody has dealt with them.
class CustomScheme {
public:
    // The desktop starts a program for each address, while the game may be running. That program leaves the address in
    // the data folder, where the game finds it.
    static bool Leave(const std::string& url);
    // Takes over what was left; true once that is done.
    static bool AnalyzeCustomScheme();
    static bool IsReady() { return true; }
    // Addresses have come while the game runs.
    static inline std::function<void()> onArrival;

    static std::vector<std::string> GetURLSchemeList();
    static void SetURLSchemeList(const std::vector<std::string>& urls);
    static void EraseURLScheme(const std::string& url);
    // The first address of a scheme, such as "game" for "game://gift".
    static std::optional<std::string> FindURLScheme(const std::string& scheme);
    static int32_t GetURLSchemeNum() { return static_cast<int32_t>(GetURLSchemeList().size()); }

private:
    static constexpr const char* prefsKeyCustomScheme_ = "ZlkitCustomScheme";
    static constexpr char customSchemeDelimiter_ = ';';
};

class DeviceInfo {
public:
    static std::string GetDeviceLocale();       // "ja"
    static std::string GetDeviceCountryCode();  // "JP"
    static std::string GetDeviceRegion() { return GetDeviceCountryCode(); }
};

// Messages that the desktop shows beside the other programs.
class LocalPush {
public:
    // False when the desktop has none.
    static bool Show(const std::string& message);

    // Has the desktop show a message later, in milliseconds since 1970, even if the game is closed by then. Where it
    // has no timers, that does nothing. A new message takes the place of the one with its number.
    static void RegisterLocalPush(int32_t pushId, const std::string& message, int64_t pushTime);
    static void UnregisterLocalPush(int32_t pushId);
    // Whether its time has come, and the desktop has shown it.
    static bool WasShown(int32_t pushId);

    // Timers outlive the program, so only a game with a window, in front of a player, sets any.
    static void UseTimers(bool isAtDesktop) { hasTimers_ = isAtDesktop; }

private:
    static inline bool hasTimers_ = false;
};

// In KiB.
class Memory {
public:
    static int32_t TotalMemory();
    static int32_t FreeMemory();
    static int32_t UseMemory();  // by the game
};

// The part of the display that the game fills, in pixels from the upper left corner.
class ScreenInfo {
public:
    static int32_t GetNativeRenderScreenX() { return 0; }
    static int32_t GetNativeRenderScreenY() { return 0; }
    static int32_t GetNativeRenderScreenWidth();
    static int32_t GetNativeRenderScreenHeight();
    static Engine::Rect GetNativeSafeArea();
};

}  // namespace ZLKIT::Common::NativePlugin
