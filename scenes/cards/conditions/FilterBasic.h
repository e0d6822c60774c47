#pragma once

#include <memory>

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

// By what a card is: its element, rarity and people, the letters that it can stand for, and its groups. Other screens
// make one with only those conditions that they offer.
class FilterBasic : public Filter {
public:
    using Param = std::shared_ptr<FilterParam>;  // nullptr: not asked for

    FilterBasic(Util::IDataRepository& dataRepository, Param element, Param rarity, Param species, Param word,
                Param group);

    void InitializeFilterParam() override;
    bool CheckFilter(const CardData& card) const override;
    // Something is chosen at all.
    bool IsValid() const;

private:
    bool IsSelectedElement(const CardData& card) const;
    bool IsSelectedWord(const CardData& card) const;
    bool IsSelectedGroup(const CardData& card) const;
    // How many of the letters that an effect adds the card has by now.
    size_t GetValidKanaCount(const AbilityAffect& affect, const CardData& card) const;

    const Param elementParam, rarityParam, speciesParam, wordParam, groupParam;
};

}  // namespace Ivra::Scenes::Common::CardFilter
