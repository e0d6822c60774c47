#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "data/cards/AbilityData.h"
#include "data/cards/BadStatusData.h"
#include "data/cards/CardData.h"

namespace Ivra::Scenes::Battle {

// The one place that decides whom an ability's effect helps, and whether a deck fulfils what it asks. The battle's
// AbilityController derives from it, so that these are its operations.
//
// What an effect asks of a deck stands in its `attrs` and `races`, in one of two forms. Counted one by one, each entry
// is the least number of cards of that element or race. Summed up, entry 0 is the least total, and the marked elements
// or races are those that count for it.
class AbilityTargets {
public:
    static bool CheckAbilityTarget(const Common::AbilityAffect& affect, const Common::CharaData& chara,
                                   const Common::CharaDatas* deck, bool ignorePollution);
    // The deck's cards that the effect's own conditions accept.
    static int32_t CheckAbilityConditionNumInDeck(const Common::AbilityAffect& affect, const Common::CharaDatas& deck);
    // Whether a trigger effect lets the effects behind it work.
    static bool CheckConditionTrigger(const Common::AbilityAffect& affect, const Common::CharaDatas& deck);
    static bool SwitchAbilityConditionNumInDeck(const Common::AbilityAffect& affect, const Common::CharaDatas& deck);
    static bool SwitchAbilityConditionSumInDeck(const Common::AbilityAffect& affect, const Common::CharaDatas& deck);

    static std::array<int32_t, 8> DeckElemCount(const Common::CharaDatas& deck);
    static std::array<int32_t, 8> DeckRaceCount(const Common::CharaDatas& deck);
    static std::map<int32_t, int32_t> DeckGroupCount(const Common::CharaDatas& deck);  // by group id
};

// The abilities that a card gains during a battle.
class AdditionalAbility {
public:
    const Common::AbilityDatas& AbilityDataList() const { return abilityDatas; }
    bool HasAbility() const { return !abilityDatas.empty(); }
    void AddAbilityData(std::shared_ptr<Common::AbilityData> ability) {
        if (ability) abilityDatas.push_back(std::move(ability));
    }
    void ClearAbilityDatas() { abilityDatas.clear(); }

private:
    Common::AbilityDatas abilityDatas;
};

}  // namespace Ivra::Scenes::Battle
