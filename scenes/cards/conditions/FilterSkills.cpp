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

template <class Test>
bool HasAffect(const SkillData& skill, const Test& test) {
    return std::ranges::any_of(skill.skillAffect, test);
}
bool IsDamage(const SkillAffect& affect) { return SkillCategoryExtension::IsDamageCategory(affect.category); }
bool IsHeal(const SkillAffect& affect) { return SkillCategoryExtension::IsHealCategory(affect.category); }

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
bool StrikesOften(const SkillData& skill, AffectTarget target) {
    return GetHitCount(skill, target) > 1 && !skill.HasMainCategory(SkillCategory::MultiSkill) &&
           !skill.HasMainCategory(SkillCategory::MultiElementSkill);
}

bool IsAttack(const SkillData& skill, ATTACK kind) {
    switch (kind) {
        case ATTACK::SIMPLE:
            return GetHitCount(skill, AffectTarget::Enemy) == 1;
        case ATTACK::ALL:
            return GetHitCount(skill, AffectTarget::EnemyAll) == 1;
        case ATTACK::CONTINUE:
            return StrikesOften(skill, AffectTarget::Enemy);
        case ATTACK::ALL_CONTINUE:
            return StrikesOften(skill, AffectTarget::EnemyAll);
        default:
            return skill.HasType(SkillCategory::DamageConvergence);
    }
}

bool IsBuff(const SkillAffect& affect, BUFF kind) {
    const bool changesDefence = affect.category == SkillCategory::BuffDef;
    const bool isOnEnemies = affect.target == AffectTarget::Enemy || affect.target == AffectTarget::EnemyAll;
    switch (kind) {
        case BUFF::ATK_UP:
            return affect.category == SkillCategory::BuffAtk;
        case BUFF::DAMAGE_DOWN:
            return changesDefence && affect.buff_decre_damage_rate > 0;
        case BUFF::ADD_DAMAGE_UP:
            return changesDefence && isOnEnemies && affect.buff_decre_damage_rate < 0;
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

void FilterSkillAffect::InitializeFilterParam() {
    for (ButtonParam* param :
         {&attackTypeParam, &healTypeParam, &buffTypeParam, &barrierBadStatusParam, &combinationParam})
        param->InitializeFilterParam();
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
    const bool isAsked = attackTypeParam.IsAsked() || healTypeParam.IsAsked() || buffTypeParam.IsAsked() ||
                         barrierBadStatusParam.IsAsked() || combinationParam.IsAsked();
    if (!isAsked) return true;
    const Skills skills = GetSkillDataList(card);
    const auto some = [&skills](const auto& test) {
        return std::ranges::any_of(skills, [&test](const auto& skill) { return test(*skill); });
    };
    const auto hasAffect = [&some](const auto& test) {
        return some([&test](const SkillData& skill) { return HasAffect(skill, test); });
    };
    const auto attacks = [&](int32_t kind) {
        return some([kind](const SkillData& skill) { return IsAttack(skill, static_cast<ATTACK>(kind)); });
    };
    const auto heals = [&](int32_t kind) {
        const bool isWithAttack = static_cast<HEAL>(kind) == HEAL::ATK_HEAL;
        return some([isWithAttack](const SkillData& skill) {
            return HasAffect(skill, IsHeal) && HasAffect(skill, IsDamage) == isWithAttack;
        });
    };
    const auto strengthens = [&](int32_t kind) {
        return hasAffect([kind](const SkillAffect& affect) { return IsBuff(affect, static_cast<BUFF>(kind)); });
    };
    const auto protects = [&](int32_t place) {
        return hasAffect([state = static_cast<int32_t>(BadStateOf(place))](const SkillAffect& affect) {
            return affect.category == SkillCategory::BarrierAbnormal && affect.add_bad_stat_type == state;
        });
    };
    const auto combines = [](const SkillAffect& affect) { return affect.category == SkillCategory::CombinationAttack; };
    return attackTypeParam.Accepts(attacks) && healTypeParam.Accepts(heals) && buffTypeParam.Accepts(strengthens) &&
           barrierBadStatusParam.Accepts(protects) && (!combinationParam.IsAsked() || hasAffect(combines));
}

void FilterSkillCondition::InitializeFilterParam() {
    for (ButtonParam* param : {&wordNumParam, &initialWordIdParam, &endWordIdParam, &themeParam, &comboParam})
        param->InitializeFilterParam();
}

bool FilterSkillCondition::CheckFilter(const CardData& card) const {
    std::vector<std::shared_ptr<const SkillTriggerData>> triggers;
    const Http::Card::CardBase& row = *card.master();
    if (row.skill_id > 0) triggers.push_back(dataRepository.GetSkillTriggerData(row.skill_trigger_id));
    if (row.super_skill_id > 0) {
        for (const int32_t id : row.super_skill_trigger_ids) triggers.push_back(dataRepository.GetSkillTriggerData(id));
    }
    std::erase(triggers, nullptr);
    const auto some = [&triggers](const auto& test) {
        return std::ranges::any_of(triggers, [&test](const auto& trigger) { return test(*trigger); });
    };
    const auto hasLength = [&](int32_t length) {
        return some([length](const auto& trigger) {
            return IsLength(trigger.minWords, static_cast<WORD_NUM>(length));
        });
    };
    const auto begins = [&](int32_t id) { return some([id](const auto& t) { return HasLetter(t.startWord, id); }); };
    const auto ends = [&](int32_t id) { return some([id](const auto& t) { return HasLetter(t.endWord, id); }); };
    return wordNumParam.Accepts(hasLength) && initialWordIdParam.Accepts(begins) && endWordIdParam.Accepts(ends) &&
           (!themeParam.IsAsked() || some([](const auto& trigger) { return trigger.themeId > 0; })) &&
           (!comboParam.IsAsked() || some([](const auto& trigger) { return trigger.comboCount > 0; }));
}

}  // namespace Ivra::Scenes::Common::CardFilter
