/*
 * Shows what an offer contains and costs, and reports the player's answer. ReceiveArgument fills
 * the model, OnStart builds the view from it, and SetUIEnable connects the view's callbacks for as
 * long as the dialog has control. The buy button may first raise a second dialog that warns of a
 * duplicate. Whatever closes the dialog, the answer goes out in one place, OnOverrideDestroy, from
 * ok_cancel.
 */
#include "scenes/shop/confirm/Scene.h"

#include "api/master/ItemDef.h"
#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/ProductInfo.h"
#include "data/util/ItemUtil.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/shop/purchase/InAppPurchase.h"

namespace Ivra::Scenes::Shop::ShopConfirm {

using Common::WebViewDialog::OpenPage;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ImageResourceManager;

void PreviewStampView::SetUp(const Common::StampData& stamp) {
    ImageResourceManager::LoadFromAB(Common::StampData::GetStampSpriteNameLarge(stamp.StampId), stampImage);
    soundImage->SetActive(stamp.HasSe());
    if (!stamp.HasSe()) return;
    // The name is copied, as the stamp is only a reference that the listener may outlive.
    button->onLongPress.AddListener(this, [this, name = stamp.SeName] {
        // Ends a routine that still waits for the sound to load; otherwise several quick presses
        // would each play it in the end.
        StopAllRoutines();
        StartRoutine(PlaySe(name));
    });
}

Engine::Routine PreviewStampView::PlaySe(std::string name) {
    // Requested on the first press only and kept for the next ones, so a stamp that is never
    // pressed loads no sound.
    if (!soundResource) soundResource = IVKT::Sound::SoundResource::Request(name);
    if (!soundResource) co_return;
    co_await soundResource->CheckDone();
    // A new press cuts off the sound of the last one instead of playing over it.
    if (playback) playback->Stop();
    playback = SePlayer::Play(name, 0);
}

void PreviewStampView::OnDestroy() {
    // Playback stops before the resource it plays from is given up.
    if (playback) playback->Stop();
    if (soundResource) soundResource->Dispose();
}

void View::Setup() {
    // The title is left empty here; SetupCatalog writes it.
    Setup("", "", {}, Dialog::Size::Default, {});
    SetupButton(*buttonBuy, "shop_button_buy", onClickBuy);
    SetupButton(*buttonCancel, "common_cancel", onClickCancel);
    SetupButton(*buttonDetail, "shop_webview_detail", onClickDetail);
    SetupButton(*buttonLegal, "shop_webview_sct", onClickLegal);
    for (Engine::Button* const banner : {buttonBannerL.Get(), buttonBannerS.Get()}) {
        banner->onClick.AddListener(this, [this] {
            // Looked up at the click and not now, because SetUIEnable sets and clears
            // onClickDetail later.
            if (const auto callback = onClickDetail) callback();
        });
    }
}

void View::SetupCatalog(const Common::CatalogData& catalog) {
    if (txtTitle) txtTitle->SetText(catalog.Name);
    description->SetText(catalog.Detail.empty() ? catalog.Description : catalog.Detail);
    productBreakdownText->SetText(catalog.ProductBreakdown);
    // One banner at most is shown: bannerL from size 1 up, bannerS below that, and neither if the
    // row names no image.
    const bool isWide = catalog.BannerImageSize >= 1;
    bannerL->gameObject->SetActive(isWide && !catalog.BannerImageName.empty());
    bannerS->gameObject->SetActive(!isWide && !catalog.BannerImageName.empty());
    if (!catalog.BannerImageName.empty())
        ImageResourceManager::LoadFromAB(catalog.BannerImageName + ".png", isWide ? bannerL : bannerS);
    const std::string page = "shop_item_detail_" + std::to_string(catalog.CatalogId);
    // Offers without a detail page lose the button, and their banner no longer takes touches, so
    // neither leads to an empty page.
    const bool hasPage = !Context::data().GetWebViewURLBase(page).empty();
    buttonDetail->gameObject->SetActive(hasPage);
    bannerL->isTouchTarget = bannerS->isTouchTarget = hasPage;
    ShowPrice(catalog);
    ShowStamps(catalog);
}

void View::ShowPrice(const Common::CatalogData& catalog) {
    constexpr int32_t kForMoney = 2;
    const bool isForMoney = catalog.BuyType == kForMoney;
    rootCostStore->SetActive(isForMoney);
    rootCostCP->SetActive(!isForMoney);
    if (isForMoney) {
        const auto product = Context::data().GetCPProductInfo(catalog.CpProductId);
        if (!product) IVKT::Common::InAppPurchase::CreateErrorDialog();
        // If the store's product isn't known, an error dialog is raised and the row's bare number
        // stands in for the store's formatted price.
        textCostStore->SetText(product ? product->store_view_price : std::to_string(catalog.Price));
        return;
    }
    // Holding exactly the price is enough: at a price of 300, 300 shows the normal text and 299
    // the shortage.
    const bool isEnough = Util::ItemUtil::GetItemPossessionNum(ItemDef::RAINBOW_IVRA) >= catalog.Price;
    const std::string price = Util::IvraCommon::MakeFormatedStringByNum(catalog.Price);
    for (Engine::Text* text : {txtCostCPEnough.Get(), txtCostCPShortage.Get()}) text->SetText(price);
    txtCostCPEnough->gameObject->SetActive(isEnough);
    txtCostCPShortage->gameObject->SetActive(!isEnough);
    txtCPShortage->gameObject->SetActive(!isEnough);
}

void View::ShowStamps(const Common::CatalogData& catalog) {
    bool hasStamp = false, hasSound = false;
    for (const int32_t id : catalog.StampIds) {
        const auto stamp = Context::data().StampRepository().GetStampData(id);
        // Unknown ids are skipped. If none is left the whole area is hidden, and the hint about
        // long presses needs at least one stamp with a sound.
        if (!stamp) continue;
        imageDetailPrefab.Instantiate(detailImageRoot)->SetUp(*stamp);
        hasStamp = true;
        hasSound |= stamp->HasSe();
    }
    detailImageRoot->gameObject->SetActive(hasStamp);
    stampLongPressAnnounce->SetActive(hasSound);
}

void Control::OnStart() {
    // The view is built once; a further call keeps the one there is.
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/Shop/shop_dialog", [this](View& view) {
        view.Setup();
        // Catalog is used without a test, so the argument must bring one.
        view.SetupCatalog(*Own<Model>().Catalog);
    });
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    SetUIEnable(true);
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    SetUIEnable(false);
}

