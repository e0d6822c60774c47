#include "scenes/shell/missions/board_rewards/Scene.h"

#include "api/homework/HomeworkCalls.h"
#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/shell/missions/MissionCellView.h"

namespace Ivra::Scenes::Map::Mission::Panel::RewardList {

using TextTable = ZLKIT::Text::Manager;
using Util::ImageResourceManager;

void CompleteRewardCellView::Setup(const Http::Homework::PanelInfo& sheet, int32_t number) {
    if (sheet.complete_mission) {
        ImageResourceManager::LoadFromAB(RewardPicture(*sheet.complete_mission), ImageCompleteReward);
        txtCompleteRewardNum->SetText(RewardCount(*sheet.complete_mission));
    }
    txtInfo->SetText(sheet.InfoText);
    txtPanelNum->SetText(TextTable::GetText("mission_panel_num", {number}));
    const std::string picture = sheet.symbol_image.empty() ? "spr_mission_panel_icon01.png" : sheet.symbol_image;
    StartRoutine(ImageResourceManager::LoadTextureFromAB(symbolImage, picture));
}

View* View::Create() {
    constexpr const char* kPath = "Prefabs/Map/PannelMission/CompleteReward/complete_reward_list";
    return CreateReady<View>(kPath, [](View& view) {
        view.Dialog::View::Setup(TextTable::GetText("mission_panel_rewards"), "", {}, Dialog::Size::Default, false,
                                 true, {});
    });
}

void View::CreateCell(const Sheets& sheets) {
    for (int32_t number = 1; const auto& sheet : sheets) {
        if (sheet) cell.Instantiate(rootPos)->Setup(*sheet, number);
        ++number;
    }
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create();
    view_ = view;
    view->CreateCell(Own<Model>().panelInfoList);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().panelInfoList = argument->panelInfoList;
}

}  // namespace Ivra::Scenes::Map::Mission::Panel::RewardList

REGISTER_COMPONENT(Ivra::Scenes::Map::Mission::Panel::RewardList::CompleteRewardCellView)
REGISTER_COMPONENT(Ivra::Scenes::Map::Mission::Panel::RewardList::View)
VIEW_TEMPLATE("Prefabs/Map/PannelMission/CompleteReward/complete_reward_list",
              Ivra::Scenes::Map::Mission::Panel::RewardList::View)
REGISTER_SCENE(Ivra::Scenes::Map::Mission::Panel::RewardList)
