#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Decimal.h"

namespace Ivra {
class WordCheckResult;
}
namespace Ivra::Scenes::Common {
struct SkillAffect;
}

namespace Ivra::Scenes::Battle {

class Enemy;
class HitPoint;
struct AttackParam;
struct DamageParam;

// Tells a battle in words, for maintainers: who struck whom, with which word, and how the number came about. It is
// switched on with `./play --battle-log` and goes into the engine's log. Callers ask IsOn() first, so that a battle
// nobody listens to puts no texts together.
class BattleLog {
public:
    using Steps = std::initializer_list<std::pair<const char*, Engine::Decimal>>;

    static bool IsOn() { return isOn_; }
    static void SwitchOn(bool isOn) { isOn_ = isOn; }

    static void Turn();
    static void Words(const std::vector<std::shared_ptr<WordCheckResult>>& words, int32_t comboCount);
    // A card or an enemy begins to act; what it does follows.
    static void Acts(const AttackParam& attacker);
    static void Acts(const Enemy& enemy);

    // The steps to the number that is told next. Factors of 1 and sums of 0 are left out.
    static void Factors(Steps steps) { AddSteps(" x ", 1, steps); }
    static void Sums(Steps steps) { AddSteps(" + ", 0, steps); }
    static void Less(Steps steps) { AddSteps(" - ", 0, steps); }
    // What the steps lead to. Without an attacker something else than a card strikes.
    static void Blow(const AttackParam* attacker, const Enemy& target, const DamageParam& dp);
    static void Blow(const Enemy& attacker, const AttackParam* target, const DamageParam& dp);
    static void Heal(const AttackParam* healer, int64_t amount);

    static void HitPoints(const Enemy& enemy, int64_t before);
    static void PartyHitPoints(int64_t before);
    static void Falls(const Enemy& enemy);

private:
    static std::string TakeSteps();
    static void AddSteps(const char* sign, int32_t neutral, Steps steps);

    static inline bool isOn_ = false;
    static inline std::string steps_;
};

}  // namespace Ivra::Scenes::Battle
