#pragma once

#include <algorithm>
#include <cstdint>

namespace Ivra::Scenes::Battle {

// The energy that the party's equipment runs on: one pool for all, filled by turns and combos. Equipment works once a
// turn.
class EquipEnergy {
public:
    static constexpr int32_t Max = 100;

    int32_t NowEnergy() const { return nowEnergy; }
    int32_t LastTurnChargedEnergy() const { return lastTurnChargedEnergy_; }
    bool HasActivated() const { return hasActivated_; }
    bool IsMax() const { return nowEnergy >= Max; }
    // As it was in an interrupted battle.
    void SetEnergy(int32_t energy, bool hasActivated) {
        nowEnergy = std::clamp(energy, 0, Max);
        hasActivated_ = hasActivated;
    }

    void InitializeTurnStart() {
        lastTurnChargedEnergy_ = chargedEnergy;
        chargedEnergy = 0;
        hasActivated_ = false;
    }
    void ChargeEnergyTurnEnd() { ChargeEnergy(10); }
    void ChargeEnergyComboBonus(int32_t comboCount) { ChargeEnergy(GetComboBonusPoint(comboCount)); }
    void ChargeEnergy(int32_t points) {
        const int32_t added = std::min(points, Max - nowEnergy);
        nowEnergy += added;
        chargedEnergy += added;
    }
    static int32_t GetComboBonusPoint(int32_t comboCount) {
        if (comboCount <= 0) return 0;
        if (comboCount <= 5) return 1;
        if (comboCount <= 9) return 2;
        if (comboCount <= 12) return 3;
        return comboCount <= 14 ? 5 : 7;
    }

    bool HasEnoughEnergy(int32_t cost) const { return nowEnergy >= cost; }
    bool TryConsumeEnergy(int32_t cost) {
        if (!HasEnoughEnergy(cost) || hasActivated_) return false;
        hasActivated_ = true;
        nowEnergy -= cost;
        return true;
    }

private:
    int32_t nowEnergy = 0;
    int32_t chargedEnergy = 0;  // in this turn
    int32_t lastTurnChargedEnergy_ = 0;
    bool hasActivated_ = false;
};

}  // namespace Ivra::Scenes::Battle
