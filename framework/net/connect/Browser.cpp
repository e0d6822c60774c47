#include "framework/net/connect/Browser.h"

#include <SDL2/SDL_misc.h>

#include <algorithm>
#include <utility>

namespace IVKT::Common {

namespace {

std::function<bool(const std::string&)> opener_;

}  // namespace

void Browser::SetOpener(std::function<bool(const std::string&)> opener) { opener_ = std::move(opener); }

std::string Browser::SiteOf(std::string_view address) {
    for (const std::string_view scheme : {"https://", "http://"}) {
        if (!address.starts_with(scheme)) continue;
        const size_t end = std::min(address.find_first_of("/?#", scheme.size()), address.size());
        return end == scheme.size() ? "" : std::string(address.substr(0, end));
    }
    return "";
}

bool Browser::Open(const std::string& address) {
    const bool isPlain = std::ranges::none_of(address, [](unsigned char letter) { return letter <= ' '; });
    if (!isPlain || SiteOf(address).empty()) return false;
    return opener_ ? opener_(address) : SDL_OpenURL(address.c_str()) == 0;
}

}  // namespace IVKT::Common
