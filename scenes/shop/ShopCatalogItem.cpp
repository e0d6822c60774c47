/*
 * Fills one cell of the shop from a catalog row and counts down the time it can still be bought.
 * SetItemCatalog keeps the row, which a later click hands to onSelect, and passes the deadline to
 * SetTerm. From then on OnFrame rewrites the remaining time about once a second, until it is up
 * and the button is locked.
 */
#include "scenes/shop/ShopCatalogItem.h"

#include "data/cards/ShopData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/Static.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Shop {

using TextTable = ZLKIT::Text::Manager;

ShopCatalogItem* ShopCatalogItem::Create(Engine::Transform* root, ShopItemType size) {
    const char* const path = size == ShopItemType::Large  ? "Prefabs/Shop/shop_cell_large"
                             : size == ShopItemType::Huge ? "Prefabs/Shop/shop_cell_huge"
                                                          : "Prefabs/Shop/shop_cell_small";
    return ZLKIT::GUI::Manager::Create<ShopCatalogItem>(path, root);
}

void ShopCatalogItem::OnCreate() {
    btnSelectButton->onClick.AddListener(this, [this] {
        // Calls a copy, so the callback may replace or clear onSelect while it runs. After
        // DisableButton there is none, and a click does nothing.
        if (const auto callback = onSelect) callback(catalog);
    });
}

std::string ShopCatalogItem::LimitText(const Common::ShopItemData& item) const {
    // The condition comes from the stored row, so catalog must be set before this is called; the
    // counts and the free text come from the item.
    switch (catalog->BuyLimitCondition) {
        case 1:
            return item.BuyLimitText;
        case 3:
            return TextTable::GetText("shop_condition_once");
        case 4:
            return TextTable::GetText("shop_condition_monthly", {item.BuyLimitCount});
        case 5:
            return TextTable::GetText("shop_condition_daily", {item.BuyLimitCount});
        case 6:
            return TextTable::GetText("shop_condition_period");
        default:
            return "";
    }
}

void ShopCatalogItem::SetItemCatalog(const Common::ShopItemData& item) {
    auto row = Util::Context::data().CatalogRepository().GetCatalogBase(item.CatalogId);
    if (!row) return;
    catalog = std::move(row);
    if (txtItemName) txtItemName->SetText(catalog->Name);
    const std::string limit = txtItemLimit ? LimitText(item) : "";
    if (txtItemLimit) txtItemLimit->SetText(limit);
    // An empty text hides the whole limit block, be it for a condition without a text or for a
    // cell without txtItemLimit.
    if (objLimitRoot) objLimitRoot->SetActive(!limit.empty());
    if (!catalog->BannerImageName.empty())
        Util::ImageResourceManager::LoadFromAB(catalog->BannerImageName + "_s.png", imgBanner);
    SetTerm(item.EndTimestamp);
}

void ShopCatalogItem::SetTerm(int64_t limitTime) {
    timeLimit = limitTime;
    // OnFrame writes as soon as this reaches 1, so the first text doesn't wait a second.
    calcTermInterval = 1;  // the next frame writes the text
    if (txtTerm) txtTerm->SetText("");
    if (objTermRoot) objTermRoot->SetActive(limitTime != 0);
}

void ShopCatalogItem::OnFrame() {
    // 0 stands for no deadline, and is also set once the time is up, so the expiry below is
    // handled a single time.
    if (timeLimit <= 0 || !txtTerm) return;
    calcTermInterval += Engine::Time::Delta();
    if (calcTermInterval < 1) return;
    calcTermInterval = 0;
    std::string left;
    // False means that there is time left; true leads to the expiry text and the locked button.
    if (!Util::Static::GetRemainTime(timeLimit, left)) {
        txtTerm->SetText(Util::Static::GetRemainModelTransfer(timeLimit));
        return;
    }
    txtTerm->SetText(TextTable::GetText("shop_expire"));
    timeLimit = 0;
    DisableButton();
}

void ShopCatalogItem::DisableButton() {
    btnSelectButton->SetInteractable(false);
    onSelect = nullptr;
}

}  // namespace Ivra::Scenes::Shop

REGISTER_COMPONENT(Ivra::Scenes::Shop::ShopCatalogItem)
VIEW_TEMPLATE("Prefabs/Shop/shop_cell_small", Ivra::Scenes::Shop::ShopCatalogItem)
VIEW_TEMPLATE("Prefabs/Shop/shop_cell_large", Ivra::Scenes::Shop::ShopCatalogItem)
VIEW_TEMPLATE("Prefabs/Shop/shop_cell_huge", Ivra::Scenes::Shop::ShopCatalogItem)
