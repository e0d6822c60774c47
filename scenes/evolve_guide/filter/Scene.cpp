#include "scenes/evolve_guide/filter/Scene.h"

#include "data/cards/CardElement.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::EvolveInfoDialog::Filter {

namespace {

using Toggles = std::vector<Engine::Ref<Common::FilterToggle>>;

void SetToggleState(const Toggles& toggles, const std::vector<bool>& flags) {
    for (size_t i = 0; i < toggles.size(); ++i) toggles[i]->toggle->SetOnSilently(i < flags.size() && flags[i]);
}

std::vector<bool> StateOf(const Toggles& toggles) {
    std::vector<bool> flags;
    for (const auto& toggle : toggles) flags.push_back(toggle->toggle->IsOn());
    return flags;
}

}  // namespace

View* View::Create() {
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/_Common/UI/evolve_info_filter");
    view->Setup(ZLKIT::Text::Manager::GetText("evolve_info_filter_title"), "", {}, Dialog::Size::Default, false, {});
    SetupButton(*view->btnFilter, "gacha_choice_filter", view->onClickFilter);
    SetupButton(*view->btnReset, "gacha_choice_reset", view->onClickReset);
    // Elements that the player hasn't met yet.
    const auto& store = Util::Context::data();
    for (const auto& element : view->btnElements) {
        const auto which = static_cast<CardElement>(element->number);
        const bool isHidden = (which == CardElement::Mei && !store.IsDispMei()) ||
                              (which == CardElement::Heaven && !store.IsDispHeaven());
        element->gameObject->SetActive(!isHidden);
    }
    return view;
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create();
    view_ = view;
    const auto& argument = Own<Model>().argument;
    auto& elements = repository->EvolveFilterElement[argument->dialogStatus];
    auto& rarities = repository->EvolveFilterRarity[argument->dialogStatus];
    SetToggleState(view->btnElements, elements);
    SetToggleState(view->btnRarities, rarities);
    view->onClickReset = [view] {
        SetToggleState(view->btnElements, {});
        SetToggleState(view->btnRarities, {});
    };
    view->onClickFilter = [this, view, &elements, &rarities] {
        elements = StateOf(view->btnElements);
        rarities = StateOf(view->btnRarities);
        Own<Model>().closed = [callback = Own<Model>().argument->callback](int32_t) { callback(); };
        OnClickClose();
    };
}

}  // namespace Ivra::Scenes::Map::EvolveInfoDialog::Filter

REGISTER_COMPONENT(Ivra::Scenes::Map::EvolveInfoDialog::Filter::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/evolve_info_filter", Ivra::Scenes::Map::EvolveInfoDialog::Filter::View)
REGISTER_SCENE(Ivra::Scenes::Map::EvolveInfoDialog::Filter)
