#pragma once

#include <memory>
#include <vector>

#include "data/cards/ShopData.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/shop/ShopTool.h"

// The scene "Shop.CPShop": sells the currency. It opens over any screen, battles included; without an argument nobody
// waits for its end.
namespace Ivra::Scenes::Shop::CPShop {

namespace Dialog = Common::Dialog;
using CatalogPtr = std::shared_ptr<const Common::CatalogData>;

struct Argument : Engine::Boxed {
    explicit Argument(Dialog::Closed closed) : closed(std::move(closed)) {}
    Dialog::Closed closed;
};

// One product.
class CPShopItem : public Engine::Component {
public:
    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<Engine::Text> txtItemName, txtItemDesc, txtItemPrice, txtItemLimit;
    Engine::Ref<Engine::SceneObject> objLimitRoot;
    Engine::Ref<Engine::Button> btnSelectButton;
    RECORD(CPShopItem, imgIcon, txtItemName, txtItemDesc, txtItemPrice, txtItemLimit, objLimitRoot, btnSelectButton)

    static CPShopItem* Create(Engine::Transform* root, bool isLarge);
    void Show(const Common::CatalogData& catalog, const std::string& price);
};

class View : public Dialog::View {
public:
    std::function<void()> actionButtonClose, actionButtonLegal;
    std::function<void(const CatalogPtr& catalog)> onSelect;

    Engine::Ref<Engine::Transform> content;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> buttonClose, buttonLegal;
    Engine::Ref<Engine::SceneObject> noItemRoot, objIndicator;
    DERIVED_RECORD(View, Dialog::View, content, buttonClose, buttonLegal, noItemRoot, objIndicator)

    using Dialog::View::Setup;
    void Setup();
    void SetupCells(const std::vector<CatalogPtr>& catalogs);

private:
    std::vector<Engine::Ref<CPShopItem>> itemCells;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override;

private:
    void SetUIEnable(bool isEnabled);
    Engine::Routine RequestCatalogList();
    void SelectProduct(const CatalogPtr& catalog);
    void Buy(const CatalogPtr& catalog);
    void CallbackBuyProduct(const ShopTool::GachaResults& gachaResults);

    bool isListed_ = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Shop::CPShop

// The scene "Shop.CPShop.PurchaseThanks": thanks for the first purchase.
namespace Ivra::Scenes::Shop::CPShop::PurchaseThanks {

class View : public Dialog::View {
public:
    DERIVED_RECORD(View, Dialog::View)
};
class Control : public Dialog::Control {
public:
    void OnStart() override;
};
class Scene : public Dialog::Scene {};

}  // namespace Ivra::Scenes::Shop::CPShop::PurchaseThanks
