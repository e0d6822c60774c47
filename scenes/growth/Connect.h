#pragma once

#include <cstdint>
#include <functional>
#include <map>

#include "scenes/common/requests/Connect.h"

namespace Ivra::Http::Card {
struct EvolveCardResponse;
struct KoedamaUpCardResponse;
struct LvUpCardResponse;
struct ResetLimitBonusResponse;
struct ResetUnisonCardResponse;
struct UpdateLimitBonusResponse;
}  // namespace Ivra::Http::Card

namespace Ivra::Scenes::BringUp {

// The calls that make a card stronger. What an answer brings is in the data store when the callback comes; after a
// refusal it comes, too, without an answer. `cardId` names the player's card, `baseId` the card's own form.
class Connect : public Common::Connect {
public:
    // `itemNum` of an item go into as many levels as they are worth.
    static void RequestLvUpCard(int64_t cardId, int32_t itemId, int32_t itemNum,
                                Callback<Http::Card::LvUpCardResponse> callback);
    static void RequestEvolveCard(int64_t cardId, int32_t evolveId, bool isUseItem,
                                  Callback<Http::Card::EvolveCardResponse> callback);
    static void RequestKoedamaUpCard(int64_t cardId, int32_t hpNum, int32_t atkNum,
                                     Callback<Http::Card::KoedamaUpCardResponse> callback);
    // `item2num` has the items to spend beside the card's own points.
    static void RequestLimitBonusLvUp(int32_t baseId, int32_t lbId, int32_t nextLv,
                                      const std::map<int32_t, int32_t>& item2num,
                                      Callback<Http::Card::UpdateLimitBonusResponse> callback);
    static void RequestLimitBonusReset(int32_t baseId, Callback<Http::Card::ResetLimitBonusResponse> callback);
    static void RequestModeShiftReset(int64_t cardId, Callback<Http::Card::ResetUnisonCardResponse> callback);
};

}  // namespace Ivra::Scenes::BringUp
