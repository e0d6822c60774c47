#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "api/master/Ability.h"
#include "api/master/Card.h"
#include "api/master/Item.h"

// Small records around cards, each over its master row.

namespace Ivra::Scenes::Common {

class SkillData;

// The levels of one limit bonus, an ability that a card can buy beyond its normal growth. The first row stands for the
// level at which nothing is bought yet, the last one for the highest.
class LimitBonusData {
public:
    using Row = std::shared_ptr<const Http::Battle::LimitBonusBase>;

    explicit LimitBonusData(std::vector<Row> rows) : Datas(std::move(rows)) {}

    const std::vector<Row> Datas;

    bool IsValidDatas() const { return !Datas.empty(); }
    // Some level needs an evolved card, which keeps the whole bonus from others.
    bool IsLocked() const;
    bool IsReleased(bool IsEvolved) const { return IsEvolved || !IsLocked(); }
};

// Worn by a card, which has its ability then.
struct AmuletData {
    explicit AmuletData(std::shared_ptr<const Http::Amulet::AmuletBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Amulet::AmuletBase> master;
};

// One step from a form of a card to the next.
struct EvolveData {
    explicit EvolveData(std::shared_ptr<const Http::Card::EvolveBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Card::EvolveBase> master;
};

// What a card needs to stand at a level.
struct CardLvExp {
    explicit CardLvExp(std::shared_ptr<const Http::Card::CardLvExpBase> lvUp) : master(std::move(lvUp)) {}

    const std::shared_ptr<const Http::Card::CardLvExpBase> master;
};

// What a battle character is while it is mutated: another figure with one borrowed skill and no super skill.
class MutationCardData {
public:
    static constexpr int32_t SkillTriggerId = 4;
    static constexpr bool IsUnlockSuperSkill = false;

    MutationCardData(std::shared_ptr<const SkillData> skillData, int32_t element)
        : Skill(std::move(skillData)), element_(element) {}

    std::shared_ptr<const SkillData> Skill;
    static std::shared_ptr<const SkillData> SuperSkill() { return nullptr; }
    // 0 for a card without an element: it keeps its own figure.
    int32_t ModelId() const;

private:
    int32_t element_;
};

}  // namespace Ivra::Scenes::Common
