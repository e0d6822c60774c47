#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "words/facts/WordCheckResult.h"

namespace Ivra::Http::Battle {
struct SkillTriggerBase;
}

namespace Ivra::Scenes::Common {

// One condition that a word may have to meet.
class ISkillTriggerValidatable {
public:
    virtual ~ISkillTriggerValidatable() = default;
    virtual bool Validate(const WordCheckResult& word) const = 0;
};

// What a word must be so that a card's skill fires: any combination of a length, first letters, last letters, a theme,
// a combo count, or one exact word. Letters are compared as they are: a small or voiced letter is a letter of its own.
class SkillTriggerData {
public:
    explicit SkillTriggerData(const Http::Battle::SkillTriggerBase& row) { UpdateSkillTriggerData(row); }
    void UpdateSkillTriggerData(const Http::Battle::SkillTriggerBase& row);

    // What is 0, negative or empty is no condition.
    int32_t id = 0;
    int32_t minWords = 0;
    std::string startWord;
    std::string endWord;
    int32_t themeId = 0;
    std::string specificWord;
    int32_t comboCount = 0;

    // Whether the word meets every condition. The homonym that met the theme gets marked.
    bool CheckWord(const WordCheckResult& word) const;
    // The word's length when the trigger asks for one and the word is long enough.
    int32_t HitLetterNum(const WordCheckResult& word) const;
    bool IsThemeHit(const WordCheckResult& word) const;

    // A theme's name, or its number while the store doesn't know it.
    std::string GetThemeText(int32_t theme) const;
    // The conditions in one line. With a `size`, in letters of that size.
    std::string GetSkillTriggerText(int32_t size, std::string_view separator,
                                    const std::string& specificWordArgument) const;
    // A text for each condition, and the same in the short form that battle cards show.
    std::vector<std::string> GetSkillTriggerTextList() const;
    std::vector<std::string> GetSkillTriggerTextListTypeShrink() const;

private:
    std::vector<std::shared_ptr<const ISkillTriggerValidatable>> _validataors;
};

class SkillTriggerValidatorFactory {
public:
    // One validator for each condition that is set.
    static std::vector<std::shared_ptr<const ISkillTriggerValidatable>> CreateValidatorList(
        const SkillTriggerData& trigger);
};

}  // namespace Ivra::Scenes::Common
