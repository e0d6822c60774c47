#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "engine/ui/Toggle.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/shell/Badge.h"
#include "scenes/shell/missions/Argument.h"

namespace Ivra::Http {
namespace Homework {
struct HomeworkInfo;
struct HomeworkRecvResponse;
}  // namespace Homework
namespace Result {
struct RewardItem;
}
}  // namespace Ivra::Http

// The scene "Map.Mission": what the player can do for a reward today, this week, at any time and in events. A tap on
// what is done takes its reward.
namespace Ivra::Scenes::Map::Mission {

namespace Dialog = Common::Dialog;
using MissionPtr = std::shared_ptr<Http::Homework::HomeworkInfo>;

class Model : public Dialog::Model {
public:
    int32_t MissionType = 0;  // the page that is shown first

    static bool IsDone(const Http::Homework::HomeworkInfo& mission);
    // Those of a page, what is done first.
    static std::vector<MissionPtr> OfPage(const std::vector<MissionPtr>& missions, int32_t page);
    // Rewards of the same thing as one.
    static std::vector<std::shared_ptr<Http::Result::RewardItem>> UnifySameItem(
        const std::vector<std::shared_ptr<Http::Result::RewardItem>>& rewards);
};

class MissionCellView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> caption, count, reward;
    Engine::Ref<Engine::Image> icon, gauge;
    Engine::Ref<Engine::SceneObject> take;  // says that a tap takes the reward
    Engine::Ref<Engine::Button> button;
    RECORD(MissionCellView, caption, count, reward, icon, gauge, take, button)

    void Show(const Http::Homework::HomeworkInfo& mission);
};

class View : public Dialog::View {
public:
    static constexpr int32_t PageNum = 4;

    struct Tab {
        Engine::Ref<Engine::Toggle> toggle;
        Badge badge;
        RECORD(Tab, toggle, badge)
    };

    std::array<Tab, PageNum> tabs;  // daily, weekly, any time, events
    Engine::Ref<Engine::Text> txtLimitTime;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> cells;
    Engine::Ref<Engine::SceneObject> objNothingScrollList;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnBatchAcquisition;
    Engine::TemplateOf<MissionCellView> cell;
    DERIVED_RECORD(View, Dialog::View, tabs, txtLimitTime, cells, objNothingScrollList, btnBatchAcquisition, cell)

    std::function<void(const MissionPtr& mission)> onClickMissionComplete;

    using Dialog::View::Setup;
    void Setup();
    void SetupBadge(const std::vector<MissionPtr>& missions);
    void ShowPage(const std::vector<MissionPtr>& missions, int32_t page);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

private:
    void SetupUI(bool isEnabled);
    void RequestHomeworkList();
    void SetupBadge();
    // 0 takes the rewards of all that is done.
    void RequestHomeworkRecv(int32_t missionId);
    static void UpdateRepositoryData(const Http::Homework::HomeworkRecvResponse& answer);

    std::vector<MissionPtr> homeworkList;
    int32_t viewingTab = 0;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Mission
