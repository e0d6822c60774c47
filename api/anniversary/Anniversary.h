#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/reflect/Record.h"

namespace Ivra::Http::Anniversary {

// An event on a web page. The address is a path of the game server; without one there is no event.
struct AnniversaryEventInfo {
    std::optional<std::string> webview_url;
    std::string icon_image;
    int64_t end_ts{};
    RECORD(AnniversaryEventInfo, webview_url, icon_image, end_ts)
};

}  // namespace Ivra::Http::Anniversary
