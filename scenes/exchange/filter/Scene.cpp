#include "scenes/exchange/filter/Scene.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::Exchange::Filter {

View* View::Create() {
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Map/Exchange/exchange_filter");
    view->Setup(ZLKIT::Text::Manager::GetText("evolve_info_filter_title"), "", {}, Dialog::Size::Default, false, {});
    SetupButton(*view->_btnFilter, "gacha_choice_filter", view->_onClickFilter);
    SetupButton(*view->_btnReset, "gacha_choice_reset", view->_onClickReset);
    for (Engine::Toggle* toggle : view->CardToggles()) {
        toggle->onValueChanged.AddListener(view, [view](bool isOn) {
            if (isOn) view->_toggleIsItem->SetOn(false);
        });
    }
    view->_toggleIsItem->onValueChanged.AddListener(view, [view](bool isOn) {
        if (!isOn) return;
        for (Engine::Toggle* toggle : view->CardToggles()) toggle->SetOn(false);
    });
    return view;
}

std::vector<Engine::Toggle*> View::CardToggles() const {
    std::vector<Engine::Toggle*> toggles{_toggleIsHave};
    for (const auto& element : _btnElements) toggles.push_back(element->toggle);
    for (const auto& race : _btnRaces) toggles.push_back(race->toggle);
    return toggles;
}

void View::SetExchangeFilterData(const ExchangeFilterData& filter) {
    for (const auto& element : _btnElements)
        element->toggle->SetOn(filter.IsCardElement(static_cast<CardElement>(element->number)));
    for (const auto& race : _btnRaces) race->toggle->SetOn(filter.IsCardRace(static_cast<CardRace>(race->number)));
    _toggleIsHave->SetOn(filter.IsNotHaveCard);
    _toggleIsItem->SetOn(filter.IsItemOnly);
}

void View::UpdateExchangeFilterData(ExchangeFilterData& filter) const {
    for (const auto& element : _btnElements)
        filter.SetElementStatus(static_cast<CardElement>(element->number), element->toggle->IsOn());
    for (const auto& race : _btnRaces)
        filter.SetCardRaceStatus(static_cast<CardRace>(race->number), race->toggle->IsOn());
    filter.IsNotHaveCard = _toggleIsHave->IsOn();
    filter.IsItemOnly = _toggleIsItem->IsOn();
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create();
    view_ = view;
    auto& filter = Util::Context::data().ExchangeFilterData();
    view->SetExchangeFilterData(filter);
    view->_onClickReset = [view] { view->SetExchangeFilterData({}); };
    view->_onClickFilter = [this, view, &filter] {
        view->UpdateExchangeFilterData(filter);
        OnClickClose();
    };
}

}  // namespace Ivra::Scenes::Map::Exchange::Filter

REGISTER_COMPONENT(Ivra::Scenes::Map::Exchange::Filter::View)
VIEW_TEMPLATE("Prefabs/Map/Exchange/exchange_filter", Ivra::Scenes::Map::Exchange::Filter::View)
REGISTER_SCENE(Ivra::Scenes::Map::Exchange::Filter)
