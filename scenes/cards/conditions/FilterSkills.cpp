#include "scenes/cards/conditions/FilterSkills.h"

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/SkillData.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Utf.h"
#include "words/facts/SkillTriggerData.h"
#include "words/kana/KanaConfig.h"

namespace Ivra::Scenes::Common::CardFilter {

using namespace SubWindow::ButtonType;

namespace {

template <class Records, class Test>
bool Some(const Records& records, const Test& test) {
    return std::ranges::any_of(records, [&test](const auto& record) { return test(*record); });
}
template <class Test>
bool HasAffect(const SkillData& skill, const Test& test) {
    return std::ranges::any_of(skill.skillAffect, test);
}
template <class Skills, class Test>
bool SomeAffect(const Skills& skills, const Test& test) {
    return Some(skills, [&test](const SkillData& skill) { return HasAffect(skill, test); });
}
bool IsDamage(const SkillAffect& affect) { return SkillCategoryExtension::IsDamageCategory(affect.category); }
bool IsHeal(const SkillAffect& affect) { return SkillCategoryExtension::IsHealCategory(affect.category); }
bool IsTargetEnemy(AffectTarget target) { return target == AffectTarget::Enemy || target == AffectTarget::EnemyAll; }

int32_t GetHitCount(const SkillData& skill, AffectTarget target) {
    constexpr int32_t kElements = 5;
    int32_t hits = 0;
    for (const SkillAffect& affect : skill.skillAffect) {
        if (!IsDamage(affect) || affect.target != target) continue;
        hits += affect.category == SkillCategory::DamageFiveElements ? kElements : affect.count;
    }
    return hits;
}

// A skill of several, of which only one is done, doesn't strike several times.
bool CheckAttackSkill(const SkillData& skill, AffectTarget target, bool isContinuous) {
    if (!isContinuous) return GetHitCount(skill, target) == 1;
    return GetHitCount(skill, target) > 1 && !skill.HasMainCategory(SkillCategory::MultiSkill) &&
           !skill.HasMainCategory(SkillCategory::MultiElementSkill);
}

bool IsAttack(const SkillData& skill, ATTACK kind) {
    switch (kind) {
        case ATTACK::SIMPLE:
            return CheckAttackSkill(skill, AffectTarget::Enemy, false);
        case ATTACK::ALL:
            return CheckAttackSkill(skill, AffectTarget::EnemyAll, false);
        case ATTACK::CONTINUE:
            return CheckAttackSkill(skill, AffectTarget::Enemy, true);
        case ATTACK::ALL_CONTINUE:
            return CheckAttackSkill(skill, AffectTarget::EnemyAll, true);
        default:
            return skill.HasType(SkillCategory::DamageConvergence);
    }
}

bool CheckHealSkill(const SkillData& skill, HEAL kind) {
    return HasAffect(skill, IsHeal) && HasAffect(skill, IsDamage) == (kind == HEAL::ATK_HEAL);
}

bool IsBuff(const SkillAffect& affect, BUFF kind) {
    const bool changesDefence = affect.category == SkillCategory::BuffDef;
    switch (kind) {
        case BUFF::ATK_UP:
            return affect.category == SkillCategory::BuffAtk && !IsTargetEnemy(affect.target);
        case BUFF::DAMAGE_DOWN:
            return changesDefence && affect.buff_decre_damage_rate > 0;
        case BUFF::ADD_DAMAGE_UP:
            return changesDefence && IsTargetEnemy(affect.target) && affect.buff_decre_damage_rate < 0;
        default:
            return affect.category == SkillCategory::BuffAttract;
    }
}

bool IsLength(int32_t letters, WORD_NUM length) {
    switch (length) {
        case WORD_NUM::LEESS_THREE:
            return letters < 4;
        case WORD_NUM::FOUR:
            return letters == 4;
        case WORD_NUM::FIVE:
            return letters == 5;
        default:
            return letters > 5;
    }
}

bool HasLetter(const std::string& letters, int32_t id) {
    return Engine::ToUtf16(letters).find(KanaConfig::ToChar(id, KanaConfig::Non)) != std::u16string::npos;
}

}  // namespace

FilterSkillAffect::FilterSkillAffect(Util::IDataRepository& dataRepository) : Filter(dataRepository) {
    params = {&attackTypeParam, &healTypeParam, &buffTypeParam, &barrierBadStatusParam, &combinationParam};
}

FilterSkillAffect::Skills FilterSkillAffect::GetSkillDataList(const CardData& card) const {
    Skills skills;
    const auto add = [&skills](const CardData& of) {
        skills.push_back(of.NormalSkillData());
        skills.push_back(of.SuperSkillData());
        for (auto& skill : of.SubSkillDatas()) skills.push_back(std::move(skill));
    };
    add(card);
    const AbilityAffects affects = GetAbilityAffects(card);
    const auto metamorphose = std::ranges::find(affects, AbilityType::Metamorphose, &AbilityAffect::type);
    const auto changed = metamorphose == affects.end() ? nullptr : GetMetamorphoseCardData(card, **metamorphose);
    if (changed) add(*changed);
    std::erase(skills, nullptr);
    return skills;
}

bool FilterSkillAffect::CheckFilter(const CardData& card) const {
    if (!IsValid()) return true;
    const Skills skills = GetSkillDataList(card);
    return IsSelectedAttack(skills) && IsSelectedHeal(skills) && IsSelectedBuff(skills) &&
           IsSelectedBadStatusBarrier(skills) && IsSelectedCombination(skills);
}

bool FilterSkillAffect::IsSelectedAttack(const Skills& skills) const {
    return attackTypeParam.Accepts([&skills](int32_t kind) {
        return Some(skills, [kind](const SkillData& skill) { return IsAttack(skill, static_cast<ATTACK>(kind)); });
    });
}

bool FilterSkillAffect::IsSelectedHeal(const Skills& skills) const {
    return healTypeParam.Accepts([&skills](int32_t kind) {
        return Some(skills, [kind](const SkillData& skill) { return CheckHealSkill(skill, static_cast<HEAL>(kind)); });
    });
}

bool FilterSkillAffect::IsSelectedBuff(const Skills& skills) const {
    return buffTypeParam.Accepts([&skills](int32_t kind) {
        return SomeAffect(skills,
                          [kind](const SkillAffect& affect) { return IsBuff(affect, static_cast<BUFF>(kind)); });
    });
}

bool FilterSkillAffect::IsSelectedBadStatusBarrier(const Skills& skills) const {
    return barrierBadStatusParam.Accepts([&skills](int32_t place) {
        return SomeAffect(skills, [state = static_cast<int32_t>(BadStateOf(place))](const SkillAffect& affect) {
            return affect.category == SkillCategory::BarrierAbnormal && affect.add_bad_stat_type == state;
        });
    });
}

bool FilterSkillAffect::IsSelectedCombination(const Skills& skills) const {
    return !combinationParam.Flag() || SomeAffect(skills, [](const SkillAffect& affect) {
        return affect.category == SkillCategory::CombinationAttack;
    });
}

FilterSkillCondition::FilterSkillCondition(Util::IDataRepository& dataRepository) : Filter(dataRepository) {
    params = {&wordNumParam, &initialWordIdParam, &endWordIdParam, &themeParam, &comboParam};
}

FilterSkillCondition::Triggers FilterSkillCondition::GetSkillTriggerDatas(const CardData& card) const {
    Triggers triggers;
    const Http::Card::CardBase& row = *card.master();
    if (row.skill_id > 0) triggers.push_back(dataRepository.GetSkillTriggerData(row.skill_trigger_id));
    if (row.super_skill_id > 0) {
        for (const int32_t id : row.super_skill_trigger_ids) triggers.push_back(dataRepository.GetSkillTriggerData(id));
    }
    std::erase(triggers, nullptr);
    return triggers;
}

bool FilterSkillCondition::CheckFilter(const CardData& card) const {
    if (!IsValid()) return true;
    const Triggers triggers = GetSkillTriggerDatas(card);
    return IsSelectedWordNum(triggers) && IsSelectedInitial(triggers) && IsSelectedEnd(triggers) &&
           IsSelectedTheme(triggers) && IsSelectedCombo(triggers);
}

bool FilterSkillCondition::IsSelectedWordNum(const Triggers& triggers) const {
    return wordNumParam.Accepts([&triggers](int32_t length) {
        return Some(triggers, [length](const SkillTriggerData& trigger) {
            return IsLength(trigger.minWords, static_cast<WORD_NUM>(length));
        });
    });
}

bool FilterSkillCondition::IsSelectedInitial(const Triggers& triggers) const {
    return initialWordIdParam.Accepts([&triggers](int32_t id) {
        return Some(triggers, [id](const SkillTriggerData& trigger) { return HasLetter(trigger.startWord, id); });
    });
}

bool FilterSkillCondition::IsSelectedEnd(const Triggers& triggers) const {
    return endWordIdParam.Accepts([&triggers](int32_t id) {
        return Some(triggers, [id](const SkillTriggerData& trigger) { return HasLetter(trigger.endWord, id); });
    });
}

bool FilterSkillCondition::IsSelectedTheme(const Triggers& triggers) const {
    return !themeParam.Flag() || Some(triggers, [](const SkillTriggerData& trigger) { return trigger.themeId > 0; });
}

bool FilterSkillCondition::IsSelectedCombo(const Triggers& triggers) const {
    return !comboParam.Flag() || Some(triggers, [](const SkillTriggerData& trigger) { return trigger.comboCount > 0; });
}

}  // namespace Ivra::Scenes::Common::CardFilter
