#pragma once

#include "scenes/common/dialog/Scene.h"

namespace Ivra::Http::Homework {
struct PanelInfo;
}

// The scene "Map.Mission.Panel.RewardList": what each sheet of the mission board has for whoever completes it.
namespace Ivra::Scenes::Map::Mission::Panel::RewardList {

namespace Dialog = Common::Dialog;
using Sheets = std::vector<std::shared_ptr<Http::Homework::PanelInfo>>;

struct Argument : Engine::Boxed {
    explicit Argument(Sheets panelInfoList) : panelInfoList(std::move(panelInfoList)) {}

    Sheets panelInfoList;
};

class Model : public Dialog::Model {
public:
    Sheets panelInfoList;
};

class CompleteRewardCellView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> ImageCompleteReward;
    Engine::Ref<Engine::Text> txtInfo, txtCompleteRewardNum, txtPanelNum;
    Engine::Ref<Engine::RawImage> symbolImage;
    RECORD(CompleteRewardCellView, ImageCompleteReward, txtInfo, txtCompleteRewardNum, txtPanelNum, symbolImage)

    void Setup(const Http::Homework::PanelInfo& sheet, int32_t number);
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> rootPos;
    Engine::TemplateOf<CompleteRewardCellView> cell;
    DERIVED_RECORD(View, Dialog::View, rootPos, cell)

    static View* Create();
    void CreateCell(const Sheets& sheets);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Mission::Panel::RewardList
