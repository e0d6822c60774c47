#include "scenes/shop/offer_info/Scene.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/ProductInfo.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Shop::ShopOfferInfo {

void View::Setup() {
    Setup(ZLKIT::Text::Manager::GetText("shop_offer_title"), "", {}, Dialog::Size::Default, {});
    SetupButton(*btnCancel, "common_close", onClickClose);
}

void View::SetupCatalogList(const std::vector<Common::ShopItemData>& items) {
    constexpr size_t kVisible = 3;
    Util::IDataRepository& store = Util::Context::data();
    for (const Common::ShopItemData& item : items) {
        auto* const object = Engine::SceneObject::Instantiate(*cellOrigin->gameObject, cellRoot);
        object->SetActive(true);
        auto* const cell = object->GetComponent<ShopCatalogItem>();
        cell->SetItemCatalog(item);
        const auto catalog = store.CatalogRepository().GetCatalogBase(item.CatalogId);
        const auto product = catalog ? store.GetCPProductInfo(catalog->CpProductId) : nullptr;
        cell->SetItemPrice(product ? product->store_view_price : "");
    }
    Engine::SceneObject::Destroy(cellOrigin->gameObject);
    scrollItemCell->vertical = items.size() > kVisible;
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/Shop/shop_offer_info",
        [this](View& view) {
            view.Setup();
            view.SetupCatalogList(Own<Model>().items);
        },
        "Setting.Dialog");
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().items = argument->items;
}

}  // namespace Ivra::Scenes::Shop::ShopOfferInfo

REGISTER_COMPONENT(Ivra::Scenes::Shop::ShopOfferInfo::View)
VIEW_TEMPLATE("Prefabs/Shop/shop_offer_info", Ivra::Scenes::Shop::ShopOfferInfo::View)
REGISTER_SCENE(Ivra::Scenes::Shop::ShopOfferInfo)
