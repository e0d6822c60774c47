#include "data/cards/AbilityTargets.h"

#include <algorithm>
#include <set>

#include "api/master/Card.h"
#include "data/cards/CharaData.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityAffect;
using Common::AbilityType;
using Common::CharaData;
using Common::CharaDatas;

namespace {

using Counts = std::array<int32_t, 8>;  // by element or race

int32_t At(const std::vector<int32_t>& list, size_t index) { return index < list.size() ? list[index] : 0; }

bool HasEach(const Counts& deck, const std::vector<int32_t>& least) {
    for (size_t i = 1; i < deck.size(); ++i) {
        if (deck[i] < At(least, i)) return false;
    }
    return true;
}

bool HasTotal(const Counts& deck, const std::vector<int32_t>& marked) {
    int32_t total = 0;
    for (size_t i = 1; i < deck.size(); ++i) {
        if (At(marked, i) > 0) total += deck[i];
    }
    return total >= At(marked, 0);
}

Counts CountBy(const CharaDatas& deck, int32_t Http::Card::CardBase::*kind) {
    Counts counts{};
    for (const auto& chara : deck) {
        if (!chara || !chara->param || !chara->param->master()) continue;
        const auto index = static_cast<size_t>((*chara->param->master()).*kind);
        if (index < counts.size()) ++counts[index];
    }
    return counts;
}

}  // namespace

bool AbilityTargets::CheckAbilityTarget(const AbilityAffect& affect, const CharaData& chara, const CharaDatas* deck,
                                        bool ignorePollution) {
    switch (affect.type) {
        case AbilityType::DeckAtkUp5:
        case AbilityType::DeckHpUp5:
        case AbilityType::DeckParamUp5:
        case AbilityType::DeckBadstatusRegistanceDeckChara2:
            return true;
        case AbilityType::DeckAtkUp6:
        case AbilityType::DeckHpUp6:
        case AbilityType::DeckParamUp6:
        case AbilityType::EquipConditionTrigger1:
            return deck && SwitchAbilityConditionNumInDeck(affect, *deck);
        case AbilityType::DeckParamUp7:
        case AbilityType::EquipConditionTrigger2:
            return deck && SwitchAbilityConditionSumInDeck(affect, *deck);
        default:
            return chara.CheckAbilityTarget(affect, false, ignorePollution);
    }
}

int32_t AbilityTargets::CheckAbilityConditionNumInDeck(const AbilityAffect& affect, const CharaDatas& deck) {
    return static_cast<int32_t>(std::ranges::count_if(
        deck, [&](const auto& chara) { return chara && chara->CheckAbilityTarget(affect, true, false); }));
}

bool AbilityTargets::CheckConditionTrigger(const AbilityAffect& affect, const CharaDatas& deck) {
    if (!SwitchAbilityConditionNumInDeck(affect, deck) || !SwitchAbilityConditionSumInDeck(affect, deck)) return false;
    if (affect.groups.empty()) return true;
    std::vector<int32_t> groups;
    for (const auto& group : affect.groups) groups.push_back(group.card_group_id);
    return std::ranges::any_of(deck, [&](const auto& chara) { return chara && chara->GroupCheck(groups); });
}

bool AbilityTargets::SwitchAbilityConditionNumInDeck(const AbilityAffect& affect, const CharaDatas& deck) {
    return HasEach(DeckElemCount(deck), affect.attrs) && HasEach(DeckRaceCount(deck), affect.races);
}

bool AbilityTargets::SwitchAbilityConditionSumInDeck(const AbilityAffect& affect, const CharaDatas& deck) {
    return HasTotal(DeckElemCount(deck), affect.attrs) && HasTotal(DeckRaceCount(deck), affect.races);
}

std::array<int32_t, 8> AbilityTargets::DeckElemCount(const CharaDatas& deck) {
    return CountBy(deck, &Http::Card::CardBase::element);
}

std::array<int32_t, 8> AbilityTargets::DeckRaceCount(const CharaDatas& deck) {
    return CountBy(deck, &Http::Card::CardBase::species);
}

std::map<int32_t, int32_t> AbilityTargets::DeckGroupCount(const CharaDatas& deck) {
    std::map<int32_t, int32_t> counts;
    for (const auto& chara : deck) {
        if (!chara || !chara->param || !chara->param->master()) continue;
        const auto& groups = chara->param->master()->card_groups;
        for (const int32_t group : std::set<int32_t>(groups.begin(), groups.end())) ++counts[group];
    }
    return counts;
}

}  // namespace Ivra::Scenes::Battle
