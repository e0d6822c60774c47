#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "data/cards/CardElement.h"

namespace Ivra::Http::Result {
struct RewardItem;
}

namespace Ivra::Scenes::Map::Exchange::Filter {

// Which offers of the exchange shop the player wants to see: those with a card of a chosen element and of a chosen
// people, or only those with things that are no cards.
class ExchangeFilterData {
public:
    bool IsNotHaveCard = false;  // only with a card that the player lacks
    bool IsItemOnly = false;

    void Reset() { *this = {}; }
    void SetElementStatus(CardElement element, bool status) { elements_[element] = status; }
    void SetCardRaceStatus(CardRace race, bool status) { races_[race] = status; }
    bool IsCardElement(CardElement element) const { return IsOn(elements_, element); }
    bool IsCardRace(CardRace race) const { return IsOn(races_, race); }
    bool IsCardElementFilter() const { return IsAnyOn(elements_); }
    bool IsCardRaceFilter() const { return IsAnyOn(races_); }
    bool IsFilter() const { return IsCardElementFilter() || IsCardRaceFilter() || IsNotHaveCard || IsItemOnly; }

    // Whether an offer with these rewards is shown. `userCardIds` are the families of the player's cards; of a card
    // that exists only evolved, its base id.
    bool IsFilterPass(const std::vector<std::shared_ptr<Http::Result::RewardItem>>& reward_items,
                      const std::vector<int32_t>& userCardIds) const;

private:
    template <class Key>
    static bool IsOn(const std::map<Key, bool>& filter, Key key) {
        const auto found = filter.find(key);
        return found != filter.end() && found->second;
    }
    template <class Key>
    static bool IsAnyOn(const std::map<Key, bool>& filter) {
        for (const auto& [key, isOn] : filter) {
            if (isOn) return true;
        }
        return false;
    }

    std::map<CardElement, bool> elements_;
    std::map<CardRace, bool> races_;
};

}  // namespace Ivra::Scenes::Map::Exchange::Filter
