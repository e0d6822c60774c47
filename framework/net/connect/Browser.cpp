/*
 * Checks web addresses and hands them to the system's browser through SDL, or to the opener if one
 * is set. SiteOf does the taking apart: Open uses it to refuse whatever doesn't start with http or
 * https, and IsOfGame to compare an address with the server roots.
 */
#include "framework/net/connect/Browser.h"

#include <SDL2/SDL_misc.h>

#include <algorithm>
#include <utility>

#include "framework/net/http/Manager.h"

namespace IVKT::Common {

namespace {

std::function<bool(const std::string&)> opener_;

}  // namespace

void Browser::SetOpener(std::function<bool(const std::string&)> opener) { opener_ = std::move(opener); }

std::string Browser::SiteOf(std::string_view address) {
    for (const std::string_view scheme : {"https://", "http://"}) {
        if (!address.starts_with(scheme)) continue;
        // With no path, query or fragment the search gives npos, and min turns that into the end
        // of the address.
        const size_t end = std::min(address.find_first_of("/?#", scheme.size()), address.size());
        return end == scheme.size() ? "" : std::string(address.substr(0, end));
    }
    return "";
}

bool Browser::IsOfGame(std::string_view address) {
    const std::string site = SiteOf(address);
    // Both sides are cut to scheme, host and port, so the path doesn't matter, but a different
    // port or scheme makes another site.
    return !site.empty() && std::ranges::any_of(ZLKIT::Http::Manager::ServerRoot(),
                                                [&site](const auto& root) { return SiteOf(root.second) == site; });
}

std::string Browser::Escaped(std::string_view text) {
    constexpr std::string_view kPlain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
    constexpr const char* kDigits = "0123456789ABCDEF";
    std::string escaped;
    // Works byte by byte, so a character of several UTF-8 bytes gives several escapes: "é" becomes
    // "%C3%A9". The letter must be unsigned, or bytes from 80 up would give a negative index into
    // kDigits.
    for (const unsigned char letter : text) {
        if (kPlain.find(static_cast<char>(letter)) != kPlain.npos) {
            escaped += static_cast<char>(letter);
        } else {
            escaped += {'%', kDigits[letter >> 4], kDigits[letter & 15]};
        }
    }
    return escaped;
}

bool Browser::Open(const std::string& address) {
    // Spaces and control characters have to be escaped before; an address that holds one is
    // refused.
    const bool isPlain = std::ranges::none_of(address, [](unsigned char letter) { return letter <= ' '; });
    if (!isPlain || SiteOf(address).empty()) return false;
    return opener_ ? opener_(address) : SDL_OpenURL(address.c_str()) == 0;
}

}  // namespace IVKT::Common
