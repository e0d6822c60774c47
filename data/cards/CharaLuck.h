#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/cards/LuckBoostData.h"
#include "engine/base/Decimal.h"

namespace Ivra::Scenes::Common {

class AbilityData;
struct AbilityAffect;
class CardData;
class CharaData;

// What a card's luck is worth. Rates are whole hundredths, and products with them exact until they are rounded.
class CharaLuck {
public:
    // The highest luck that counts, by rarity.
    enum LimitLuckLv : int32_t { rare1 = 20, rare2 = 40, rare3 = 60, rare4 = 80, rare5 = 90, rare6 = 99 };

    static int32_t GetLuckLimitInLv(int32_t luck, int32_t rarity);
    // The table's percentage for a card of this luck and rarity. `isReference` looks the bare luck level up, without
    // the rarity's limit. 0 where the table has nothing for the card.
    static int32_t GetLuckBoostValue(const LuckBoostData* lbd, int32_t luck, int32_t rarity, bool isReference = false);
    // The same as a factor. Without a table it is 1.
    static Engine::Decimal GetLuckBoostRate(const LuckBoostData* lbd, int32_t luck, int32_t rarity,
                                            bool isReference = false);
    // The luck level at which the table first gives more than `value`, or 0.
    static int32_t GetLuckBoostNextLuckLv(const LuckBoostData* lbd, int32_t rarity, int32_t value);
    static Engine::Decimal GetLuckBoostLeaderRate(const LuckBoostData* lbd, const CharaData& leader,
                                                  bool isReference = false);

    // The numbers of an effect that grow with luck, in the order in which the ability's texts name them.
    static std::vector<int32_t> GrowingValues(const AbilityAffect& affect);

    // An ability's name or text as it is shown for a card: with the values that its luck gives, and the luck levels at
    // which they grow marked in red.
    static std::string ChangeLuckBoostText(const CardData* cardData, const AbilityData* ability, bool isName);
};

}  // namespace Ivra::Scenes::Common
