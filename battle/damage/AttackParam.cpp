#include "battle/damage/AttackParam.h"

#include <algorithm>

#include "battle/damage/AttackerListCreater.h"
#include "data/cards/CharaData.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle {

namespace {

AttackParam::SkillPtr CopyOf(const std::shared_ptr<const Common::SkillData>& skill) {
    return skill ? std::make_shared<Common::SkillData>(*skill) : nullptr;
}

bool Includes(const std::vector<SkillTriggerWord>& words, const std::string& word, int32_t startIndex) {
    return std::any_of(words.begin(), words.end(),
                       [&](const auto& known) { return known.word == word && known.startIndex == startIndex; });
}

}  // namespace

void AttackParam::SetCharaData(std::shared_ptr<Common::CharaData> chara) {
    charaData = std::move(chara);
    skill = superSkill = nullptr;
    subSkill.clear();
    if (!charaData) return;
    skill = CopyOf(charaData->skill());
    superSkill = CopyOf(charaData->superSkill());
    if (!superSkill || !charaData->param) return;
    for (const auto& sub : charaData->param->SubSkillDatas()) subSkill.push_back(CopyOf(sub));
}

void AttackParam::UpdateSkill(const SkillPtr& newSkill, const SkillPtr& newSuperSkill,
                              const std::vector<SkillPtr>& newSubSkill) {
    skill = CopyOf(newSkill);
    superSkill = CopyOf(newSuperSkill);
    subSkill.clear();
    for (const SkillPtr& sub : newSubSkill) subSkill.push_back(CopyOf(sub));
}

void AttackParam::AddSkillTriggerWord(int32_t triggerId, std::string word, int32_t startIndex) {
    skillTriggerWords.push_back({triggerId, std::move(word), startIndex});
}

void AttackParam::AddSuperSkillTriggerWord(int32_t triggerId, std::string word, int32_t startIndex) {
    superSkillTriggerWords.push_back({triggerId, std::move(word), startIndex});
}

bool AttackParam::IncludeSkillWord(const std::string& word, int32_t startIndex) const {
    return Includes(skillTriggerWords, word, startIndex);
}

bool AttackParam::IncludeSuperSkillWord(const std::string& word, int32_t startIndex) const {
    return Includes(superSkillTriggerWords, word, startIndex);
}

bool AttackParam::IncludeSuperSkillWordByTriggerId(const std::string& word, int32_t triggerId,
                                                   int32_t startIndex) const {
    return std::any_of(superSkillTriggerWords.begin(), superSkillTriggerWords.end(), [&](const auto& known) {
        return known.skillTriggerId == triggerId && known.word == word && known.startIndex == startIndex;
    });
}

bool AttackParam::IsActivateTheme(int32_t themeNo) const {
    if (themeNo < 1) return false;
    return std::any_of(relatedWords.begin(), relatedWords.end(),
                       [themeNo](const auto& word) { return word->HasTheme(themeNo); });
}

bool AttackParam::IsSleeping() const {
    return charaData && charaData->BadStatus.IsAffectValidated(BadStateType::Sleep);
}

bool AttackParam::incapacity() const { return IsSleeping() || AttackerListCreater::IsFreezeWord(wordIndex); }

bool AttackParam::IsDefaultElement() const {
    return charaData && charaData->param && element == charaData->param->master()->element;
}

}  // namespace Ivra::Scenes::Battle
