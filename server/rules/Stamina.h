#pragma once

#include <memory>

#include "server/Player.h"

// A player's stamina. It grows back with time up to its maximum; items and the paid currency may lift it beyond.
class Stamina {
public:
    static constexpr int32_t kMax = 50;
    struct Cure {
        int32_t item, points;
    };
    static constexpr Cure kCures[] = {{301001, kMax}, {301002, 100}};
    static constexpr int32_t kCurePrice = 20;  // in the paid currency, when no item is at hand

    static std::shared_ptr<Ivra::Http::User::ApInfo> Of(Player& player);
    static void Spend(Player& player, int32_t points);
    static void Add(Player& player, int32_t points);
};
