#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"

namespace Ivra::Http {
namespace Quest {
struct QuestInfo;
}
namespace StoryMap {
struct StageDetail;
}
}  // namespace Ivra::Http
namespace Ivra::Scenes::Common {
class StageData;
}

namespace Ivra::Scenes::Map {

// The marks that stand on a map where its stages are. They tell what is new, cleared or still to come, and where the
// player's piece and the camera find a stage.
class QuestIconManager : public Engine::Component {
public:
    // The sprites lie in this order.
    enum class IconType : int32_t { NotOpen, NotOpenBoss, ClearQuest, ClearQuestBoss, NewQuest, NewQuestBoss };

    struct QuestIcon {
        int32_t stageId = 0;  // whose icon it is on the maps of the world
        Engine::Ref<Engine::Image> image;
        Engine::OptionalRef<Engine::SceneObject> objStageNum, roadObj;
        Engine::OptionalRef<Engine::Image> rewardFukidashi;
        RECORD(QuestIcon, stageId, image, objStageNum, roadObj, rewardFukidashi)

        void SetActive(bool active);
        void AddData(int32_t stage) { stageIdList.push_back(stage); }
        void SetImage(Engine::SpriteAsset sprite) { image->SetSprite(std::move(sprite)); }
        // What the quest gives, until it is cleared.
        void SetReward(const Http::Quest::QuestInfo* info, const std::string& picture);
        void SetActiveStageNum(bool active);
        bool Shows(int32_t stage) const;

    private:
        std::vector<int32_t> stageIdList;  // the stages that it has stood for
    };

    std::vector<QuestIcon> questIcons;
    std::vector<Engine::SpriteAsset> sprites;
    RECORD(QuestIconManager, questIcons, sprites)

    bool HasQuestIcon() const { return !questIcons.empty(); }
    // Hides them all.
    void Init();
    void SetupStageIcon(int32_t mapId);
    void SetupStageIcon(const std::vector<std::shared_ptr<Http::StoryMap::StageDetail>>& stages);
    QuestIcon* GetQuestIcon(int32_t stageId);
    // False when there is no such icon; the position is zero then.
    bool TryGetQuestIconPosition(int32_t stageId, Engine::Vector3& pos) const;
    bool TryGetQuestIconPositionByPosIndex(int32_t posIndex, Engine::Vector3& pos) const;  // counts from 1

    static IconType GetQuestIconType(const Common::StageData& stage);
    static IconType GetQuestIconType(bool isBoss, bool isProgressQuest, bool isClear);

protected:
    void OnCreate() override { Init(); }

private:
    Engine::SpriteAsset SpriteOf(IconType type) const;
};

}  // namespace Ivra::Scenes::Map
