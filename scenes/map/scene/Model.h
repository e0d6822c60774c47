#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "api/storymap/StoryMap.h"
#include "data/resources/BundleLoad.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/hub/events/Openings.h"

namespace Ivra::Scenes::Common {
class QuestData;
}
namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Map {

// A button of the list of maps: one map of the world, or one area of a story map.
struct AreaButtonData {
    enum class BUTTON_STATUS : int32_t { OPEN, RELEASE, LOCK, CLEAR };

    int32_t mapId = 0;
    int32_t storyAreaId = 0;
    std::string imagePath;
    int32_t progresQuestId = 0;
    BUTTON_STATUS buttonStatus = BUTTON_STATUS::OPEN;
};

// A button of the list of stages: one quest. On a story map the ids are those of its own stages and areas.
struct StageButtonData {
    int32_t mapId = 0;
    int32_t stageId = 0;
    int32_t areaId = 0;
    std::shared_ptr<Common::QuestData> questData;
    std::string questImagePath;
};

// What the map scene knows of the maps that it shows: which areas and stages there are, which of them are open, and how
// they look in the lists. There are three kinds: the world with its lands, the map of an adventure, and story maps,
// whose areas and stages the server tells one by one.
class Model : public Common::Dialog::Model {
public:
    static constexpr const char* DefaultMapBgm = "bgm_map";
    static constexpr const char* DefaultAdvMapBgm = "bgm_adventure_01";
    static constexpr int32_t LastNormalQuestId = Connection::EventStageOpen::LAST_NOMAL_QUEST_ID;

    using StoryAreas = std::vector<std::shared_ptr<Http::StoryMap::AreaDetail>>;
    using StoryStages = std::vector<std::shared_ptr<Http::StoryMap::StageDetail>>;

    std::optional<StoryAreas> StoryAreaList;
    StoryStages StoryStageList;  // of the area that was fetched last
    std::optional<std::vector<int32_t>> MapAreaIdList;

    void Initialize(Util::IDataRepository& dataRepository, std::optional<std::vector<int32_t>> mapIdList,
                    std::optional<StoryAreas> storyAreaList);

    bool IsStoryMap() const { return StoryAreaList && !StoryAreaList->empty(); }
    bool IsAdventure() const;
    // A story map of the second part: a picture instead of islands.
    bool IsGenokai() const;
    std::string BannerName() const;
    std::string BgmName() const;
    std::optional<std::vector<int32_t>> LoadAreaIdList() const;
    // The world's last quest; nothing when there is none.
    std::shared_ptr<Common::QuestData> LastQuestElementalMap() const;

    // Where the player goes on comes first.
    std::vector<AreaButtonData> AreaButtonList() const;
    // Of a map, or of the story area that was fetched last.
    std::vector<StageButtonData> GetStageButtonDataList(int32_t id) const;
    bool IsAreaClosed(int32_t mapId, int32_t areaId) const;
    AreaButtonData::BUTTON_STATUS GetButtonStatus(const Http::StoryMap::AreaDetail& areaDetail) const;
    bool IsReleaseStatus(const Http::StoryMap::AreaDetail& areaDetail) const;

    // Story maps.
    bool IsFocusStoryStage() const;  // the area where the player was last belongs to this map
    // The stage to play next, or the last one when all are cleared.
    std::shared_ptr<Http::StoryMap::StageDetail> ProgressStageDetail() const;
    std::string GetPlayerIconImageName(int32_t stageId) const;
    int32_t GetStageIconPosIndex(int32_t stageId) const;
    bool IsNeedGetStoryStage(int32_t areaId) const;
    // A negative id means the area where the player was last.
    Util::Ab::DataPtr GetAreaBackground(int32_t storyAreaId) const;

    // Badges of the menu.
    bool HasMenuBadge() const;
    std::string PresentNoticeNumText() const;

    static std::string GetAreaButtonImagePath(int32_t id);
    static std::string GetQuestImagePath(int32_t questId);

private:
    std::vector<AreaButtonData> StoryMapAreaButtonList() const;
    std::vector<AreaButtonData> ElementalMapAreaButtonList() const;
    std::optional<AreaButtonData> MapButton(int32_t mapId) const;
    std::shared_ptr<Http::StoryMap::AreaDetail> FindArea(int32_t storyAreaId) const;
    std::shared_ptr<Http::StoryMap::StageDetail> FindStage(int32_t stageId) const;

    Util::IDataRepository* dataRepository_ = nullptr;
};

}  // namespace Ivra::Scenes::Map
