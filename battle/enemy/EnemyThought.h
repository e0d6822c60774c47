#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "battle/damage/AttackParam.h"
#include "data/cards/AbilityType.h"
#include "data/cards/EnemyData.h"

namespace Ivra {
class WordCheckResult;
}
namespace Ivra::Util {
class IDataRepository;
struct EnemyResumeData;
}  // namespace Ivra::Util

namespace Ivra::Scenes::Battle {

class Enemy;

// In which phase an enemy uses its skill: after the party's attacks, before the party's input, or in both.
enum class EnemySkillActPattern : int32_t { Normal = -1, MultipleAction = 1, FirstAction = 2 };

// Decides what one enemy does. The enemy follows the first of its patterns whose condition holds; of the skills in that
// pattern it takes one by priority, then by weight, and leaves out those that still cool down or would be of no use.
// Conditions also give it abilities and weak points, and choose the music and the letters of the turn.
//
// It remembers what the party has done in this wave, since conditions count that. All chance is drawn from the battle's
// dice, so the members of a shared battle see the same decisions.
//
// EnemyConditions.cpp tests the conditions and keeps the counts; EnemyThoughtMoods.cpp has what follows from them
// beside the actions.
class EnemyThought {
public:
    template <class Key>
    using Counts = std::map<Key, int32_t>;

    // The skill's targets are numbers: a category, whether the test is turned round, and what is looked for.
    enum CategoryType : int32_t { Random, Element, Race, BadStatus, EnemyType };
    static constexpr int32_t CATEGORY_DIGIT = 1000;
    static constexpr int32_t IS_OTHER_DIGIT = 100;
    enum TargetType : int32_t {
        BadStatusOn = 3000,
        BadStatusOff = 3100,
        Boss = 4000,
        Wimp = 4001,
        EnemyTypeEnd = 5000
    };

    EnemyThought(int32_t index, std::shared_ptr<Common::EnemyData> data, Util::IDataRepository* repository);

    // The choice of actions.
    void ChangeActionPattern();
    std::shared_ptr<Common::EnemySkillData> DecideAction(bool enableGimmick);
    EnemySkillActPattern ActPattern() const { return actPattern; }
    std::string PatternChangeMsg;  // to be said once
    const std::vector<int32_t>& SelectedSkillMsgIndexes() const { return selectedSkillMsgIndexes; }

    // The skills of the pattern rest for some turns after their use.
    void InitCoolTime();
    void ElapsedCoolTime();
    void ResetCoolTime(int32_t skillId);
    const std::vector<int32_t>& SkillCoolTimeArray() const { return skillCoolTimeArray; }
    // Those of an interrupted battle. The pattern that is chosen next takes them over.
    void SetSkillCoolTimeArray(std::vector<int32_t> coolTimes);

    // What the enemy has in mind, for the snapshot of a battle and back.
    void DescribePlans(Util::EnemyResumeData& saved) const;
    void RestorePlans(const Util::EnemyResumeData& saved);

    // Whom the skill is for.
    int32_t SelectedTargetType() const { return selectedTargetType; }
    bool SelectedTargetTypeIsValid() const { return selectedTargetType > 0; }
    bool SelectedTargetTypeIsEnemy() const { return selectedTargetType >= Boss && selectedTargetType < EnemyTypeEnd; }
    bool IsTargetCondition(const Common::CharaData& card, int32_t element) const;
    // Places of the hand; those of cards that the skill prefers come first.
    std::vector<int32_t> GetTargetIndexes(int32_t count) const;

    // Abilities that the enemy has only while a condition holds. The second answers the weak point that has come.
    void ChangeAbilityPattern();
    Common::AbilityType ChangeWeakAbilityPattern();
    const Http::Battle::ConditionBgm* GetConditionBgm(const std::string& currentBgmName) const;
    // Gives the turn's letters to the battle; false when this enemy has none to give.
    bool GetDungeonWordText(const std::string& prevText, int32_t prevIndex);
    int32_t WordTurnCnt = 0;  // turns that the present group of letters has lasted

    // What the party has done in this wave.
    void SetWordResult(const std::vector<std::shared_ptr<WordCheckResult>>& results) { wordResultList = results; }
    void SetAttackerList(const Attackers& attackers) { actionCharaList = attackers; }
    void DamagedCountCheck();
    bool CheckConditions(const Http::Battle::EnemyActionPatternConditionBase& row) const;
    Counts<int32_t> wordLengthDic;
    Counts<std::string> wordInitialDic;
    Counts<int32_t> wordThemeDic;
    Counts<std::string> wordCertainDic;
    Counts<std::string> wordRowDic;
    Counts<int32_t> skillCountDic;
    Counts<int32_t> elementCountDic;

private:
    static constexpr int32_t ACTION_PATTERN_PRIORITY_MAX = 11;
    using Condition = std::shared_ptr<Common::EnemyActionPatternConditionData>;
    using Detail = Http::Battle::EnemyActionPatternDetail;

    Enemy* Me() const;
    bool Holds(const Condition& condition) const;

    const Detail* ChooseDetail(bool enableGimmick);
    const Detail* DrawDetail(int32_t priority) const;
    bool IsUseful(const Common::EnemySkillData& skill) const;
    std::shared_ptr<Common::EnemySkillData> PlainAttack();

    bool IsHpInRange(const Http::Battle::EnemyActionPatternConditionBase& row) const;
    bool HasGimmicks(const Http::Battle::EnemyActionPatternConditionBase& row) const;
    bool IsTurn(const Http::Battle::EnemyActionPatternConditionBase& row) const;
    bool HasFallen(const Http::Battle::EnemyActionPatternConditionBase& row) const;
    bool FacesCards(const Http::Battle::EnemyActionPatternConditionBase& row) const;
    bool HasSeenWords(const Http::Battle::EnemyActionPatternConditionBase& row) const;
    bool HasSeenAttacks(const Http::Battle::EnemyActionPatternConditionBase& row) const;

    const Common::DungeonWordsData* NextGroup(const std::vector<std::shared_ptr<Common::DungeonWordsData>>& rows,
                                              int32_t& position);
    void KeepOpenSlots(std::vector<std::string>& words) const;

    int32_t myIndex;
    std::shared_ptr<Common::EnemyData> myData;
    Util::IDataRepository* DataRepository;
    std::vector<std::shared_ptr<Common::EnemyActionPatternData>> actionPatternList;
    std::vector<Condition> actionConditionList;  // of each pattern, like the next
    std::vector<std::string> actionCondMsg;
    std::vector<Condition> abilityConditionList;
    std::shared_ptr<Common::EnemyActionPatternData> selectedPattern;  // nullptr until one is chosen
    std::vector<int32_t> skillCoolTimeArray;                          // of each skill in the pattern
    bool isCoolTimeRestored_ = false;
    int32_t selectedTargetType = 0;
    std::vector<int32_t> selectedSkillMsgIndexes;
    std::vector<std::shared_ptr<WordCheckResult>> wordResultList;
    Attackers actionCharaList;
    int32_t wordsGroupIndex = 0;
    EnemySkillActPattern actPattern = EnemySkillActPattern::Normal;
};

}  // namespace Ivra::Scenes::Battle
