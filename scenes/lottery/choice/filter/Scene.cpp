#include "scenes/lottery/choice/filter/Scene.h"

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::GachaList::Choice {

using TextTable = ZLKIT::Text::Manager;

bool CandidateFilter::Fits(const Common::CardData& card, bool isOwned) const {
    const Http::Card::CardBase& row = *card.master();
    return !(isOwned && isUnpossessOnly) && (elements.empty() || elements.contains(row.element)) &&
           (races.empty() || races.contains(row.species));
}

namespace Filter {

View* View::Create(const CandidateFilter& filter) {
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Gacha/GachaSelect/gacha_select_filter");
    view->Setup(TextTable::GetText("evolve_info_filter_title"), "", {}, Common::Dialog::Size::Default, false, {});
    view->Show(filter);
    return view;
}

void View::Show(const CandidateFilter& filter) {
    for (const auto& toggle : elements) toggle->toggle->SetOnSilently(filter.elements.contains(toggle->number));
    for (const auto& toggle : races) toggle->toggle->SetOnSilently(filter.races.contains(toggle->number));
    toggleIsHave->SetOnSilently(filter.isUnpossessOnly);
}

CandidateFilter View::Chosen() const {
    CandidateFilter filter{.isUnpossessOnly = toggleIsHave->IsOn()};
    for (const auto& toggle : elements) {
        if (toggle->toggle->IsOn()) filter.elements.insert(toggle->number);
    }
    for (const auto& toggle : races) {
        if (toggle->toggle->IsOn()) filter.races.insert(toggle->number);
    }
    return filter;
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create(Own<Model>().argument->filter);
    view_ = view;
    view->btnFilter->Setup(TextTable::GetText("gacha_choice_filter"), [this, view] {
        Own<Model>().closed = [finished = Own<Model>().argument->onFinished, chosen = view->Chosen()](int32_t) {
            finished(chosen);
        };
        view->Close(0);
    });
    view->btnReset->Setup(TextTable::GetText("gacha_choice_reset"), [view] { view->Show({}); });
}

}  // namespace Filter
}  // namespace Ivra::Scenes::GachaList::Choice

REGISTER_COMPONENT(Ivra::Scenes::GachaList::Choice::Filter::View)
VIEW_TEMPLATE("Prefabs/Gacha/GachaSelect/gacha_select_filter", Ivra::Scenes::GachaList::Choice::Filter::View)
REGISTER_SCENE(Ivra::Scenes::GachaList::Choice::Filter)
