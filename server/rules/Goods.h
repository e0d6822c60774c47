#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "api/master/ItemDef.h"
#include "api/result/Result.h"
#include "server/Call.h"

// What players pay and what they get: the one way for both. Nothing is stored before the call is over, so a price and
// what it buys change hands together.
namespace Goods {

constexpr int32_t kCurrency = Ivra::ItemDef::RAINBOW_IVRA;  // the item that can be bought for money, too

// Anything that can be given; `type` is a PRIZE_TYPE of api/base/Game.h.
struct Prize {
    int32_t type{};
    int32_t id{};
    int64_t num{};
};

// What he received, as answers tell it. Packs are told by what is in them.
struct Receipt {
    std::vector<std::shared_ptr<Ivra::Http::Result::RewardItem>> items;
    std::vector<std::shared_ptr<Ivra::Http::Card::CardInfo>> cards;  // new ones, and those that became luckier
};

int64_t CountOf(const Player& player, int32_t itemId);
// Takes so many of an item. Refuses the call when he has fewer. Answers what is left.
int32_t Pay(Player& player, int32_t itemId, int64_t num);

// How many more of it he can take; as many as you like of most things.
int64_t RoomFor(const World& world, const Player& player, const Prize& prize);
// What finds no room goes into the present box. `cause` is the receipt's `add_cause`.
void Give(Call& call, Player& player, const Prize& prize, Receipt& receipt, int32_t cause = 0);

// The paid currency that he has bought. Give credits what he was given.
void CreditPurchase(Player& player, int64_t num);

}  // namespace Goods
