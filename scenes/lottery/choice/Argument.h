#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Value.h"
#include "scenes/lottery/choice/GachaSelection.h"

namespace Ivra::Http::Gacha {
struct CandidateLineup;
struct GachaTop;
}  // namespace Ivra::Http::Gacha

// How the overlay "GachaList.Choice" is opened, where the player picks whom a lottery can bring, and draws.
namespace Ivra::Scenes::GachaList::Choice {

using LineupPtr = std::shared_ptr<Http::Gacha::CandidateLineup>;

struct Argument : Engine::Boxed {
    using GachaPtr = std::shared_ptr<Http::Gacha::GachaTop>;

    // A lottery with one group of candidates after the other.
    Argument(GachaPtr selectGacha, std::vector<LineupPtr> lineup, std::vector<int32_t> recommendList,
             std::function<void()> closedCallback)
        : selectGacha(std::move(selectGacha)),
          closedCallback(std::move(closedCallback)),
          lineup(std::move(lineup)),
          recommendList(std::move(recommendList)) {}
    // One for which everybody is picked: the rare ones, and the others.
    Argument(GachaPtr selectGacha, SelectionPtr rareSelection, SelectionPtr normalSelection,
             SelectionPtr restoreSelection, std::function<void()> closedCallback)
        : selectGacha(std::move(selectGacha)),
          closedCallback(std::move(closedCallback)),
          IsAllSelect(true),
          rareSelection(std::move(rareSelection)),
          normalSelection(std::move(normalSelection)),
          restoreSelection(std::move(restoreSelection)) {}

    GachaPtr selectGacha;
    std::function<void()> closedCallback;
    std::vector<LineupPtr> lineup;
    std::vector<int32_t> recommendList;
    bool IsAllSelect = false;
    SelectionPtr rareSelection, normalSelection;
    SelectionPtr restoreSelection;  // the others as the server proposes them
};

}  // namespace Ivra::Scenes::GachaList::Choice
