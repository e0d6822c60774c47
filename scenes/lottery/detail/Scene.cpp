/*
 * Runs the overlay that lists a lottery's prizes with their chances and, on its other tab, the
 * lottery's web page. OnStart builds the view once, binds its controls, shows the rates and asks
 * the server for the line-up, whose answer fills a scrolling list of cells. The web page is loaded
 * only when its tab is opened, and each tab hides the content of the other. Id and category are
 * read from the model, so the argument must have been received before OnStart.
 */
#include "scenes/lottery/detail/Scene.h"

#include "api/base/Game.h"
#include "api/gacha/GachaCalls.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/lottery/Connect.h"

namespace Ivra::Scenes::Gacha::Detail {

using Kind = Server::Define::Game;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ImageResourceManager;
using Util::ItemUtil;

void RateCellView::Show(const Http::Gacha::PickUp& entry) {
    // Only a character is looked up as a card. Any other prize, or a character without a row, goes
    // to the item branch and shows no rarity.
    const auto row = entry.type == Kind::PRIZE_TYPE_CHARACTER ? Context::data().GetCardBase(entry.item_id) : nullptr;
    imgRarity->gameObject->SetActive(row != nullptr);
    if (row) {
        txtName->SetText(row->name);
        ImageResourceManager::LoadFromAB(ItemUtil::GetRarityIconPath(row->rarity), imgRarity);
    } else {
        // An item that isn't known gives an empty name, which leaves just the count in the text.
        const auto item = Context::data().GetItemData(entry.item_id);
        txtName->SetText((item ? item->master->item_name : "") + " ×" + std::to_string(entry.num));
    }
    ImageResourceManager::LoadFromAB(ItemUtil::GetRewardImagePath(entry.item_id, entry.type), icon);
    // The value counts thousandths: 1500 splits into 1 and 500 and reads "1.500", while 75 reads
    // "0.075". Without the padding to three digits it would read "0.75".
    const std::string percent = Engine::Format("{0}.{1:000}", {entry.val / 1000, entry.val % 1000});
    txtRate->SetText(TextTable::GetText("gacha_rate_percent", {percent}));
    objPickUp->SetActive(entry.pick_up);
}

View* View::Create() {
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Gacha/Temp/gacha_detail", nullptr, "Gacha.Detail");
    view->Setup(TextTable::GetText("gacha_detail_title"), "", {}, Common::Dialog::Size::Default, false, {});
    view->objContentList->SetActive(false);
    return view;
}

void View::SetTabText(int32_t category) {
    // One name is switched on and the other off by the same flag, so the tab never shows both or
    // neither.
    const bool isShared = category == Kind::GACHA_TYPE_MULTI;
    txtListInfoTab->SetActive(isShared);
    txtRateInfoTab->SetActive(!isShared);
}

void View::PlayWebView(const std::string& address) {
    objContentList->SetActive(false);
    // The flag is set only in the callback given to Setup. Until that has run, opening the tab
    // again starts Setup once more.
    if (isLoaded_) return webView->Show();
    webView->Setup(address, {}, [this] { isLoaded_ = true; });
}

void View::HideWebView() {
    webView->Hide();
    objContentList->SetActive(true);
}

void View::ShowRates(std::vector<PickUpPtr> entries) {
    content->Clear();
    // Counted before the entries are moved into the callback, after which their size can't be
    // relied on here.
    const int count = static_cast<int>(entries.size());
    content->onStartItem = content->onUpdateItem = [entries = std::move(entries)](int index, auto* object) {
        object->template GetComponent<RateCellView>()->Show(*entries[static_cast<size_t>(index)]);
    };
    if (count > 0) content->Setup(count, cell, 0);
}

void Control::OnStart() {
    // A second start finds the view and leaves, so listeners aren't added twice and the line-up
    // isn't requested again.
    if (view_) return;
    View* const view = View::Create();
    view_ = view;
    view->SetTabText(Own<Model>().gachaCategory);
    view->btnRatePage->Setup(TextTable::GetText("gacha_rate_page"), [this] { OpenRatePage(); });
    view->toggleDetailInfoView->onValueChanged.AddListener(
        this, [this](bool isOn) { isOn ? OnDetailInfoView() : OnRateInfoView(); });
    OnRateInfoView();
    // The overlay may be closed before the server answers, so the view is held by Ref and tested
    // along with the answer.
    GachaList::Connect::RequestGachaLineUp(Own<Model>().gachaId, [view = Engine::Ref<View>(view)](const auto& answer) {
        if (view && answer) view->ShowRates(answer->pickup_list);
    });
}

void Control::OnDetailInfoView() {
    OwnView<View>()->PlayWebView(
        Context::data().GetWebViewURLBase("gacha_detail_" + std::to_string(Own<Model>().gachaId)));
}

void Control::OnRateInfoView() { OwnView<View>()->HideWebView(); }

void Control::OpenRatePage() {
    const std::string page =
        Context::ServerUrl() + "webview/GachaRateView.do?gacha_id=" + std::to_string(Own<Model>().gachaId);
    ZLKIT::Scene::Manager::AddScene("Common.WebViewDialog", std::make_shared<Common::WebViewDialog::Argument>(
                                                                page, TextTable::GetText("gacha_rate_page"), true));
}

}  // namespace Ivra::Scenes::Gacha::Detail

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Detail::RateCellView)
REGISTER_COMPONENT(Ivra::Scenes::Gacha::Detail::View)
VIEW_TEMPLATE("Prefabs/Gacha/Temp/gacha_detail", Ivra::Scenes::Gacha::Detail::View)
REGISTER_SCENE(Ivra::Scenes::Gacha::Detail)
