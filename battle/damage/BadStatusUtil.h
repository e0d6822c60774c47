#pragma once

#include <cstdint>
#include <string>

#include "data/cards/BadStateType.h"
#include "data/cards/CharaData.h"

namespace Ivra::Scenes::Battle {

// The bad states of the active player's cards, taken together.
class BadStatusUtil {
public:
    // How many cards bear it, and what they cost the party together. Poison and debilitation count on the row, too.
    static int32_t GetBadStatusCount(BadStateType type, int64_t& sum);
    static Common::CharaDatas GetBadStatusCharaListInHand(BadStateType type);
    static Common::CharaDatas GetBadStatusCharaListInDisplayWords(BadStateType type);

    // Whether placing a card ends it, and whether it can be cured on the row.
    static bool CanRecoveryOnSetCards(BadStateType type) { return type == BadStateType::Burning; }
    static bool CanRecoveryDispWords(BadStateType type) {
        return type != BadStateType::Curse && type != BadStateType::Pollution && type != BadStateType::TuneUp;
    }

    // The effects of what they do to the party; empty when there is none.
    static std::string GetBadStatusDamageEffectPrefab(BadStateType type);
    static std::string GetBadStatusHealEffectPrefab(BadStateType type);
};

}  // namespace Ivra::Scenes::Battle
