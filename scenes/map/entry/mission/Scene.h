#pragma once

#include <array>
#include <memory>
#include <vector>

#include "scenes/common/GenericModel.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Scenes::Common {
class QuestData;
struct QuestRewardData;
}  // namespace Ivra::Scenes::Common

// The overlay "Map.Quest.Entry.Mission": the three tasks of a quest, which of them are fulfilled, and what all three
// together earn. Its argument holds the quest as "quest".
namespace Ivra::Scenes::Map::Quest::Entry::Mission {

using Rewards = std::vector<std::shared_ptr<Common::QuestRewardData>>;

class Model : public Common::Dialog::Model, public Common::GenericModel {
public:
    using Common::GenericModel::Initialize;
};

class View : public Common::Dialog::View {
public:
    static constexpr size_t MissionNum = 3;
    template <class T>
    using Each = std::array<Engine::Ref<T>, MissionNum>;

    Engine::Ref<Engine::Text> txtQuestTitle;
    Each<Engine::Image> imgTitleOnStars, imgTitleOffStars;
    Each<Engine::Image> imgMsgOnStars, imgMsgOffStars;
    Each<Engine::Text> txtMsges;
    Engine::Ref<Engine::Image> imgBadgeByOne, imgBadgeByTwo;  // all done: with one reward, with more
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    std::vector<Engine::Ref<Engine::Transform>> posTrans;  // where the rewards stand when there are several,
    Engine::Ref<Engine::Transform> onePosTran;             // and where a single one does
    DERIVED_RECORD(View, Common::Dialog::View, txtQuestTitle, imgTitleOnStars, imgTitleOffStars, imgMsgOnStars,
                   imgMsgOffStars, txtMsges, imgBadgeByOne, imgBadgeByTwo, btnClose, posTrans, onePosTran)

    static View* Create();
    using Common::Dialog::View::Setup;
    void Setup();
    void SetMissionInfo(const Common::QuestData& quest);
    void SetDropItems(const Rewards& rewards);

private:
    bool isMissionClear = false;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void Setup() override;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Common::GenericArgument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Common::GenericArgument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Entry::Mission
