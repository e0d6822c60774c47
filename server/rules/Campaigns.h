#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/World.h"

// What some days of the week bring more of. A row of the table "campaigns".
struct Campaign {
    std::vector<int32_t> weekdays;  // from 1, Monday, to 7
    std::string text;               // told after a victory; empty for what isn't of battles
    int32_t exp{};                  // percent more for the player
    int32_t library_points{};       // percent more
    bool is_luk_max{};              // leaders bring things as if they had all luck
    RECORD(Campaign, weekdays, text, exp, library_points, is_luk_max)

    // All that run now, as one.
    struct Sum {
        std::vector<std::string> texts;
        int32_t exp{}, library_points{};
        bool is_luk_max{};

        int32_t LibraryPoints(int32_t points) const { return points + points * library_points / 100; }
    };
    static Sum Today(const World& world);
};
