#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "api/master/Ability.h"
#include "api/master/Card.h"
#include "api/master/Enemy.h"
#include "api/master/EnemySkill.h"
#include "api/master/Item.h"
#include "api/master/Skill.h"
#include "api/master/Wave.h"
#include "data/store/IDataRepository.h"
#include "tools/effects/Arena.h"

namespace Ivra::Scenes::Battle {

// A table whose rows have effects, single ones of which can be missing in the store.
template <class Row, class Detail>
struct EffectTable {
    std::string key;
    std::vector<Detail> Row::*effects;
    int32_t (Util::IDataRepository::*load)(std::vector<Row>);
    std::vector<Row> rows = ReadTable<Row>(key);

    void LoadWithout(int32_t id, size_t effect) const;
    void LoadWhole() const;
};

// One effect of a row, and who fights so that it shows what it does.
struct Trial {
    std::string name;
    Company company;
    bool isHeal = false;
    std::function<void()> takeOut, putBack;
};

// All effects that can be seen in a battle.
class Trials {
public:
    Trials();
    Trials(const Trials&) = delete;
    Trials& operator=(const Trials&) = delete;

    std::vector<Trial> all;
    std::vector<std::string> unused;  // rows that nobody has

private:
    using CardBase = Http::Card::CardBase;

    template <class Row, class Detail>
    void Add(const EffectTable<Row, Detail>& table, const Row& row, const std::optional<Company>& holder);
    template <class Detail>
    int32_t EnemySkillFor(const Detail& effect) const;
    std::optional<Company> HolderOfSkill(int32_t id) const;
    std::optional<Company> HolderOfAbility(int32_t id) const;

    using Store = Util::IDataRepository;
    const EffectTable<Http::Battle::SkillBase, Http::Battle::SkillDetail> skills_{
        "skills", &Http::Battle::SkillBase::skill_detail, &Store::UpdateSkillBase};
    const EffectTable<Http::Battle::AbilityBase, Http::Battle::AbilityDetail> abilities_{
        "abilities", &Http::Battle::AbilityBase::ability_detail, &Store::UpdateAbilityBase};
    const EffectTable<Http::Battle::EnemySkillBase, Http::Battle::EnemySkillDetail> enemySkills_{
        "enemy_skills", &Http::Battle::EnemySkillBase::skill_detail, &Store::UpdateEnemySkillBase};
    const EffectTable<Http::Battle::EnemyAbilityBase, Http::Battle::EnemyAbilityDetail> enemyAbilities_{
        "enemy_abilities", &Http::Battle::EnemyAbilityBase::ability_detail, &Store::UpdateEnemyAbilityBase};
    const std::vector<CardBase> cards_ = ReadTable<CardBase>("cards");
    const std::vector<Http::EquipItem::EquipItemBase> equipment_ =
        ReadTable<Http::EquipItem::EquipItemBase>("equip_items");
    const std::vector<Http::Amulet::AmuletBase> amulets_ = ReadTable<Http::Amulet::AmuletBase>("amulets");
    const std::vector<Http::Battle::LimitBonusBase> limitBonuses_ =
        ReadTable<Http::Battle::LimitBonusBase>("LimitBonus");
    const std::vector<Http::Battle::QuestFieldBase> fields_ = ReadTable<Http::Battle::QuestFieldBase>("quest_field");
};

}  // namespace Ivra::Scenes::Battle
