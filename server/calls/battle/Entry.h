#pragma once

#include "api/master/Quest.h"
#include "server/Call.h"

// Refuses the call unless the quest lies open to the player now.
void CheckIsOpen(PlayerCall& call, const Ivra::Http::Quest::QuestBase& quest);
