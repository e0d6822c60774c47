/*
 * Puts the events of a battle into lines of text and sends them to the engine's log. The steps of
 * a calculation are first gathered in one shared text, and the next blow or heal takes that text
 * and empties it. Steps must therefore be added just before the number they explain, or they turn
 * up behind another one.
 */
#include "battle/damage/BattleLog.h"

#include <algorithm>

#include "battle/damage/DamageParam.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "data/cards/CharaData.h"
#include "engine/base/Log.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle {

namespace {

void Tell(const std::string& line) { Engine::Log::Info(line); }

std::string Name(const AttackParam& attacker) { return attacker.charaData->param->master()->name; }

std::string Share(const HitPoint& hp) { return std::to_string(hp.Hp()) + "/" + std::to_string(hp.CurrentMaxHp()); }

// Without the zeros that quotients end in, and with no more places than a person reads.
std::string Readable(const Engine::Decimal& value) {
    // Rounding comes first, so 1.33333 reads 1.3333. A text without a point is returned as it is,
    // since stripping zeros would turn 100 into 1.
    std::string text = value.Round(4).ToString();
    if (text.find('.') == std::string::npos) return text;
    // 1.5000 becomes 1.5, while 2.0000 becomes "2." and loses its point in the next line.
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text;
}

std::string Marks(const DamageParam& dp) {
    std::string marks;
    // The first mark that is set opens the bracket and later ones follow a comma, as in "
    // (critical, weak point)". With none set the text stays empty and no bracket is closed.
    const std::pair<bool, const char*> all[] = {
        {dp.isCritical, "critical"},      {dp.isWeakHit, "weak point"},        {dp.isElemKiller, "element killer"},
        {dp.isRaceKiller, "race killer"}, {dp.isElemGuard, "guarded element"}, {dp.isRaceGuard, "guarded race"},
        {dp.isAvoid, "avoided"}};
    for (const auto& [isSet, name] : all) {
        if (isSet) marks += std::string(marks.empty() ? " (" : ", ") + name;
    }
    return marks.empty() ? marks : marks + ")";
}

}  // namespace

void BattleLog::AddSteps(const char* sign, int32_t neutral, Steps steps) {
    for (const auto& [name, value] : steps) {
        if (value == neutral) continue;
        // The sign stands before a step only if another came earlier, even from a different call.
        // Factors with 1.5 and then Sums with 20 give "1.5 ... + 20 ...".
        if (!steps_.empty()) steps_ += sign;
        steps_ += Readable(value) + " " + name;
    }
}

// Some numbers are as they are.
std::string BattleLog::TakeSteps() { return steps_.empty() ? "" : ": " + std::exchange(steps_, {}); }

void BattleLog::Turn() {
    std::string line = "Wave " + std::to_string(Game().CurrentWave) + ", turn " +
                       std::to_string(Game().TotalElapsedTurn) + ": party " + Share(Party().Hp());
    for (const Enemy* enemy : Enemies().AliveEnemies()) line += ", " + enemy->Name() + " " + Share(enemy->Hp());
    Tell(line);
}

void BattleLog::Words(const std::vector<std::shared_ptr<WordCheckResult>>& words, int32_t comboCount) {
    std::string line = "  Words:";
    for (const auto& word : words) line += " " + word->str();
    Tell(words.empty() ? "  No word" : line + ", combo " + std::to_string(comboCount));
}

void BattleLog::Acts(const AttackParam& attacker) {
    std::string word = attacker.enableSuperSkill ? attacker.superSkillWord : attacker.skillWord;
    // Without a skill word the longest related word is named, the first of them if several are
    // equally long. The list must not be empty when its maximum is taken.
    if (word.empty() && !attacker.relatedWords.empty()) {
        word = std::ranges::max(attacker.relatedWords, {}, &WordCheckResult::length)->str();
    }
    // A plain attack is told as a strike even if the card has an active skill.
    const auto skill = attacker.type == AttackType::Attack ? nullptr : attacker.ActiveSkill();
    Tell("  " + Name(attacker) + " in " + word + (skill ? " uses " + skill->name : " strikes"));
}

void BattleLog::Acts(const Enemy& enemy) {
    const auto& skill = enemy.SelectSkill();
    Tell("  " + enemy.Name() + (skill && skill->isSkill ? " uses " + skill->name : " strikes"));
}

void BattleLog::Blow(const AttackParam* attacker, const Enemy& target, const DamageParam& dp) {
    Tell("    " + std::to_string(dp.damage) + " on " + target.Name() + (attacker ? " by " + Name(*attacker) : "") +
         TakeSteps() + Marks(dp));
}

void BattleLog::Blow(const Enemy& attacker, const AttackParam* target, const DamageParam& dp) {
    Tell("    " + std::to_string(dp.damage) + (target ? " on " + Name(*target) : "") + " by " + attacker.Name() +
         TakeSteps() + Marks(dp));
}

void BattleLog::Heal(const AttackParam* healer, int64_t amount) {
    Tell("    " + std::to_string(amount) + " healed" + (healer ? " by " + Name(*healer) : "") + TakeSteps());
}

void BattleLog::HitPoints(const Enemy& enemy, int64_t before) {
    // The new value is read here, so the call belongs after the change, with the old value saved
    // beforehand.
    Tell("      " + enemy.Name() + " " + std::to_string(before) + " -> " + std::to_string(enemy.Hp().Hp()));
}

void BattleLog::PartyHitPoints(int64_t before) {
    Tell("      party " + std::to_string(before) + " -> " + std::to_string(Party().Hp().Hp()));
}

void BattleLog::Falls(const Enemy& enemy) { Tell("  " + enemy.Name() + " falls"); }

}  // namespace Ivra::Scenes::Battle
