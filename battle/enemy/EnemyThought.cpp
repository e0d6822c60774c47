/*
 * Picks what one enemy does on its turn and whom it aims at. ChangeActionPattern settles the
 * pattern first, because DecideAction falls back to a plain attack while none is selected.
 * DecideAction then draws one skill from that pattern, checks that it would achieve something, and
 * otherwise attacks plainly. Cool times are kept by position in the pattern's detail list, so the
 * array belongs to the selected pattern and loses its meaning when that changes. The target type
 * left by the draw later steers GetTargetIndexes.
 */
#include "battle/enemy/EnemyThought.h"

#include <algorithm>
#include <set>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/gimmick/WordGimmickController.h"
#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/hand/Word.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/CharaData.h"
#include "data/store/BattleResumeData.h"
#include "data/store/IDataRepository.h"
#include "data/util/Random.h"

namespace Ivra::Scenes::Battle {

using Common::SkillCategory;
using Dice = Util::Random;

namespace {

constexpr int32_t kPlainAttack = 9000010;  // the next ones are those of each element

// What an enemy lays on the slots, by the skill that does it.
const std::map<SkillCategory, GimmickType> kLaidGimmicks = {
    {SkillCategory::BlockSpike, GimmickType::BlockSpike},
    {SkillCategory::BlockWall, GimmickType::BlockWall},
    {SkillCategory::BlockElectric, GimmickType::BlockElectric},
    {SkillCategory::BlockShield, GimmickType::BlockShield},
    {SkillCategory::BlockHeal, GimmickType::BlockHeal},
    {SkillCategory::BlockFreeze, GimmickType::BlockFreeze},
    {SkillCategory::BlockMosaic, GimmickType::BlockMosaic},
    {SkillCategory::CellAtkDown, GimmickType::CellDownAtk},
    {SkillCategory::CellChange, GimmickType::CellChenge},
    {SkillCategory::CellCopy, GimmickType::CellCopy},
    {SkillCategory::CellLandmine, GimmickType::CellLandmine},
    {SkillCategory::TimeBomb, GimmickType::TimeBomb},
    {SkillCategory::ElementBomb, GimmickType::TimeBomb},
    {SkillCategory::ElementBombNormalSkill, GimmickType::TimeBomb},
};

int32_t CountLaid(GimmickType type) {
    const auto words = Game().Words();
    return static_cast<int32_t>(std::count_if(words.begin(), words.end(), [&](const Word* word) {
        return word && word->IsGimmick() && word->gimmickUnit && word->gimmickUnit->Controller()->GimmickType() == type;
    }));
}

}  // namespace

EnemyThought::EnemyThought(int32_t index, std::shared_ptr<Common::EnemyData> data, Util::IDataRepository* repository)
    : myIndex(index), myData(std::move(data)), DataRepository(repository) {
    // A pattern that the repository does not find is skipped together with its condition and
    // message, so that one index fits all three lists.
    for (const auto& entry : myData->master->action_condition) {
        auto pattern = DataRepository->GetEnemyActionPattern(entry.pattern_id);
        if (!pattern) continue;
        actionPatternList.push_back(std::move(pattern));
        actionConditionList.push_back(DataRepository->GetEnemyActionPatternCondition(entry.condition_id));
        actionCondMsg.push_back(entry.cond_message);
    }
    // Nothing is skipped here, even a condition that comes back null, because the ability methods
    // use the index of ability_condition for this list too.
    for (const auto& entry : myData->master->ability_condition) {
        abilityConditionList.push_back(DataRepository->GetEnemyActionPatternCondition(entry.condition_id));
    }
}

Enemy* EnemyThought::Me() const { return Enemies().GetEnemyByIndex(myIndex); }
bool EnemyThought::Holds(const Condition& condition) const { return condition && CheckConditions(*condition->master); }

void EnemyThought::ChangeActionPattern() {
    size_t chosen = 0;
    // A sole pattern is taken without testing its condition. With several, or with none at all,
    // finding no match leaves the former pattern in force.
    if (actionPatternList.size() != 1) {
        while (chosen < actionPatternList.size() && !Holds(actionConditionList[chosen])) ++chosen;
        if (chosen == actionPatternList.size()) return;
    }
    // Staying with the same pattern must not go further, or its cool times would be cleared and
    // its message set again.
    if (selectedPattern == actionPatternList[chosen]) return;
    selectedPattern = actionPatternList[chosen];
    PatternChangeMsg = actionCondMsg[chosen];
    const size_t skills = selectedPattern->master->pattern_detail.size();
    // The exchange comes first so that the flag is used up by this change whatever the sizes are.
    // Restored times {2, 0, 1} survive if the pattern has three details; with four details they
    // become four zeros.
    if (!std::exchange(isCoolTimeRestored_, false) || skillCoolTimeArray.size() != skills)
        skillCoolTimeArray.assign(skills, 0);
}

std::shared_ptr<Common::EnemySkillData> EnemyThought::DecideAction(bool enableGimmick) {
    const Detail* detail = ChooseDetail(enableGimmick);
    const auto skill = detail ? DataRepository->GetEnemySkillData(detail->skill_id) : nullptr;
    // A useless skill is not drawn again; the turn goes to the plain attack.
    return skill && IsUseful(*skill) ? skill : PlainAttack();
}

const EnemyThought::Detail* EnemyThought::ChooseDetail(bool enableGimmick) {
    if (!selectedPattern) return nullptr;
    for (int32_t priority = 1; priority <= ACTION_PATTERN_PRIORITY_MAX; ++priority) {
        const Detail* detail = DrawDetail(priority);
        if (!detail) continue;
        // Skill 0 is a blank in the draw that passes the turn on to the next priority. With
        // weights 30 for a skill and 70 for the blank, the skill comes in 30 of 100 draws.
        if (detail->skill_id == 0) {
            selectedSkillMsgIndexes.clear();
            continue;
        }
        const auto skill = DataRepository->GetEnemySkillData(detail->skill_id);
        const bool laysGimmick =
            skill && std::any_of(skill->skillAffect.begin(), skill->skillAffect.end(),
                                 [](const auto& affect) { return kLaidGimmicks.contains(affect.category); });
        // The whole priority is given up here, even if it has other details that lay nothing.
        if (laysGimmick && !enableGimmick) continue;
        // These are set only for the detail that is returned, so target, speech and phase belong
        // together.
        selectedTargetType = detail->target_type;
        selectedSkillMsgIndexes = detail->skill_speak;
        actPattern = static_cast<EnemySkillActPattern>(detail->first_action_type);
        return detail;
    }
    return nullptr;
}

// One draw, unless there is nobody to choose from.
const EnemyThought::Detail* EnemyThought::DrawDetail(int32_t priority) const {
    const auto& details = selectedPattern->master->pattern_detail;
    std::vector<std::pair<int32_t, const Detail*>> candidates;  // with the weight up to each
    int32_t total = 0;
    for (size_t i = 0; i < details.size(); ++i) {
        // A detail beyond the end of the array counts as rested.
        const bool isResting = i < skillCoolTimeArray.size() && skillCoolTimeArray[i] > 0;
        if (details[i].use_priority != priority || isResting) continue;
        // Running totals turn weights into ranges: 20, 30 and 50 become 20, 50 and 100, and a draw
        // of 35 takes the second, the first total that reaches it. Resting details add nothing, so
        // the others share their part.
        total += details[i].weight;
        candidates.emplace_back(total, &details[i]);
    }
    if (candidates.empty()) return nullptr;
    const int32_t drawn = Dice::RangeInclusive(1, total);
    const auto taken =
        std::find_if(candidates.begin(), candidates.end(), [&](const auto& c) { return c.first >= drawn; });
    return taken == candidates.end() || total <= 0 ? nullptr : taken->second;
}

bool EnemyThought::IsUseful(const Common::EnemySkillData& skill) const {
    const SkillCategory main = skill.mainAffect().category;
    if (main == SkillCategory::Heal || main == SkillCategory::HealFix || main == SkillCategory::HealRatioHp) {
        const auto alive = Enemies().AliveEnemies();
        // Also true when nobody is alive, so healing is then refused as well.
        if (std::all_of(alive.begin(), alive.end(), [](const Enemy* e) { return e->Hp().Hp() >= e->Hp().MaxHp(); }))
            return false;
    }
    if (main == SkillCategory::Resurrection && Enemies().AliveEnemyNum() == Enemies().EnemyNum()) return false;
    return std::all_of(skill.skillAffect.begin(), skill.skillAffect.end(), [&](const auto& affect) {
        const auto laid = kLaidGimmicks.find(affect.category);
        // Affects that lay nothing never stand in the way, and neither do bombs, however many
        // already lie there.
        if (laid == kLaidGimmicks.end() || laid->second == GimmickType::TimeBomb) return true;
        // The limit is the count of the main affect, even when another affect lays the gimmick.
        // With a count of 3, two on the slots still allow the skill and three do not; a single
        // electric one is enough to refuse it.
        const int32_t enough = laid->second == GimmickType::BlockElectric ? 1 : skill.mainAffect().count;
        return CountLaid(laid->second) < enough;
    });
}

std::shared_ptr<Common::EnemySkillData> EnemyThought::PlainAttack() {
    // ChooseDetail may have set another phase for the skill that was turned down.
    actPattern = EnemySkillActPattern::Normal;
    const Enemy* me = Me();
    // Element 3 asks for 9000013; if there is no such skill, 9000010 serves.
    auto attack = DataRepository->GetEnemySkillData(kPlainAttack + (me ? me->Element().Value() : 0));
    if (!attack) attack = DataRepository->GetEnemySkillData(kPlainAttack);
    if (attack) attack->isSkill = false;
    return attack;
}

void EnemyThought::InitCoolTime() {
    if (selectedPattern) skillCoolTimeArray.assign(selectedPattern->master->pattern_detail.size(), 0);
}

void EnemyThought::ElapsedCoolTime() {
    // The comparison yields 1 or 0, so 2 becomes 1 and 0 stays 0.
    for (int32_t& turns : skillCoolTimeArray) turns -= turns > 0;
}

// A skill that the pattern has twice may be used twice.
void EnemyThought::ResetCoolTime(int32_t skillId) {
    if (!selectedPattern) return;
    const auto& details = selectedPattern->master->pattern_detail;
    for (size_t i = 0; i < details.size() && i < skillCoolTimeArray.size(); ++i) {
        // Only the first rested entry starts its cool time. With a skill at places 0 and 2 and a
        // cool count of 3, the first use gives {3, 0, 0} and the second {3, 0, 3}.
        if (details[i].skill_id != skillId || skillCoolTimeArray[i] > 0) continue;
        skillCoolTimeArray[i] = details[i].cool_count;
        return;
    }
}

void EnemyThought::SetSkillCoolTimeArray(std::vector<int32_t> coolTimes) {
    skillCoolTimeArray = std::move(coolTimes);
    // Only times set before a pattern is selected need protection from the clearing in
    // ChangeActionPattern.
    isCoolTimeRestored_ = !selectedPattern;
}

void EnemyThought::DescribePlans(Util::EnemyResumeData& saved) const {
    saved.patternId = selectedPattern ? selectedPattern->master->pattern_id : 0;
    saved.targetType = selectedTargetType;
    saved.wordsGroupIndex = wordsGroupIndex;
}

void EnemyThought::RestorePlans(const Util::EnemyResumeData& saved) {
    const auto pattern =
        std::ranges::find(actionPatternList, saved.patternId, [](const auto& own) { return own->master->pattern_id; });
    // Assigned directly, so no change message is set and the cool times stay untouched. An id that
    // no pattern has leaves the selection as it is.
    if (pattern != actionPatternList.end()) selectedPattern = *pattern;
    selectedTargetType = saved.targetType;
    wordsGroupIndex = saved.wordsGroupIndex;
}

bool EnemyThought::IsTargetCondition(const Common::CharaData& card, int32_t element) const {
    // For 2103 the category is 2, the turned digit is 1 and the type is 3: cards whose species is
    // not 3.
    const int32_t type = selectedTargetType % IS_OTHER_DIGIT;
    const bool isOther = selectedTargetType % CATEGORY_DIGIT / IS_OTHER_DIGIT == 1;
    switch (selectedTargetType / CATEGORY_DIGIT) {
        case Element:
            // A nonzero element replaces the card's own. Comparing with isOther flips the result
            // when the test is turned round.
            return ((element ? element : card.param->master()->element) == type) != isOther;
        case Race:
            return (card.param->master()->species == type) != isOther;
        case BadStatus:
            // 3000 and 3100 ask for any bad status or none, while 3105 asks for cards without
            // status 5.
            if (selectedTargetType == BadStatusOn || selectedTargetType == BadStatusOff)
                return card.BadStatus.IsBadStatus() != isOther;
            return card.BadStatus.IsAffectValidated(static_cast<BadStateType>(type)) != isOther;
        default:
            return false;
    }
}

std::vector<int32_t> EnemyThought::GetTargetIndexes(int32_t count) const {
    std::vector<int32_t> preferred, others, targets;
    for (int32_t place = 0; place < CardManager::SingleHands; ++place) {
        const auto card = Party().ActivePlayer()->Deck().GetHandCards(place);
        (card && IsTargetCondition(*card, 0) ? preferred : others).push_back(place);
    }
    const auto draw = [&](std::vector<int32_t>& candidates) {
        // Taken places are erased, so none comes twice, and a count above the hand size simply
        // yields every place. Empty places are among the others and can be drawn too.
        while (!candidates.empty() && std::ssize(targets) < count) {
            const auto taken = candidates.begin() + Dice::Range(0, static_cast<int32_t>(candidates.size()));
            targets.push_back(*taken);
            candidates.erase(taken);
        }
    };
    draw(preferred);
    // What was preferred and not taken can only be left when the count is reached.
    draw(others);
    return targets;
}

}  // namespace Ivra::Scenes::Battle
