#include "battle/hand/LiveSetData.h"

#include <algorithm>

#include "api/master/Card.h"
#include "battle/damage/Surroundings.h"
#include "battle/view/BattleStageView.h"
#include "battle/view/EffectManager.h"
#include "data/cards/CharaData.h"
#include "engine/base/Format.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle {

namespace {

constexpr int32_t kFirstElement = 1, kLastElement = 7;

Engine::Routine PlayEffect(std::string name) {
    const auto place = UiView().GetHitEffectPosition(BattleUIView::HitEffectPosition::CENTERUPPER);
    co_await Game().effectManager->PlayEffect(std::move(name), place, {});
}

Engine::Routine PlayAll(std::vector<UniqueSet> sets, LiveSetData::Action action) {
    for (const UniqueSet& set : sets) {
        co_await LiveSetData::PlayEffects(set);
        if (action) action();
    }
}

}  // namespace

std::vector<std::string> LiveSetData::UseAssetList() const {
    std::vector<std::string> files;
    const auto add = [&files](const std::string& file) {
        if (std::ranges::find(files, file) == files.end()) files.push_back(file);
    };
    const auto addSets = [&add](const auto& sets) {
        for (const UniqueSet& set : sets) add(set.effectAssetName + ".prefab");
    };
    if (!checkWordEffect.empty()) add(checkWordEffect + ".prefab");
    for (int32_t element = kFirstElement; !attackEffect.empty() && element <= kLastElement; ++element) {
        add(Engine::Format(attackEffect, {element}) + ".prefab");
    }
    if (!traileEffect.empty()) add(traileEffect + ".prefab");
    addSets(uniqueFireworks);
    addSets(uniqueComboSets);
    addSets(uniqueCharaSets);
    for (const std::string& effect : enemyUniqueEffects) add(effect + ".prefab");
    if (!cueName.empty()) add(cueName + ".acb");
    return files;
}

Engine::Routine LiveSetData::PlayEffects(UniqueSet set) {
    if (!set.stageKeyName.empty()) {
        BattleStageView::StartSkyAnimation(set.stageKeyName);
        co_await Engine::Seconds{0.1f};
    }
    if (!set.effectAssetName.empty()) co_await PlayEffect(set.effectAssetName);
}

Engine::Routine LiveSetData::ExecAttackEffect(Attackers attackers, Action action) const {
    std::vector<UniqueSet> sets;
    for (const auto& attacker : attackers) {
        if (attacker && attacker->type != AttackType::None) {
            sets.push_back({Engine::Format(attackEffect, {attacker->element}), ""});
        }
    }
    return PlayAll(std::move(sets), std::move(action));
}

Engine::Routine LiveSetData::ExecUniqueAttackEffect(Words words, Action action) const {
    std::vector<UniqueSet> sets;
    for (const UniqueFireworkSet& set : uniqueFireworks) {
        const auto fits = [&set](const auto& word) { return word->str().find(set.targetWord) != std::string::npos; };
        if (std::ranges::any_of(words, fits)) sets.push_back(set);
    }
    return PlayAll(std::move(sets), std::move(action));
}

Engine::Routine LiveSetData::ExecUniqueCharaSet(Attackers attackers, Action action) const {
    std::vector<UniqueSet> sets;
    for (const UniqueCharaSet& set : uniqueCharaSets) {
        const auto belongs = [&set](const auto& attacker) {
            return attacker && attacker->charaData &&
                   std::ranges::count(set.baseIds, attacker->charaData->param->master()->evolve_base_id) > 0;
        };
        if (std::ranges::count_if(attackers, belongs) >= set.charaCount) sets.push_back(set);
    }
    return PlayAll(std::move(sets), std::move(action));
}

Engine::Routine LiveSetData::ExecUniqueComboSet(int32_t comboCount) const {
    std::vector<UniqueSet> sets;
    std::ranges::copy_if(uniqueComboSets, std::back_inserter(sets),
                         [comboCount](const UniqueComboSet& set) { return set.comboCount <= comboCount; });
    return PlayAll(std::move(sets), {});
}

}  // namespace Ivra::Scenes::Battle
