#pragma once

#include <memory>
#include <vector>

#include "scenes/cards/conditions/Filter.h"

namespace Ivra::Scenes::Common {
class SkillData;
class SkillTriggerData;
}  // namespace Ivra::Scenes::Common

// The groups of conditions that look at a card's skills.
namespace Ivra::Scenes::Common::CardFilter {

using AttackTypeParam = ButtonParam<FilterType::SKILL_ATTACK>;
using HealTypeParam = ButtonParam<FilterType::SKILL_HEAL>;
using BuffTypeParam = ButtonParam<FilterType::SKILL_BUFF>;
using BarrierBadStatusParam = ButtonParam<FilterType::SKILL_ABNORMAL_BARRIER>;
using CombinationParam = ButtonParam<FilterType::SKILL_COMBINATION>;

// What they do.
class FilterSkillAffect : public Filter {
public:
    explicit FilterSkillAffect(Util::IDataRepository& dataRepository);
    bool CheckFilter(const CardData& card) const override;

private:
    using Skills = std::vector<std::shared_ptr<const SkillData>>;

    // With those of the card that it turns into.
    Skills GetSkillDataList(const CardData& card) const;

    bool IsSelectedAttack(const Skills& skills) const;
    bool IsSelectedHeal(const Skills& skills) const;
    bool IsSelectedBuff(const Skills& skills) const;
    bool IsSelectedBadStatusBarrier(const Skills& skills) const;
    bool IsSelectedCombination(const Skills& skills) const;

    AttackTypeParam attackTypeParam;
    HealTypeParam healTypeParam;
    BuffTypeParam buffTypeParam;
    BarrierBadStatusParam barrierBadStatusParam;
    CombinationParam combinationParam;
};

using WordNumParam = ButtonParam<FilterType::SKILL_CONDITION_WORD_NUM>;
using InitialWordIdParam = ButtonParam<FilterType::SKILL_CONDITION_INITIAL>;
using EndWordIdParam = ButtonParam<FilterType::SKILL_CONDITION_END>;
using ThemeParam = ButtonParam<FilterType::SKILL_CONDITION_THEME>;
using ComboParam = ButtonParam<FilterType::SKILL_CONDITION_COMBO>;

// What a word must be to set them off.
class FilterSkillCondition : public Filter {
public:
    explicit FilterSkillCondition(Util::IDataRepository& dataRepository);
    bool CheckFilter(const CardData& card) const override;

private:
    using Triggers = std::vector<std::shared_ptr<const SkillTriggerData>>;

    Triggers GetSkillTriggerDatas(const CardData& card) const;

    bool IsSelectedWordNum(const Triggers& triggers) const;
    bool IsSelectedInitial(const Triggers& triggers) const;
    bool IsSelectedEnd(const Triggers& triggers) const;
    bool IsSelectedTheme(const Triggers& triggers) const;
    bool IsSelectedCombo(const Triggers& triggers) const;

    WordNumParam wordNumParam;
    InitialWordIdParam initialWordIdParam;
    EndWordIdParam endWordIdParam;
    ThemeParam themeParam;
    ComboParam comboParam;
};

}  // namespace Ivra::Scenes::Common::CardFilter
