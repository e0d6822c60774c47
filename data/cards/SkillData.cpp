/*
 * Turns master rows into skills, tests whether an effect's conditions hold and finds a skill's
 * icon. UpdateSkillData builds one SkillAffect per detail row, through a RowCopy that all effects
 * share. The IsActivate methods each test one condition alone, so the caller has to combine them;
 * a condition left at 0 or empty doesn't hold the effect back. IconName follows combinations
 * through the data store before it maps the main effect to a number.
 */
#include "data/cards/SkillData.h"

#include <algorithm>
#include <cstdio>
#include <set>

#include "data/cards/AttackerBase.h"
#include "data/cards/CharaData.h"
#include "data/cards/RowCopy.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Decimal.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Common {
namespace {

using Battle::AttackerBase;
using Battle::BadStateType;

// The category must be a buff: its distance from BuffCategory picks both the value and the icon.
// BuffDef gives 1, so buff_decre_damage_rate decides between 1031 and, below zero, 1041. A value
// of 0 still shows the buff.
SkillIcon BuffIcon(const SkillAffect& affect) {
    const int32_t values[] = {affect.buff_atk_add_rate,  affect.buff_decre_damage_rate,    affect.buff_hp_recovery_rate,
                              affect.buff_critical_rate, affect.buff_critical_damage_rate, affect.buff_attract_rate};
    const int32_t kind = static_cast<int32_t>(affect.category) - static_cast<int32_t>(SkillCategory::BuffCategory);
    const SkillIcon first = values[kind] < 0 ? SkillIcon::DEBUFF_ATK : SkillIcon::BUFF_ATK;
    return static_cast<SkillIcon>(static_cast<int32_t>(first) + kind);
}

SkillIcon IconOf(const SkillAffect& affect) {
    if (SkillCategoryExtension::IsDamageCategory(affect.category)) {
        const bool isMulti = affect.count >= 2;
        if (affect.target == AffectTarget::EnemyAll) return isMulti ? SkillIcon::ATK_MULTI_ALL : SkillIcon::ATK_ALL;
        return isMulti ? SkillIcon::ATK_MULTI : SkillIcon::ATK_NORMAL;
    }
    if (SkillCategoryExtension::IsHealCategory(affect.category)) return SkillIcon::HEAL;
    if (SkillCategoryExtension::IsBuffCategory(affect.category)) return BuffIcon(affect);
    switch (affect.category) {
        case SkillCategory::BarrierAbnormal:
            return SkillIcon::BARRIER;
        case SkillCategory::ExpandField:
            return SkillIcon::FIELD;
        case SkillCategory::Impersonation:
            return SkillIcon::IMPERSONATION;
        case SkillCategory::MultiSkill:
        case SkillCategory::MultiElementSkill:
        case SkillCategory::ShiftSkill:
        case SkillCategory::FuryBurst:
            return SkillIcon::MULTI_SKILL;
        case SkillCategory::RandomSkill:
            return SkillIcon::RANDOM_SKILL;
        case SkillCategory::CreateTokenSkill:
            return SkillIcon::CREATE_TOKEN;
        // CombinationAttack would end here, so IconName resolves it first.
        default:
            return SkillIcon::NONE;
    }
}

}  // namespace

SkillAffect::SkillAffect(const Http::Battle::SkillDetail& row) {
    // Built on the first call and kept, since the pairing by name is the same for each row. A
    // field whose type doesn't fit makes it throw here, at the first row.
    static const RowCopy copy(Http::Battle::SkillDetail::Fields(), Fields(),
                              {{"type", "category"},
                               {"targetAttrs", "target_element"},
                               {"targetRaces", "target_race"},
                               {"targetLine", "target_line"},
                               {"targetTxt", "target_text"},
                               {"targetCard", "target_card"},
                               {"targetRare", "target_rare"},
                               {"targetSkill", "target_skill"},
                               {"targetGroup", "target_group"},
                               {"is_erase", "is_erace_badstatus"},
                               {"boost_luck_rate", "boost_luck_id"}});
    copy(&row, this);
}

int32_t SkillAffect::WordRate(int32_t wordLength) const {
    switch (wordLength) {
        case 4:
            return word4_val;
        case 5:
            return word5_val;
        case 6:
            return word6_val;
        case 7:
            return word7_val;
        default:
            return word3_val;
    }
}

// A null attacker counts as a length of 0, which gives word3_val.
int32_t SkillAffect::WordRate(const AttackerBase* ap) const { return WordRate(ap ? ap->wordLength : 0); }

bool SkillAffect::HasEraceBadstatus(BadStateType state) const {
    const auto index = static_cast<size_t>(state);
    // A state beyond the list's end counts as not erased; a negative one turns into a huge index
    // and fails the same test.
    return index < is_erace_badstatus.size() && is_erace_badstatus[index] != 0;
}

bool SkillAffect::IsActivateWord(const AttackerBase& ap) const {
    return target_text.empty() || target_text.find(ap.charaData->Kana.String()) != std::string::npos;
}

bool SkillAffect::IsActivateHpRatio(int64_t hp, int64_t currentMaxHp) const {
    if (activate_hp_ratio == 0) return true;
    // Decimal keeps the fraction: 499 of 1000 is 49.9 and fails a bound of 50, while a bound of
    // -30 lets 300 of 1000 pass. A maximum of 0 counts as 0 percent instead of dividing by zero.
    const Engine::Decimal ratio = currentMaxHp > 0 ? Engine::Decimal(hp) / currentMaxHp * 100 : 0;
    return activate_hp_ratio > 0 ? ratio >= activate_hp_ratio : ratio <= -int64_t{activate_hp_ratio};
}

