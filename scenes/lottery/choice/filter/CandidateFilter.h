#pragma once

#include <cstdint>
#include <set>

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::GachaList::Choice {

// Which candidates the player sees: those of some elements, of some races, or only those whom he doesn't have. Of
// several elements or races, one has to fit.
struct CandidateFilter {
    std::set<int32_t> elements, races;
    bool isUnpossessOnly = false;

    bool IsOn() const { return isUnpossessOnly || !elements.empty() || !races.empty(); }
    bool Fits(const Common::CardData& card, bool isOwned) const;
};

}  // namespace Ivra::Scenes::GachaList::Choice
