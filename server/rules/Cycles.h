#pragma once

#include <memory>
#include <vector>

#include "api/event/EventCalls.h"
#include "server/Call.h"

// Courses of trials. Who has cleared all trials of one gets its reward, once.
namespace Cycles {

std::vector<int32_t> Ids(const World& world);
// With their trials as the player finds them now. Rewards that he has just earned go into his present box.
std::vector<std::shared_ptr<Ivra::Http::Event::TrialCycle>> Visit(PlayerCall& call);

}  // namespace Cycles