bool SkillAffect::IsActivateThemeNo(const AttackerBase& ap) const {
    // One related word with the theme is enough; without related words a set theme fails.
    return activate_theme_no < 1 ||
           std::ranges::any_of(ap.relatedWords, [&](const auto& word) { return word->HasTheme(activate_theme_no); });
}

bool SkillAffect::IsActivateComboCnt(int32_t comboCount) const { return comboCount >= activate_combo_cnt; }

bool SkillAffect::IsActivateWordCnt(const AttackerBase& ap) const {
    return activate_word_cnt < 1 ||
           std::ranges::any_of(ap.relatedWords, [&](const auto& word) { return word->length >= activate_word_cnt; });
}

bool SkillAffect::IsActivateEnableAbility(const AttackerBase& ap) const {
    if (activate_ability_id < 1) return true;
    const auto& flags = ap.charaData->enableAbilityFlagDictionary;
    const auto flag = flags.find(activate_ability_id);
    // An ability without an entry counts as off.
    return flag != flags.end() && flag->second;
}

bool SkillAffect::IsActivateUseCount(const AttackerBase& ap) const {
    if (count_max < 1) return true;
    const auto& counts = ap.charaData->useSkillCountDictionary;
    const auto used = counts.find(target_skill);
    // With a count_max of 2 the effect passes after no use and after one, and fails after two. No
    // entry means not used yet.
    return used == counts.end() || used->second < count_max;
}

void SkillData::UpdateSkillData(const Http::Battle::SkillBase& master) {
    id = master.uniq_id;
    name = master.name;
    nameEx = master.name_ex;
    text = master.text;
    // Cleared first, so that a second update replaces the effects instead of adding to them.
    // Pointers taken from GetAffect or mainAffect before are invalid afterwards.
    skillAffect.clear();
    for (const auto& row : master.skill_detail) skillAffect.emplace_back(row);
    // A default effect of category None stands in when there are no rows, so mainAffect has
    // something to point to.
    if (skillAffect.empty()) skillAffect.emplace_back();
}

void SkillData::AddSkillAffects(std::span<const SkillAffect> addAffects) {
    // The effects may be this skill's own.
    const std::vector<SkillAffect> added(addAffects.begin(), addAffects.end());
    skillAffect.insert(skillAffect.end(), added.begin(), added.end());
}

const SkillAffect* SkillData::GetAffect(SkillCategory category) const {
    const auto affect = std::ranges::find(skillAffect, category, &SkillAffect::category);
    return affect == skillAffect.end() ? nullptr : &*affect;
}

std::vector<const SkillAffect*> SkillData::GetAffects(SkillCategory category) const {
    std::vector<const SkillAffect*> affects;
    for (const SkillAffect& affect : skillAffect) {
        if (affect.category == category) affects.push_back(&affect);
    }
    return affects;
}

std::string SkillData::IconName() const {
    // A combination shows the skill that it sets off, which may be a combination, too.
    std::shared_ptr<const SkillData> partner;
    // Only borrowed: once the search has left the first skill, `partner` keeps alive what this
    // points to.
    const SkillData* shown = this;
    std::set<int32_t> seen;
    while (shown && shown->HasMainCategory(SkillCategory::CombinationAttack)) {
        // Stops at a skill already seen, as A to B to A would go on forever, and at one without a
        // second effect, which names the partner. Both end as NONE, "0000".
        if (!seen.insert(shown->id).second || shown->skillAffect.size() < 2) {
            shown = nullptr;
            break;
        }
        const int32_t partnerId = shown->skillAffect[1].target_skill;
        partner = Expect(StoreOr(nullptr).GetSkillData(partnerId), "skills", partnerId);
        shown = partner.get();
    }
    const SkillIcon icon = shown && shown->mainAffect() ? IconOf(*shown->mainAffect()) : SkillIcon::NONE;
    char number[16];
    std::snprintf(number, sizeof number, "%04d", static_cast<int32_t>(icon));
    return number;
}

std::array<int32_t, 5> SkillData::GetSkillFiveElementAttackOrder(int32_t skillElement) {
    std::array<int32_t, 5> order{};
    int32_t element = 1;
    // Counts up from 1 and steps over the skill's own element: 3 gives 1, 2, 4, 5 and then 3.
    for (size_t i = 0; i < 4; ++i, ++element) {
        if (element == skillElement) ++element;
        order[i] = element;
    }
    order[4] = skillElement;
    return order;
}

void SkillData::ChangeSkillElementBadStatus(SkillData* sd, const AttackerBase& ap) {
    if (!sd || !ap.charaData) return;
    const Battle::BadStatusData& states = ap.charaData->BadStatus;
    // One of the two states is enough. Then all effects take the element of `ap`, not just the
    // main one; otherwise `sd` stays as it is.
    if (!states.IsAffectValidated(BadStateType::Pollution) && !states.IsAffectValidated(BadStateType::Mutation)) return;
    for (SkillAffect& affect : sd->skillAffect) affect.element = ap.element;
}

}  // namespace Ivra::Scenes::Common
