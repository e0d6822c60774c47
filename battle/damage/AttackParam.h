#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/cards/AttackerBase.h"
#include "data/cards/SkillData.h"
#include "engine/base/Decimal.h"

namespace Ivra::Scenes::Battle {

class WordCoreController;

// How a card acts in a turn; the order of the values is the order in which cards act.
enum class AttackType : int32_t { None, Field, Buff, Heal, DamageAll, Damage, Attack };

// A word that set off a skill.
struct SkillTriggerWord {
    int32_t skillTriggerId;
    std::string word;
    int32_t startIndex;  // the slot of its first letter
};

// One card that was placed in this turn: where it lies, which words it belongs to, and what it will do. There are four
// records a turn, bound to the cards in the order of their placement.
struct AttackParam : AttackerBase {
    using SkillPtr = std::shared_ptr<Common::SkillData>;

    AttackType type = AttackType::None;
    Engine::Decimal comboRatio = 1;  // what the turn's combo makes of the attack
    Engine::Decimal boostRate = 1;   // what abilities make of the base attack
    int32_t controllerIndex = -1;    // the place of the player who owns the card
    int32_t wordIndex = -1;          // the letter slot
    std::string skillWord;           // the word that set off the skill
    std::string superSkillWord;
    SkillPtr skill;  // the record's own copies: what a turn changes about them ends with it
    SkillPtr superSkill;
    std::vector<SkillPtr> subSkill;
    bool enableAbility = false;     // the card shows that its abilities help
    bool enableSuperSkill = false;  // the super skill was set off and is still in force
    bool hasUsedSkill = false;      // it is counted; the skill may run again when others call the card to join
    std::shared_ptr<WordCoreController> CoreController;
    int64_t Damaged = 0;
    std::vector<SkillTriggerWord> skillTriggerWords;
    std::vector<SkillTriggerWord> superSkillTriggerWords;

    void SetCharaData(std::shared_ptr<Common::CharaData> chara);
    void UpdateSkill(const SkillPtr& newSkill, const SkillPtr& newSuperSkill, const std::vector<SkillPtr>& newSubSkill);
    // A second record of the same card; skills are shared until one of them replaces its own.
    std::shared_ptr<AttackParam> Clone() const { return std::make_shared<AttackParam>(*this); }
    // The skill that runs in this turn.
    const SkillPtr& ActiveSkill() const { return enableSuperSkill ? superSkill : skill; }

    void AddSkillTriggerWord(int32_t triggerId, std::string word, int32_t startIndex);
    void AddSuperSkillTriggerWord(int32_t triggerId, std::string word, int32_t startIndex);
    bool IncludeSkillWord(const std::string& word, int32_t startIndex) const;
    bool IncludeSuperSkillWord(const std::string& word, int32_t startIndex) const;
    bool IncludeSuperSkillWordByTriggerId(const std::string& word, int32_t triggerId, int32_t startIndex) const;

    // Whether one of its words belongs to the theme.
    bool IsActivateTheme(int32_t themeNo) const;
    // The card sleeps, or its slot is frozen: it does not act.
    bool incapacity() const;
    bool IsSleeping() const;
    bool IsDefaultElement() const;
    static bool IsNotNullAttackChara(const std::shared_ptr<AttackParam>& attacker) {
        return attacker && attacker->charaData;
    }
    static bool IsNotNullCoreController(const std::shared_ptr<AttackParam>& attacker) {
        return attacker && attacker->CoreController;
    }
};

using AttackerPtr = std::shared_ptr<AttackParam>;
using Attackers = std::vector<AttackerPtr>;

}  // namespace Ivra::Scenes::Battle
