#pragma once

#include <cstdint>
#include <vector>

#include "server/Call.h"

// The words that were formed in a battle, as far as the client's report can be true.
struct FormedWords {
    std::vector<int32_t> ids;  // each once
    int64_t count = 0;         // how often they were formed, all together

    // Refuses the call when no battle can bring such words. Those that the dictionary lacks are left out.
    static FormedWords Of(const PlayerCall& call);
};
