#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Scenes::Common {

enum class BuffCategory : int32_t {
    None = -1,
    Atk,
    Defense,
    Heal,
    BarrierBadStatus,
    Attract,
    Regeneration,
    SpecGimmick,
    ShieldBlock,
    HealBlock,
    CriticalRate,
    Field,
    CategoryNum,
};

enum class BuffType : int32_t { None, Buff, Debuff };

// One buff or debuff.
struct BuffStatus {
    BuffStatus() = default;
    BuffStatus(BuffCategory category, int32_t value, int32_t turn, int32_t range, int32_t count, int32_t subCategory)
        : category(category),
          subCategory(subCategory),
          type(value > 0   ? BuffType::Buff
               : value < 0 ? BuffType::Debuff
                           : BuffType::None),
          value(value),
          turn(turn),
          range(range),
          count(count) {}

    BuffCategory category{};
    int32_t subCategory{};  // of a barrier: the bad state that it blocks
    BuffType type{};
    int32_t value{};
    int32_t turn{};   // turns left, or INFINITY_COUNT
    int32_t range{};  // compared with the damage
    int32_t count{};  // the hits that a guard still takes; 0: any number
    RECORD(BuffStatus, category, subCategory, type, value, turn, range, count)
};

// The buffs of one character or enemy, and what they add up to.
class BuffList {
public:
    static constexpr int32_t INFINITY_COUNT = 999999;  // turns that never run out

    const std::vector<BuffStatus>& status() const { return status_; }  // the oldest first
    int32_t buffCount() const { return static_cast<int32_t>(status_.size()); }

    void AddBuff(BuffCategory category, int32_t value, int32_t turn, int32_t luckBoost = 0, int32_t range = 0,
                 int32_t count = 0, int32_t subCategory = 0);
    // Removes the newest buff of the kind, or all of them; false when there is none.
    bool RemoveBuff(BuffCategory category, BuffType type, bool isAllRemove);
    bool ClearBuff(BuffCategory category, BuffType type) { return RemoveBuff(category, type, true); }
    void ClearBuffAffect();

    // The end of a turn. Answers how many buffs ran out.
    int32_t PassingBuffAffect();
    // A hit was taken: the first guard that counts its hits has one less left.
    void DecrementDefenseBuffCount();

    const BuffStatus* GetBuffStatus(BuffCategory category) const;  // the oldest of the category, or nullptr
    // The sum of a category as a percentage, where 100 changes nothing. Regeneration is the plain sum.
    int32_t GetBuffAffect(BuffCategory category) const;
    // The sum as it is shown on icons: above 0 for buffs, below 0 for debuffs.
    int32_t GetBuffLevel(BuffCategory category) const;

private:
    void UpdateBuffAffect();
    static bool IsCounted(BuffCategory category) {
        return category > BuffCategory::None && category < BuffCategory::CategoryNum;
    }

    std::vector<BuffStatus> status_;
    std::array<int32_t, static_cast<size_t>(BuffCategory::CategoryNum)> affectValues{};
};

}  // namespace Ivra::Scenes::Common
