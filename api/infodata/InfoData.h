#pragma once

#include <cstdint>
#include <string>

#include "engine/reflect/Record.h"

namespace Ivra::Http::InfoData {

// A link beside the game: 0 a live show, 1 a banner of the home screen, 2 the invitation of friends.
struct InfoDataInfo {
    int32_t type{};
    std::string url;
    std::string text;
    RECORD(InfoDataInfo, type, url, text)
};

}  // namespace Ivra::Http::InfoData
