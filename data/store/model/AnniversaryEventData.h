#pragma once

#include <cstdint>
#include <string>

namespace Ivra::Http::Anniversary {
struct AnniversaryEventInfo;
}

namespace Ivra::Scenes::Common::Anniversary {

// The anniversary, an event on a web page; without an address there is none.
struct AnniversaryEventData {
    explicit AnniversaryEventData(const Http::Anniversary::AnniversaryEventInfo* info);

    std::string WebviewURL;  // below the game server's address
    std::string IconImagePath;
    int64_t EventEndTs = 0;
};

}  // namespace Ivra::Scenes::Common::Anniversary
