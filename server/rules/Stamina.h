#pragma once

#include <memory>

#include "server/Player.h"

// A player's stamina. It grows back with time up to its maximum; items and the paid currency may lift it beyond.
class Stamina {
public:
    static constexpr int32_t kMax = 50;

    static std::shared_ptr<Ivra::Http::User::ApInfo> Of(const Player& player);
    static void Spend(Player& player, int32_t points);
    static void Add(Player& player, int32_t points);
};
