#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "api/master/Event.h"
#include "api/quest/Quest.h"
#include "server/Call.h"

// Events with quests of their own: trials, growth, amulets. Some run for some hours of the day only, some may be entered
// so many times a day.
namespace Trials {

using Ivra::Http::Event::EventBase;
using Ivra::Http::Event::EventInfo;

// As the player finds it now, with its quests.
std::shared_ptr<EventInfo> Describe(PlayerCall& call, const EventBase& event);
// The events of a stage, in its order.
std::vector<std::shared_ptr<EventInfo>> OfStage(PlayerCall& call, const Ivra::Http::Quest::StageBase& stage);
// Refuses the call when the quest's event doesn't run now, or the player has used it up for today.
void CheckEntry(PlayerCall& call, const Ivra::Http::Quest::QuestBase& quest);
void NoteEntry(PlayerCall& call, const Ivra::Http::Quest::QuestBase& quest);

}  // namespace Trials
