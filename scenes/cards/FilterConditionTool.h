#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/reflect/Enum.h"

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::Common::CardFilter {

// What the lists of cards can be narrowed down to. A choice is stored under its name; the hundreds are its kind.
NAMED_ENUM(FilterType, FIRE = 100, WATER, WOOD, LIGHT, DARK, MEI, HEAVEN, N_HN = 200, R, SR, SSR, UR, GOD = 300, DEVIL,
           HERO, DRAGON, BEAST, ASTRAL, MATERIAL, OTHER_NOT_POSSESSION = 402, POISON = 1000, SLEEP, CURSE, CONFUSION,
           POLLUSION, BURNING, TUNEUP, DEBILITATION, MUTAION, OBLIVION, SHIELD = 2000, SPIKE, CHANGE, ATK_DOWN, WALL,
           ELECTRIC, HEAL, COPY, FREEZE, LANDMINE)

// Narrows the player's cards down to those that fit his choices. Of several choices of one kind, one has to fit.
class FilterConditionTool {
public:
    using Cards = std::vector<std::shared_ptr<CardData>>;

    static bool IsSelected(FilterType type);
    static void Select(FilterType type, bool isSelected);
    // The letters, one of which a card has to carry or to be able to carry.
    static std::vector<int32_t> GetWordIds();
    static void SelectWords(const std::vector<int32_t>& ids);
    static bool CheckIsAnySelected();
    // Some come into the game later than others.
    static bool IsKnown(FilterType type);

    // With the choice for it, also a sample of each card that the player doesn't have in any form.
    static Cards GetFilteredCardList();
    static Cards Filter(Cards cards);
    static bool Fits(const CardData& card, FilterType type);
    static bool IsWord(const CardData& card, int32_t wordId);
};

}  // namespace Ivra::Scenes::Common::CardFilter
