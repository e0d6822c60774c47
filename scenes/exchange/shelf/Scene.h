#pragma once

#include <memory>
#include <vector>

#include "data/util/DayWatch.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/exchange/Argument.h"
#include "scenes/exchange/shelf/ExchangeCellView.h"
#include "scenes/settings/Items.h"

// The scene "Map.Exchange": what one shop offers. After an exchange it tells what came of it, and fetches the catalogue
// anew.
namespace Ivra::Scenes::Map::Exchange {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    int32_t shopId_ = 0;
    CatalogType exchangeShopType_ = CatalogType::Default;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Text> txtTerm, _noItemText;
    Engine::Ref<Engine::Image> bannerImage;
    Engine::Ref<Engine::SceneObject> goDropItemList;  // what the player has of the items that the shop takes
    Engine::Ref<Engine::Transform> horizontalLayoutItems;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> filterBtn;
    Engine::Ref<Engine::SceneObject> imgFilterBtnOn;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> _reuseScroll;
    Engine::TemplateOf<ExchangeCellView> cell;
    Engine::TemplateOf<Setting::ItemList::ItemView> item;
    DERIVED_RECORD(View, Dialog::View, txtTerm, _noItemText, bannerImage, goDropItemList, horizontalLayoutItems,
                   filterBtn, imgFilterBtnOn, _reuseScroll, cell, item)

    static View* Create();
    void SetupUseItem(const Items& purse, int64_t end);
    void SetUserItems(const Items& purse);
    void SetupBanner(int32_t bannerId);
    void SetFilterButtonImage();
    // The list stays where it was.
    void SetupItemCell(size_t count);
    void ScrollToTop();
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void OnOverrideDestroy() override;

protected:
    void OnFrame() override;

private:
    using AnswerPtr = std::shared_ptr<Http::Exchange::ExchangeExecResponse>;

    void RequestExchangeCatalogList();
    void ShowCatalog(const ExchangeCatalogResponseWork& catalog);
    void SetUpFilter();
    void OnReuseScrollEvent(size_t index, ExchangeCellView& cell);
    void OnClickFilter();
    // What was received, and then what found no room.
    Engine::Routine ReceiveItems(AnswerPtr answer);

    std::vector<OfferPtr> catalogList_, filterList_;  // all offers, and those that the player wants to see
    std::vector<int32_t> UserCardIdList;              // see UserCardIds
    Items userItems_;
    AnswerPtr exchangeRes_;  // waits to be shown until no dialog covers the catalogue
    Util::DayWatch day_;     // some limits begin anew each day
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Exchange
