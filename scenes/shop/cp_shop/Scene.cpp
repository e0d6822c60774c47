/*
 * Lists the products sold for money and takes the player through buying one. StartControl fetches
 * the catalog ids once, SetupCells turns them into cells, and a tap goes through SelectProduct,
 * with a confirmation for packs, to Buy and ShopTool. A refusal fetches the list again, and so
 * does a purchase, unless a draw is played. Answers can arrive after the dialog has closed, so
 * their handlers hold a Ref to the control and test it. PurchaseThanks at the end is a separate
 * small dialog.
 */
#include "scenes/shop/cp_shop/Scene.h"

#include "api/shop/ShopCalls.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/ProductInfo.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/shop/Scene.h"
#include "scenes/shop/confirm/Scene.h"

namespace Ivra::Scenes::Shop::CPShop {

using TextTable = ZLKIT::Text::Manager;
using Purchases = ZLKIT::InAppPurchase::Manager;
using Util::Context;

CPShopItem* CPShopItem::Create(Engine::Transform* root, bool isLarge) {
    return ZLKIT::GUI::Manager::Create<CPShopItem>(
        isLarge ? "Prefabs/Shop/shop_cell_cp_large" : "Prefabs/Shop/shop_cell_cp_small", root);
}

void CPShopItem::Show(const Common::CatalogData& catalog, const std::string& price) {
    txtItemName->SetText(catalog.Name);
    txtItemDesc->SetText(catalog.Description);
    txtItemPrice->SetText(price);
    // Only these two conditions have a label here; for all others the limit block is hidden and
    // its text left alone.
    enum : int32_t { Once = 3, Period = 6 };
    const bool isLimited = catalog.BuyLimitCondition == Once || catalog.BuyLimitCondition == Period;
    objLimitRoot->SetActive(isLimited);
    if (isLimited)
        txtItemLimit->SetText(
            TextTable::GetText(catalog.BuyLimitCondition == Once ? "shop_condition_once" : "shop_condition_period"));
    const std::string& banner = catalog.BannerImageName;
    // Rows without a banner show the common shop icon.
    Util::ImageResourceManager::LoadFromAB(banner.empty() ? Util::ItemUtil::GetShopIconPath() : banner + "_s.png",
                                           imgIcon);
}

void View::Setup() {
    Setup(TextTable::GetText("shop_cp_shop_title"), "", {}, Dialog::Size::Default, {});
    SetupButton(*buttonClose, "common_close", actionButtonClose);
    SetupButton(*buttonLegal, "shop_webview_sct", actionButtonLegal);
    objIndicator->SetActive(false);
    noItemRoot->SetActive(false);
}

void View::SetupCells(const std::vector<CatalogPtr>& catalogs) {
    // The list may be fetched several times while the dialog is open, so the old cells go first;
    // otherwise each fetch would add to them.
    for (const auto& cell : itemCells) {
        if (cell) Engine::SceneObject::Destroy(cell->gameObject);
    }
    itemCells.clear();
    for (const CatalogPtr& catalog : catalogs) {
        // RequestCatalogList passes on the lookup of every id, and an id without a row arrives
        // here as null.
        if (!catalog) continue;
        const auto product = Context::data().GetCPProductInfo(catalog->CpProductId);
        if (!product) continue;  // the store doesn't know it
        // Size 1 gets the large cell, every other size the small one.
        CPShopItem* const cell = CPShopItem::Create(content, catalog->BannerImageSize == 1);
        cell->Show(*catalog, product->store_view_price);
        // The listener shares ownership of the row, so it stays valid after the vector passed in
        // is gone.
        cell->btnSelectButton->onClick.AddListener(this, [this, catalog] {
            if (const auto callback = onSelect) callback(catalog);
        });
        itemCells.push_back(cell);
    }
    // Judged by the cells made and not by the rows received: three rows whose products are all
    // unknown still show the notice.
    noItemRoot->SetActive(itemCells.empty());
}

void Control::OnStart() {
    if (!view_) view_ = View::CreateReady<View>("Prefabs/_Common/Dialog/cp_shop", [](View& view) { view.Setup(); });
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    SetUIEnable(true);
    // Control can come back several times, for instance after another dialog; only the first time
    // starts a fetch here.
    if (!isListed_) StartRoutine(RequestCatalogList());
}

void Control::StopControl() {
    SetUIEnable(false);
    Dialog::Control::StopControl();
}

void Control::OnBack() {
    // Back is ignored while a purchase is pending, so the dialog isn't left halfway through it.
    if (!Purchases::IsWaitingForPurchase()) Dialog::Control::OnBack();
}

void Control::SetUIEnable(bool isEnabled) {
    View* const view = OwnView<View>();
    if (!view) return;
    // Cleared first in either case, so that disabling needs no more than this and enabling starts
    // afresh.
    view->actionButtonClose = view->actionButtonLegal = nullptr;
    view->onSelect = nullptr;
    if (!isEnabled) return;
    view->actionButtonClose = [this] {
        SetUIEnable(false);
        OnClickClose();
    };
    view->actionButtonLegal = [] {
        Common::WebViewDialog::OpenPage("shop_legal", TextTable::GetText("shop_webview_sct"));
    };
    view->onSelect = [this](const CatalogPtr& catalog) { SelectProduct(catalog); };
}

// Once, whatever comes of it: after a failure the player reads it, and finds an empty shop that he can leave.
Engine::Routine Control::RequestCatalogList() {
    // Set before the first wait, so a StartControl that comes during it doesn't send a second
    // request.
    isListed_ = true;
    // SetupCells needs the store's products for its prices and drops the rows without one, so the
    // prices come first.
    co_await WaitForPrices();
    IVKT::Common::Connect::Request(
        Http::Shop::ShopRequest::Create(),
        [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
            // The user data is taken over even if the dialog has closed meanwhile; only the cells
            // need it to be there.
            if (answer) Context::data().UpdateUser(answer->usr);
            if (!self || !self->view_) return;
            std::vector<CatalogPtr> catalogs;
            if (answer) {
                const auto& rows = Context::data().CatalogRepository();
                for (const int32_t id : answer->cp_catalog_ids) catalogs.push_back(rows.GetCatalogBase(id));
            }
            // After a failed request the list is empty, which clears the cells and shows the
            // notice.
            self->OwnView<View>()->SetupCells(catalogs);
        });
}

void Control::SelectProduct(const CatalogPtr& catalog) {
    // Only products with a prize pack have contents to show first; the others go straight to the
    // purchase.
    if (catalog->PrizePackId == 0) return Buy(catalog);
    const auto closed = [self = Engine::Ref<Control>(this), catalog](int32_t answer) {
        // Just a 1 buys. The null item below means that no warning of a duplicate comes up.
        if (answer == 1 && self) self->Buy(catalog);
    };
    ZLKIT::Scene::Manager::AddScene("Shop.ShopConfirm",
                                    std::make_shared<ShopConfirm::Argument>(closed, catalog, nullptr));
}

void Control::Buy(const CatalogPtr& catalog) {
    using EventTracking::TrackName, EventTracking::Wrapper;
    // The purchase may outlast this dialog. The tracking counts it in any case, while the list is
    // touched only if the control still lives.
    const Engine::Ref<Control> self = this;
    ShopTool::BuyProduct(
        catalog, OwnView<View>()->objIndicator,
        [self](const auto&, const auto& gachaResults) {
            Wrapper::Track(TrackName::BOUGHT_CP);
            if (self) self->CallbackBuyProduct(gachaResults);
        },
        [self] {
            // The offer was refused, so the list on screen is out of date and is fetched anew.
            if (self) self->StartRoutine(self->RequestCatalogList());
        });
}

void Control::CallbackBuyProduct(const ShopTool::GachaResults& gachaResults) {
    // True means that the draw is being played now, so the list is left alone. With no draws, or
    // with draws put off by a battle, the player stays here and gets a fresh list, in which
    // limited offers may have changed.
    if (!ShopTool::EvalZavuveriGacha(gachaResults)) StartRoutine(RequestCatalogList());
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    // The caller gives only its closing callback; the products come from the server.
    model_->closed = argument->closed;
}

namespace PurchaseThanks {

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/_Common/PurchaseThanks",
        [this](View& view) {
            // Only the title is fixed here; the message, size and buttons come from the model,
            // which must be filled before OnStart.
            view.Setup(TextTable::GetText("review_request_title"), model_->msg, {}, model_->size, true, false,
                       model_->buttons);
        },
        "Setting.Dialog");
}

}  // namespace PurchaseThanks
}  // namespace Ivra::Scenes::Shop::CPShop

REGISTER_COMPONENT(Ivra::Scenes::Shop::CPShop::CPShopItem)
VIEW_TEMPLATE("Prefabs/Shop/shop_cell_cp_large", Ivra::Scenes::Shop::CPShop::CPShopItem)
VIEW_TEMPLATE("Prefabs/Shop/shop_cell_cp_small", Ivra::Scenes::Shop::CPShop::CPShopItem)
REGISTER_COMPONENT(Ivra::Scenes::Shop::CPShop::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/cp_shop", Ivra::Scenes::Shop::CPShop::View)
REGISTER_SCENE(Ivra::Scenes::Shop::CPShop)
REGISTER_COMPONENT(Ivra::Scenes::Shop::CPShop::PurchaseThanks::View)
VIEW_TEMPLATE("Prefabs/_Common/PurchaseThanks", Ivra::Scenes::Shop::CPShop::PurchaseThanks::View)
REGISTER_SCENE(Ivra::Scenes::Shop::CPShop::PurchaseThanks)
