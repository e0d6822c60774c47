#include "scenes/login_bonus/items/Scene.h"

#include "api/result/Result.h"
#include "data/cards/ItemData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/common/items/ItemTray.h"

namespace Ivra::Scenes::LoginBonus::Items {

void View::Setup(const Model& model) {
    using TextTable = ZLKIT::Text::Manager;
    Setup(TextTable::GetText("login_bonus_reward_set_title", {model.day}), "", {}, Dialog::Size::Large, false, {});
    btnClose->Setup(TextTable::GetText("common_close"), [this] {
        if (const auto callback = onClickClose) callback();
    });
    std::vector<Common::RewardData> rewards;
    for (const auto& item : model.items) rewards.emplace_back(item->type, item->item_id, item->num);
    Common::DropItemPart::Fill(gridDropItems, rewards, &Common::DropItemTool::OnClickItem);
    Common::FitTray(*this, *gridDropItems);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/LoginBonus/loginbonus_items",
                                    [this](View& view) { view.Setup(Own<Model>()); });
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().items = argument->items;
    Own<Model>().day = argument->day;
}

}  // namespace Ivra::Scenes::LoginBonus::Items

REGISTER_COMPONENT(Ivra::Scenes::LoginBonus::Items::View)
VIEW_TEMPLATE("Prefabs/LoginBonus/loginbonus_items", Ivra::Scenes::LoginBonus::Items::View)
REGISTER_SCENE(Ivra::Scenes::LoginBonus::Items)
