/*
 * Builds a heading and slides it open or shut over its goods. A click flips the sign of arrowZ and
 * restarts the clock; OnFrame then works out the height from the time gone by and ends the move.
 * Cells should come through SetControlItem while it is closed, as each is hidden on arrival and
 * raises the height the slide aims at.
 */
#include "scenes/shop/ShopAccordionItem.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Shop {

ShopAccordionItem* ShopAccordionItem::Create(Engine::Transform* root, const std::string& title) {
    auto* const section = ZLKIT::GUI::Manager::Create<ShopAccordionItem>("Prefabs/Shop/shop_cell_accordion", root);
    section->btnSelectButton->onClick.AddListener(section, [section] { section->ExpandItemSize(); });
    section->txtTitle->SetText(title);
    return section;
}

void ShopAccordionItem::SetControlItem(ShopCatalogItem* cell, ShopCatalogItem::ShopItemType size) {
    // Indexed by ShopItemType: Small, Large, Huge. One Small and one Huge cell make the open
    // height 117 + 145 + 391 = 653.
    constexpr float kHeights[] = {145, 220, 391};
    controlItems.push_back(cell);
    itemSize += kHeights[static_cast<size_t>(size)];
    cell->gameObject->SetActive(false);
}

void ShopAccordionItem::ExpandItemSize() {
    if (isMoveExpand) return;
    arrowZ = -arrowZ;
    trsArrow->SetRotation(Engine::Quaternion::FromDegrees({0, 0, arrowZ}));
    isMoveExpand = true;
    moveTime = 0;
    // Opening shows the cells before the slide; closing hides the rest of them only after it.
    if (arrowZ < 0) ShowItems(true);
}

void ShopAccordionItem::OnFrame() {
    if (!isMoveExpand) return;
    moveTime += Engine::Time::Delta();
    const float ratio = std::min(moveTime / EXPAND_DURATION, 1.0f);
    const bool isOpening = arrowZ < 0;
    // Halfway through closing with one Small cell: 87 + (262 - 87) * 0.5 = 174.5.
    SetHeight(kClosedHeight + (itemSize - kClosedHeight) * (isOpening ? ratio : 1 - ratio));
    // The last one would stick out below.
    if (!isOpening && !controlItems.empty()) controlItems.back()->gameObject->SetActive(false);
    if (ratio < 1) return;
    isMoveExpand = false;
    if (!isOpening) ShowItems(false);
}

void ShopAccordionItem::SetHeight(float height) {
    Engine::Transform& place = *gameObject->transform;
    place.SetSize({place.Size().x, height});
}

void ShopAccordionItem::ShowItems(bool isShown) {
    for (const auto& cell : controlItems) cell->gameObject->SetActive(isShown);
}

}  // namespace Ivra::Scenes::Shop

REGISTER_COMPONENT(Ivra::Scenes::Shop::ShopAccordionItem)
VIEW_TEMPLATE("Prefabs/Shop/shop_cell_accordion", Ivra::Scenes::Shop::ShopAccordionItem)
