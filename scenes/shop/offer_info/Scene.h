#pragma once

#include <vector>

#include "data/cards/ShopData.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/shop/ShopCatalogItem.h"

// The scene "Shop.ShopOfferInfo": the offers that a purchase has opened. They are bought in the shop, not here.
namespace Ivra::Scenes::Shop::ShopOfferInfo {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    explicit Argument(std::vector<Common::ShopItemData> items) : items(std::move(items)) {}
    std::vector<Common::ShopItemData> items;
};

class Model : public Dialog::Model {
public:
    std::vector<Common::ShopItemData> items;
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnCancel;
    Engine::Ref<ShopCatalogItem> cellOrigin;  // what the rows are copies of
    Engine::Ref<Engine::Transform> cellRoot;
    Engine::Ref<Engine::ScrollView> scrollItemCell;
    DERIVED_RECORD(View, Dialog::View, btnCancel, cellOrigin, cellRoot, scrollItemCell)

    using Dialog::View::Setup;
    void Setup();
    void SetupCatalogList(const std::vector<Common::ShopItemData>& items);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Shop::ShopOfferInfo
