#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/reflect/Record.h"

namespace Ivra::Scenes::Battle {

// Hit points: those that the party shares, or those of one enemy. Debilitation takes a part of the maximum away for as
// long as it lasts, so that heals stop below the full maximum. Whoever changes them redraws their gauge.
class HitPoint {
public:
    HitPoint() = default;
    explicit HitPoint(int64_t maxHp) : HitPoint(maxHp, maxHp) {}
    HitPoint(int64_t hp, int64_t maxHp, int64_t debilitationVal = 0)
        : DebilitationVal(debilitationVal), hp(hp), maxHp(maxHp) {}

    int64_t DebilitationVal = 0;  // how much of the maximum is taken away

    int64_t Hp() const { return hp; }
    int64_t MaxHp() const { return maxHp; }
    int64_t CurrentMaxHp() const { return maxHp - DebilitationVal; }  // where heals stop
    bool IsMax() const { return hp >= CurrentMaxHp(); }

    void TakeDamage(int64_t damage) {
        if (damage > 0) hp = damage < hp ? hp - damage : 0;
    }
    // Hit points that stand above the ceiling, because the maximum has dropped, stay where they are.
    void HealDamage(int64_t heal) {
        if (heal > 0 && !IsMax()) hp = heal < CurrentMaxHp() - hp ? std::max<int64_t>(hp + heal, 0) : CurrentMaxHp();
    }
    // Replaces what was taken away before; 0 gives the maximum back.
    void TakeDebilitation(int64_t debilitationVal) {
        DebilitationVal = debilitationVal;
        hp = std::min(hp, CurrentMaxHp());
    }

private:
    int64_t hp = 0;
    int64_t maxHp = 0;

    RECORD(HitPoint, hp, maxHp, DebilitationVal)
};

}  // namespace Ivra::Scenes::Battle
