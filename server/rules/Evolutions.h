#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "api/card/EvolveNavi.h"
#include "api/user/User.h"
#include "server/Call.h"

// What cards can become, and what that asks of the player's other cards. Nothing is taken from these.
namespace Evolutions {

using Ivra::Http::Card::CardInfo;
using Ivra::Http::Card::EvolveBase;
using Ivra::Http::Card::EvolveNaviCard;

// The way on from a card's form; nullptr for its last one.
const EvolveBase* From(const World& world, int32_t baseId);
// A form that a card has evolved to.
bool IsEvolved(const World& world, int32_t baseId);
// What the card still lacks; nothing for one that doesn't evolve.
std::optional<EvolveNaviCard> Describe(const World& world, Player& player, const CardInfo& card);
bool IsPossible(const World& world, Player& player, const CardInfo& card);

// The badge on the guide's button: cards that have become able to evolve since the player last looked.
std::shared_ptr<Ivra::Http::User::NoticeDetail> Notice(PlayerCall& call);
void NoteSeen(PlayerCall& call, std::vector<int64_t> ready);

}  // namespace Evolutions