void Control::SetUIEnable(bool isEnabled) {
    View* const view = OwnView<View>();
    if (!view) return;
    // Everything is cleared before it is set, so calls may repeat in any order. The callbacks hold
    // a bare `this`, and StopControl takes them away again.
    view->onClickBuy = view->onClickCancel = view->onClickDetail = view->onClickLegal = nullptr;
    if (!isEnabled) return;
    view->onClickBuy = [this] { OnClickBuy(); };
    view->onClickCancel = [this] {
        // Input goes off first, so a second tap can't close twice. ok_cancel stays 0, which means
        // no.
        SetUIEnable(false);
        OnClickClose();
    };
    view->onClickDetail = [this] {
        OpenPage("shop_item_detail_" + std::to_string(Own<Model>().Catalog->CatalogId),
                 TextTable::GetText("shop_webview_detail"));
    };
    view->onClickLegal = [] { OpenPage("shop_legal", TextTable::GetText("shop_webview_sct")); };
}

void Control::OnClickBuy() {
    const ItemPtr& item = Own<Model>().shopItem;
    // With nothing to warn of, the tap is already the yes. Otherwise the warning must be answered
    // with button 1; any other answer leaves this dialog open as it was.
    if (!item || !item->HasNotice()) return Close();
    // Only the first notice picks the text. front() needs a list that isn't empty, hence the test
    // of HasNotice before it.
    const bool isPass = item->Notices.front() == Common::ShopItemData::NoticeType::DuplicateBattlepass;
    const std::string key = isPass ? "shop_duplicate_purchase_battlepass" : "shop_duplicate_purchase";
    // The warning may be answered after this control is gone, so it is held by a Ref and tested.
    const auto answered = [self = Engine::Ref<Control>(this)](int32_t button) {
        if (button == 1 && self) self->Close();
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(TextTable::GetText(key + "_title"), TextTable::GetText(key + "_msg"),
                                           answered, Dialog::Size::MediumLarge, Dialog::Button::Buy()));
}

void Control::Close() {
    // Must come before OnClickClose, as OnOverrideDestroy reports whatever stands here.
    ok_cancel = 1;
    SetUIEnable(false);
    OnClickClose();
}

void Control::OnOverrideDestroy() {
    // Told on destruction, so the caller gets its answer by whichever way the dialog ends: 0,
    // unless Close has run.
    if (const auto closed = Own<Model>().closed) closed(ok_cancel);
    DestroyView();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.closed = argument->closed;
    model.Catalog = argument->catalog;
    model.shopItem = argument->ShopItem;
}

}  // namespace Ivra::Scenes::Shop::ShopConfirm

REGISTER_COMPONENT(Ivra::Scenes::Shop::ShopConfirm::PreviewStampView)
REGISTER_COMPONENT(Ivra::Scenes::Shop::ShopConfirm::View)
VIEW_TEMPLATE("Prefabs/Shop/shop_dialog", Ivra::Scenes::Shop::ShopConfirm::View)
REGISTER_SCENE(Ivra::Scenes::Shop::ShopConfirm)
