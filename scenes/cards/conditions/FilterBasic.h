#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "scenes/cards/conditions/Filter.h"

namespace Ivra::Scenes::Common::CardFilter {

class ElementParam : public RowParam {
public:
    ElementParam();
};

class RarityParam : public RowParam {
public:
    RarityParam();
};

class SpeciesParam : public RowParam {
public:
    SpeciesParam();
};

using WordParam = ButtonParam<FilterType::OTHER_WORD>;
using GroupParam = ButtonParam<FilterType::OTHER_GROUP>;

// By what a card is: its element, rarity and people, the letters that it can stand for, and its groups. Other screens
// make one with only those conditions that they offer.
class FilterBasic : public Filter {
public:
    using Param = std::shared_ptr<FilterParam>;  // nullptr: not asked for

    FilterBasic(Util::IDataRepository& dataRepository, Param element, Param rarity, Param species, Param word,
                Param group);

    bool CheckFilter(const CardData& card) const override;

private:
    bool IsSelectedElement(const CardData& card) const;
    bool IsSelectedRarity(const CardData& card) const;
    bool IsSelectedSpecies(const CardData& card) const;
    bool IsSelectedWord(const CardData& card) const;
    bool IsSelectedGroup(const CardData& card) const;
    // The elements of the letters that its abilities add.
    std::vector<int32_t> GetHasSubElements(const CardData& card) const;
    // How many of the letters that an effect adds the card has by now.
    size_t GetValidKanaCount(const AbilityAffect& affect, const CardData& card) const;

    const Param elementParam, rarityParam, speciesParam, wordParam, groupParam;
};

}  // namespace Ivra::Scenes::Common::CardFilter
