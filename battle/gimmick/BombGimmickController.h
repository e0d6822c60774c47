#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/gimmick/GimmickCautionView.h"
#include "battle/gimmick/WordGimmickController.h"

namespace Ivra::Scenes::Common {
class SkillTriggerData;
}

namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick {

// A bomb over the whole letter row: the party has some turns to spell enough words of a kind. If it does, the bomb
// works for the party, or is at least gone; if the time runs out, it works for the enemies; if its owner falls, nothing
// happens. There is one bomb at a time.
//
// BombEffects.cpp has what comes of it.
class BombGimmickControllerBase : public WordGimmickController {
public:
    BombGimmickControllerBase();
    ~BombGimmickControllerBase() override;

    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::TimeBomb; }
    int32_t RemainMissionNum() const { return remainMissionNum; }

    Engine::Routine OnEnemyFirst() override;
    Engine::Routine OnBattleResume() override;
    Engine::Routine OnPlayerPreAttack() override;
    Engine::Routine OnGimmickInvoke(Attackers attackers) override;
    Engine::Routine OnEnemyKilled() override;
    void OnTurnEnd() override;
    void RemoveAllUnits() override;

protected:
    // A word that may count once it is shown.
    struct MatchWord {
        std::string word;
        bool enable = true;
        AttackerPtr attacker;  // whose skill it sets off, where that is asked for
    };

    virtual std::string GetConditionText(const Common::EnemySkillData& skill) const = 0;
    void CountDown();

    std::unique_ptr<Common::SkillTriggerData> wordConditions;
    int32_t remainMissionNum = 0;  // words that are still missing
    std::vector<MatchWord> matchWords;

private:
    void InitMissionParam();
    Engine::Routine DispBombTypeWindow();
    Engine::Routine InstantiateOrderGimmick();
    void OrderGimmickUpdate();

    Engine::Routine IgnitionMissionClear();
    Engine::Routine IgnitionMissionFailure(Attackers playerList);
    Engine::Routine PlayDamageToEnemy();
    Engine::Routine PlayRecoveryToPlayer();
    Engine::Routine PlayDamageToPlayer(Attackers playerList);
    Engine::Routine PlayBuffToPlayer();
    Engine::Routine PlayBuffToEnemy();

    Engine::Ref<GimmickCautionView> caution;
};

// Counts words that meet a condition.
class TimeBombGimmickController : public BombGimmickControllerBase {
public:
    void OnCheckWord(const WordResults& results) override;
    Engine::Routine OnShowComboOne(Result resultWord, Engine::Ref<Word> word) override;

protected:
    std::string GetConditionText(const Common::EnemySkillData& skill) const override;
};

// Counts words that set off the super skill of a card of the bomb's element.
class ElementBombGimmickController : public BombGimmickControllerBase {
public:
    void OnCheckWord(const WordResults& results) override;
    Engine::Routine OnShowComboOne(Result resultWord, Engine::Ref<Word> word) override;

protected:
    std::string GetConditionText(const Common::EnemySkillData& skill) const override;
    virtual bool CountsSkills() const { return false; }

private:
    bool IsHit(const MatchWord& match, const WordCheckResult& result) const;
};

// Counts those that set off any skill of such a card.
class ElementBombNormalSkillGimmickController : public ElementBombGimmickController {
protected:
    bool CountsSkills() const override { return true; }
};

}  // namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick
