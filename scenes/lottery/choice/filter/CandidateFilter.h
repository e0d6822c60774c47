#pragma once

#include <set>

#include "scenes/cards/FilterConditionTool.h"

namespace Ivra::Scenes::GachaList::Choice {

// Which candidates the player sees: some elements, some races, or only those whom he doesn't have.
struct CandidateFilter {
    using Type = Common::CardFilter::FilterType;

    std::set<Type> choices;

    bool IsOn() const { return !choices.empty(); }
    bool Fits(const Common::CardData& card, bool isOwned) const;
};

}  // namespace Ivra::Scenes::GachaList::Choice
