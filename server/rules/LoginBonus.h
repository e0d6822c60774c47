#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "api/loginbonus/LoginBonus.h"
#include "server/Call.h"

// The calendars that reward a player's first visit of each day. A row of the table "login_bonuses" is one of them, as
// clients are told of it; whoever has come on all its days begins it anew, unless it comes only once.
namespace LoginBonus {

using Calendars = std::vector<std::shared_ptr<Ivra::Http::LoginBonus::LoginBonusInfo>>;

// Gives what today brings. Nothing on later visits of the day: the client shows whatever it is told.
std::optional<Calendars> Claim(PlayerCall& call);

}  // namespace LoginBonus
