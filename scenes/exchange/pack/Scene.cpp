#include "scenes/exchange/pack/Scene.h"

#include "api/result/Result.h"
#include "data/cards/ItemData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/ItemTray.h"
#include "scenes/shell/presents/get_list/Scene.h"

namespace Ivra::Scenes::Map::Exchange::ItemSetList {

using TextTable = ZLKIT::Text::Manager;

void Open(const Argument::Items& items, bool isFailed, const std::function<void()>& closed) {
    const std::string title = TextTable::GetText(isFailed ? "exchange_have_over_title" : "exchange_get_item");
    ZLKIT::Scene::Manager::AddScene(
        "Map.Exchange.ItemSetList",
        std::make_shared<Argument>(items, isFailed, title, [closed](int32_t) { closed(); }));
}

View* View::Create(const Model& model) {
    constexpr const char* kGroup = "Exchange.ItemSetList";
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Map/Exchange/exchange_item_list", nullptr, kGroup);
    view->Setup(TextTable::GetText("exchange_items_title"), "", {}, Dialog::Size::Default, false, {});
    view->txtCaption->SetText(model.title_);
    view->closeBtn->Setup(TextTable::GetText("common_close"), [view] { view->Close(-1); });
    view->failedObj->SetActive(model.isFailed_);
    for (const auto& item : model.items) {
        auto* const icon = PresentBoxDialog::PresentGetList::ItemView::Create(view->panel, kGroup);
        if (!item) continue;
        icon->SetData(item->item_id, item->type, item->num, false);
        icon->txtName->SetText(Common::RewardNameFinder().GetItemName({item->type, item->item_id, item->num}));
    }
    Common::FitTray(*view, *view->panel);
    return view;
}

void Control::OnStart() {
    if (!view_) view_ = View::Create(Own<Model>());
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.items = argument->items;
    model.isFailed_ = argument->isFailed_;
    model.title_ = argument->title_;
    model.closed = argument->callback;
}

}  // namespace Ivra::Scenes::Map::Exchange::ItemSetList

REGISTER_COMPONENT(Ivra::Scenes::Map::Exchange::ItemSetList::View)
VIEW_TEMPLATE("Prefabs/Map/Exchange/exchange_item_list", Ivra::Scenes::Map::Exchange::ItemSetList::View)
REGISTER_SCENE(Ivra::Scenes::Map::Exchange::ItemSetList)
