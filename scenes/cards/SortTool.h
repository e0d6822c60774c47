#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/reflect/Enum.h"
#include "widgets/CharaParamPart.h"

namespace Ivra::Scenes::Common::CardSort {

// What cards are sorted by; stored by these numbers.
NAMED_ENUM(BUTTON_TYPE, LV, HP, ELEMENT, NEW, WORD, RARITY, ATK, SPECIES, LUK, NO, LB)

// Brings every list of the player's cards into the order that he chose last, and tells what the cards are to show then.
class SortTool {
public:
    using Cards = std::vector<std::shared_ptr<CardData>>;

    // The stored choice.
    static BUTTON_TYPE GetSortType();
    static bool IsAscending();
    static void Store(BUTTON_TYPE type, bool isAscending);
    static std::string GetSortTypeText();
    // The numbers below the icons.
    static CharaParamPart::ParamType GetParamType();

    static void Sort(Cards& cards, BUTTON_TYPE type, bool isAscending);
    static void Sort(Cards& cards) { Sort(cards, GetSortType(), IsAscending()); }
    // Those that have nothing to do with the choice and are shown in grey.
    static Cards GetMaskList(BUTTON_TYPE type, const Cards& cards);

    // Sorts the cards and shows them in the open list of icons, if there is one.
    static void CreateCharaIconList(Cards cards, const Cards& check_mark_card_list);
    // Moves the cards of these families to the end of the open list, in grey.
    static void SortUnavailableList(const std::vector<int32_t>& unAvailableCardIdList);
};

}  // namespace Ivra::Scenes::Common::CardSort
