#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
struct CatalogData;
struct ShopItemData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Shop {

// One of the shop's goods: its banner, its price, how many the player may buy, and how long it can still be had.
class ShopCatalogItem : public Engine::Component {
public:
    enum class ShopItemType : int32_t { Small, Large, Huge };
    using CatalogPtr = std::shared_ptr<const Common::CatalogData>;

    Engine::Ref<Engine::Image> imgBanner;
    Engine::OptionalRef<Engine::SceneObject> objTermRoot, objLimitRoot;
    Engine::OptionalRef<Engine::Text> txtTerm, txtItemLimit, txtItemName;
    Engine::Ref<Engine::Text> txtItemPrice;
    Engine::Ref<Engine::Button> btnSelectButton;
    Engine::Ref<Engine::SceneObject> objNew, objRecommend;
    RECORD(ShopCatalogItem, imgBanner, objTermRoot, objLimitRoot, txtTerm, txtItemLimit, txtItemName, txtItemPrice,
           btnSelectButton, objNew, objRecommend)

    static ShopCatalogItem* Create(Engine::Transform* root, ShopItemType size);

    // Goods that the master doesn't know change nothing.
    void SetItemCatalog(const Common::ShopItemData& item);
    // In milliseconds since 1970; 0 for goods that stay.
    void SetTerm(int64_t limitTime);
    void SetItemPrice(const std::string& price) { txtItemPrice->SetText(price); }
    void SetSelectCallback(std::function<void(const CatalogPtr&)> callback) { onSelect = std::move(callback); }
    void DispNewBadge(bool isShown) { objNew->SetActive(isShown); }
    void DispRecommendBadge(bool isShown) { objRecommend->SetActive(isShown); }
    void DisableButton();

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    std::string LimitText(const Common::ShopItemData& item) const;

    std::function<void(const CatalogPtr&)> onSelect;
    CatalogPtr catalog;
    int64_t timeLimit = 0;
    float calcTermInterval = 0;  // seconds since the text was written
};

}  // namespace Ivra::Scenes::Shop
