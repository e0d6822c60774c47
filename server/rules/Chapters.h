#pragma once

#include <memory>
#include <string>
#include <vector>

#include "api/battle/BattleResult.h"
#include "api/storymap/StoryMap.h"
#include "server/Call.h"

// The story's chapters: small maps of their own, whose areas open one after the other. Which quests they hold stands in
// content/server/story_maps.json.
namespace Chapters {

using Ivra::Http::Quest::QuestBase;

std::vector<std::shared_ptr<Ivra::Http::StoryMap::MapDetail>> Maps(PlayerCall& call);
std::vector<std::shared_ptr<Ivra::Http::StoryMap::AreaDetail>> Areas(const World& world, const Player& player,
                                                                     int64_t mapId);
// The area's stages as far as the player has come. Refuses the call when the area isn't open.
std::vector<std::shared_ptr<Ivra::Http::StoryMap::StageDetail>> Stages(PlayerCall& call, int64_t areaId);
// The first stage that the player can reach and hasn't cleared, or else the first one whose story he hasn't read;
// nullptr when no chapter waits for him.
const QuestBase* Next(PlayerCall& call);
// Refuses the call when the quest belongs to a chapter and can't be reached yet.
void CheckEntry(const PlayerCall& call, const QuestBase& quest);
// Tells what the first victory in this quest has completed and opened.
void TellProgress(const PlayerCall& call, int32_t questId, Ivra::Http::Battle::BattleResultResponse& answer);

}  // namespace Chapters
