#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/Routine.h"
#include "engine/reflect/Record.h"

namespace Ivra {
class WordCheckResult;
}

namespace Ivra::Scenes::Battle {

struct AttackParam;

// What to show at some moment of a live battle: an effect, an animation of the stage's sky, or both.
struct UniqueSet {
    std::string effectAssetName;
    std::string stageKeyName;
    RECORD(UniqueSet, effectAssetName, stageKeyName)
};
// ... when a word contains a text.
struct UniqueFireworkSet : UniqueSet {
    std::string targetWord;
    DERIVED_RECORD(UniqueFireworkSet, UniqueSet, targetWord)
};
// ... when the combo has grown so far.
struct UniqueComboSet : UniqueSet {
    int32_t comboCount = 0;
    DERIVED_RECORD(UniqueComboSet, UniqueSet, comboCount)
};
// ... when so many characters of these evolution families attack together.
struct UniqueCharaSet : UniqueSet {
    std::vector<int32_t> baseIds;
    int32_t charaCount = 0;
    DERIVED_RECORD(UniqueCharaSet, UniqueSet, baseIds, charaCount)
};

// The show that takes the place of blows in a live battle. The quest's background set names it; a missing one means a
// battle without a show.
class LiveSetData {
public:
    using Attackers = std::vector<std::shared_ptr<AttackParam>>;
    using Words = std::vector<std::shared_ptr<WordCheckResult>>;
    using Action = std::function<void()>;  // comes after each effect; may be none

    const std::string& CheckWordEffect() const { return checkWordEffect; }
    const std::string& AttackEffect() const { return attackEffect; }
    const std::string& TraileEffect() const { return traileEffect; }
    const std::vector<UniqueFireworkSet>& UniqueFireworks() const { return uniqueFireworks; }
    const std::vector<UniqueComboSet>& UniqueComboSets() const { return uniqueComboSets; }
    const std::vector<UniqueCharaSet>& UniqueCharaSets() const { return uniqueCharaSets; }
    const std::string& CueName() const { return cueName; }
    // All files that the show needs, each once.
    std::vector<std::string> UseAssetList() const;

    static Engine::Routine PlayEffects(UniqueSet set);
    Engine::Routine ExecAttackEffect(Attackers attackers, Action action) const;
    Engine::Routine ExecUniqueAttackEffect(Words words, Action action) const;
    Engine::Routine ExecUniqueCharaSet(Attackers attackers, Action action) const;
    Engine::Routine ExecUniqueComboSet(int32_t comboCount) const;

private:
    std::string checkWordEffect;
    std::string attackEffect;  // "{0}" stands for the attacker's element
    std::string traileEffect;
    std::vector<UniqueFireworkSet> uniqueFireworks;
    std::vector<UniqueComboSet> uniqueComboSets;
    std::vector<UniqueCharaSet> uniqueCharaSets;
    std::vector<std::string> enemyUniqueEffects;
    std::string cueName;

    RECORD(LiveSetData, checkWordEffect, attackEffect, traileEffect, uniqueFireworks, uniqueComboSets, uniqueCharaSets,
           enemyUniqueEffects, cueName)
};

}  // namespace Ivra::Scenes::Battle
