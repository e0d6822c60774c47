#include "scenes/common/get_item_list/Scene.h"

#include <utility>

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/common/items/ItemTray.h"

namespace Ivra::Scenes::Common::GetItemList {

void Model::Initialize(std::string description, std::vector<RewardData> rewards, Dialog::Closed newClosed) {
    Description = std::move(description);
    rewardDatas = std::move(rewards);
    closed = std::move(newClosed);
}

View* View::Create() {
    constexpr const char* kPath = "Prefabs/_Common/Dialog/get_Item_list_dialog";
    return CreateReady<View>(
        kPath, [](View& view) { view.Setup(); }, "get_Item_list_dialog");
}

void View::Setup() {
    Setup(ZLKIT::Text::Manager::GetText("gacha_result_suffer_title"), "", {}, Dialog::Size::Large, false, {});
    btnClose->Setup(ZLKIT::Text::Manager::GetText("common_close"), [this] { OnClosed(); });
}

void View::SetDropItems(const std::vector<RewardData>& rewards) {
    DropItemPart::Fill(gridDropItems, rewards, &DropItemTool::OnClickItem);
    FitTray(*this, *gridDropItems);
}

void Control::OnStart() {
    if (view_) return;
    View* view = View::Create();
    view_ = view;
    view->SetDropItems(Own<Model>().rewardDatas);
    view->ShowDescription(Own<Model>().Description);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().Initialize(argument->description, argument->rewardData, argument->closed);
}

}  // namespace Ivra::Scenes::Common::GetItemList

REGISTER_COMPONENT(Ivra::Scenes::Common::GetItemList::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/get_Item_list_dialog", Ivra::Scenes::Common::GetItemList::View)
REGISTER_SCENE(Ivra::Scenes::Common::GetItemList)
