#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/util/DayWatch.h"
#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/events/list/Argument.h"
#include "scenes/events/list/EventCellView.h"
#include "scenes/events/list/TrialList.h"
#include "scenes/exchange/shops/ExchangeBannerView.h"

// The overlay "Map.EventListDialog": three pages of what there is beside the story. Events lead to their maps, lists
// and explanations; trials to their quests; shops to the exchange.
namespace Ivra::Http::Exchange {
struct ExchangeShop;
}

namespace Ivra::Scenes::Map::EventListDialog {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    EventListType type_{};
    bool listUnplayableTrials_ = false;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Toggle> tabEvent, tabTrial, tabExchange;
    Engine::Ref<Engine::SceneObject> viewEvent, viewTrial, viewExchange;
    Engine::Ref<Engine::Transform> contentEvent, contentExchange;
    Engine::Ref<Engine::SceneObject> txtNoEvent, txtNoShop;
    Engine::Ref<Engine::Button> btnHelp, btnTrialCycle;
    Engine::Ref<Engine::SceneObject> cycleBadge, objTrialPointInfo;
    Engine::Ref<TrialList> trialList;
    DERIVED_RECORD(View, Dialog::View, tabEvent, tabTrial, tabExchange, viewEvent, viewTrial, viewExchange,
                   contentEvent, contentExchange, txtNoEvent, txtNoShop, btnHelp, btnTrialCycle, cycleBadge,
                   objTrialPointInfo, trialList)

    static View* Create();
    using Dialog::View::Setup;
    void Setup();
    void ShowPage(EventListType page);
    // Notes the cards' pictures that only this list has loaded; they go with it.
    static void RemoveSpriteCheck();
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void OnClickClose() override;
    void OnOverrideDestroy() override;
    void Setup() override;

    // Leads from a trial to its quests, also for other screens. Nothing happens while it has none.
    static void OnClickTrial(const std::shared_ptr<Http::Event::EventInfo>& trialData);
    // Whether there is anything behind a banner now.
    static bool IsEventOpen(int32_t bannerId);

protected:
    void OnFrame() override;

private:
    void ShowPage(EventListType page);
    void OnClickHelp() const;
    // What runs now, and how far the player is in it.
    static void RequestStage(std::function<void()> done);
    void SetupEvent();
    static void OnClickEventCellTrial(const std::shared_ptr<Common::EventData>& eventData);
    void OnClickTower();
    void RequestExchangeShopList();
    void SetupExchange(const std::vector<std::shared_ptr<Http::Exchange::ExchangeShop>>& shop_list);
    void ReSetupExchange();
    void SetTrialCycleBadge();
    void ResetSaveStatus();

    EventListType page_{};
    bool hasTrials_ = false, hasShops_ = false;  // the page has been filled
    Util::DayWatch day_;                         // some trials are entered so many times a day
    std::vector<Engine::Ref<EventCellView>> eventCells_;
    std::vector<Engine::Ref<Exchange::ExchangeBannerView>> exchangeCells_;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().type_ = argument->type_;
        Own<Model>().listUnplayableTrials_ = argument->listUnplayableTrials_;
    }
};

}  // namespace Ivra::Scenes::Map::EventListDialog
