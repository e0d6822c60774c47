#pragma once

#include <cstdint>

namespace Ivra::Scenes::Battle {

// One blow as it lands: how much, and what is to be said about it.
struct DamageParam {
    enum class DamageCategory : int32_t { Normal, Bomb, Spike, Electric };

    static constexpr int64_t Limit = 999999;  // no blow and no heal is larger

    int64_t damage = 0;
    int32_t elementComp = 0;  // 1: the element had the advantage, -1: the disadvantage
    bool isRaceKiller = false;
    bool isElemKiller = false;
    bool isRaceGuard = false;
    bool isElemGuard = false;
    bool isWeakHit = false;
    bool isAvoid = false;
    bool isResist = false;
    bool isCritical = false;
    DamageCategory damageCategory = DamageCategory::Normal;
};

}  // namespace Ivra::Scenes::Battle
