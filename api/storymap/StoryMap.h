#pragma once

#include "api/base/Record.h"
#include "api/quest/QuestInfo.h"

// The maps that follow the story: each has areas, each area stages, each stage one quest. Names of pictures, music and
// templates are those of assets.

namespace Ivra::Http::StoryMap {

// A released map opens once the one before it is cleared.
struct MapDetail {
    int32_t story_map_id{};
    int32_t part_id{};
    std::string map_name;
    std::string banner_name;
    std::string button_image_name;
    std::string map_view_prefab_name;
    std::string bgm_name;
    bool is_open{};
    bool is_released{};
    bool is_clear{};
    RECORD(MapDetail, story_map_id, part_id, map_name, banner_name, button_image_name, map_view_prefab_name, bgm_name,
           is_open, is_released, is_clear)
};

struct AreaDetail {
    int32_t story_map_id{};
    int32_t story_area_id{};
    std::string name;
    bool is_open{};
    bool is_clear{};
    std::string button_img_name;
    std::string area_prefab_name;
    std::string area_png_name;
    int32_t index{};  // its place on the map, from 1
    RECORD(AreaDetail, story_map_id, story_area_id, name, is_open, is_clear, button_img_name, area_prefab_name,
           area_png_name, index)
};

struct StageDetail {
    int32_t story_map_id{};
    int32_t story_area_id{};
    int32_t story_stage_id{};
    int32_t position{};  // its place in the area, from 1
    bool is_boss{};
    std::shared_ptr<Quest::QuestInfo> quest;
    std::string player_icon_image_name;
    std::string button_append_image_name;
    std::string stage_icon_image_name;
    RECORD(StageDetail, story_map_id, story_area_id, story_stage_id, position, is_boss, quest, player_icon_image_name,
           button_append_image_name, stage_icon_image_name)
};

struct GetStoryMapListResponse : Response {
    std::vector<std::shared_ptr<MapDetail>> story_map_list;
    RECORD(GetStoryMapListResponse, story_map_list)
};

struct GetStoryMapListRequest : Call<GetStoryMapListRequest, GetStoryMapListResponse> {
    static constexpr CallSettings call{.path = "GetStoryMapList.do"};
};

struct GetStoryAreaListResponse : Response {
    std::vector<std::shared_ptr<AreaDetail>> story_area_list;
    RECORD(GetStoryAreaListResponse, story_area_list)
};

struct GetStoryAreaListRequest : Call<GetStoryAreaListRequest, GetStoryAreaListResponse> {
    static constexpr CallSettings call{.path = "GetStoryAreaList.do"};
    int32_t story_map_id{};
    FORM_FIELDS(story_map_id)
};

struct GetStoryStageListResponse : Response {
    std::vector<std::shared_ptr<StageDetail>> story_stage_list;
    RECORD(GetStoryStageListResponse, story_stage_list)
};

struct GetStoryStageListRequest : Call<GetStoryStageListRequest, GetStoryStageListResponse> {
    static constexpr CallSettings call{.path = "GetStoryStageList.do"};
    int32_t story_area_id{};
    FORM_FIELDS(story_area_id)
};

}  // namespace Ivra::Http::StoryMap
