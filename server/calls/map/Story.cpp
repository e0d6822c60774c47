#include "api/storymap/StoryMap.h"
#include "server/rules/Chapters.h"

// The maps of the story's chapters.

using namespace Ivra;

namespace {

Json GetStoryAreaList(PlayerCall& call) {
    Http::StoryMap::GetStoryAreaListResponse answer;
    answer.story_area_list = Chapters::Areas(call.world, call.player, call.form.Number("story_map_id"));
    return ToAnswer(answer);
}
ANSWER("GetStoryAreaList.do", GetStoryAreaList)

Json GetStoryStageList(PlayerCall& call) {
    Http::StoryMap::GetStoryStageListResponse answer;
    answer.story_stage_list = Chapters::Stages(call, call.form.Number("story_area_id"));
    return ToAnswer(answer);
}
ANSWER("GetStoryStageList.do", GetStoryStageList)

}  // namespace
