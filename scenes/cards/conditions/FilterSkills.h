#pragma once

#include <memory>
#include <vector>

#include "scenes/cards/conditions/Filter.h"

namespace Ivra::Scenes::Common {
class SkillData;
}

// The groups of conditions that look at a card's skills.
namespace Ivra::Scenes::Common::CardFilter {

// What they do.
class FilterSkillAffect : public Filter {
public:
    using Filter::Filter;
    void InitializeFilterParam() override;
    bool CheckFilter(const CardData& card) const override;

private:
    using Skills = std::vector<std::shared_ptr<const SkillData>>;

    // With those of the card that it turns into.
    Skills GetSkillDataList(const CardData& card) const;

    ButtonParam attackTypeParam{FilterType::SKILL_ATTACK}, healTypeParam{FilterType::SKILL_HEAL},
        buffTypeParam{FilterType::SKILL_BUFF}, barrierBadStatusParam{FilterType::SKILL_ABNORMAL_BARRIER},
        combinationParam{FilterType::SKILL_COMBINATION};
};

// What a word must be to set them off.
class FilterSkillCondition : public Filter {
public:
    using Filter::Filter;
    void InitializeFilterParam() override;
    bool CheckFilter(const CardData& card) const override;

private:
    ButtonParam wordNumParam{FilterType::SKILL_CONDITION_WORD_NUM},
        initialWordIdParam{FilterType::SKILL_CONDITION_INITIAL}, endWordIdParam{FilterType::SKILL_CONDITION_END},
        themeParam{FilterType::SKILL_CONDITION_THEME}, comboParam{FilterType::SKILL_CONDITION_COMBO};
};

}  // namespace Ivra::Scenes::Common::CardFilter
