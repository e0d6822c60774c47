#pragma once

#include <vector>

#include "scenes/shop/ShopCatalogItem.h"

namespace Ivra::Scenes::Shop {

// A heading of the shop, which opens and closes the goods below it.
class ShopAccordionItem : public Engine::Component {
public:
    Engine::Ref<Engine::Button> btnSelectButton;
    Engine::Ref<Engine::Text> txtTitle;
    Engine::Ref<Engine::SceneObject> objNew;
    Engine::Ref<Engine::Transform> trsArrow;
    RECORD(ShopAccordionItem, btnSelectButton, txtTitle, objNew, trsArrow)

    static ShopAccordionItem* Create(Engine::Transform* root, const std::string& title);

    // Goods belong to it as long as it lives; they are hidden until it opens.
    void SetControlItem(ShopCatalogItem* cell, ShopCatalogItem::ShopItemType size);
    void DispNewBadge(bool isShown) { objNew->SetActive(isShown); }
    bool IsEmpty() const { return controlItems.empty(); }
    // Opens or closes it, unless it is just doing so.
    void ExpandItemSize();

protected:
    void OnFrame() override;

private:
    static constexpr float EXPAND_DURATION = 0.15f;
    static constexpr float kClosedHeight = 87;

    void SetHeight(float height);
    void ShowItems(bool isShown);

    std::vector<Engine::Ref<ShopCatalogItem>> controlItems;
    float itemSize = 117;  // its height when it is open
    float arrowZ = 90;     // below 0: open, or opening
    float moveTime = 0;
    bool isMoveExpand = false;
};

}  // namespace Ivra::Scenes::Shop
