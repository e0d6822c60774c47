#include "scenes/common/popup_item_use_force/Scene.h"

#include <utility>

#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::PopupItemUseForce {

View* View::Create() { return ZLKIT::GUI::Manager::Create<View>("Prefabs/_Common/UI/item_detail_use_force"); }

void View::Setup(const Notice& notice) {
    Setup({}, "", {}, Dialog::Size::Default, false, {});
    const auto item = Util::Context::data().GetItemData(notice.itemId);
    txtName->SetText(item ? item->master->item_name : "");
    txtDesc->SetText(notice.msg);
    if (item) Util::ImageResourceManager::LoadFromAB(item->ImagePath(), imgIcon);
    btnConfirm->Setup(notice.btnMsg, [this] {
        if (const auto callback = onClickClose) callback();
    });
}

void Control::OnStart() {
    if (view_) return;
    View* view = View::Create();
    view_ = view;
    view->Setup(Own<Model>().notice);
}

void Control::OnClosed(int32_t index) {
    if (const auto closed = std::exchange(Own<Model>().notice.closed, {})) closed();
    Dialog::Control::OnClosed(index);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().notice = *argument;
}

}  // namespace Ivra::Scenes::Common::PopupItemUseForce

REGISTER_COMPONENT(Ivra::Scenes::Common::PopupItemUseForce::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/item_detail_use_force", Ivra::Scenes::Common::PopupItemUseForce::View)
REGISTER_SCENE(Ivra::Scenes::Common::PopupItemUseForce)
