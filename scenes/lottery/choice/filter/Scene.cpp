#include "scenes/lottery/choice/filter/Scene.h"

#include <algorithm>
#include <array>

#include "data/cards/CardData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::GachaList::Choice {

using Common::CardFilter::FilterConditionTool;
using TextTable = ZLKIT::Text::Manager;

// Of several choices of one kind, one has to fit.
bool CandidateFilter::Fits(const Common::CardData& card, bool isOwned) const {
    if (isOwned && choices.contains(Type::OTHER_NOT_POSSESSION)) return false;
    const auto fitsKind = [&](Type first, Type last) {
        const auto from = choices.lower_bound(first), to = choices.upper_bound(last);
        return from == to || std::any_of(from, to, [&card](Type type) { return FilterConditionTool::Fits(card, type); });
    };
    return fitsKind(Type::FIRE, Type::HEAVEN) && fitsKind(Type::GOD, Type::MATERIAL);
}

namespace Filter {

View* View::Create(const CandidateFilter& filter) {
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Gacha/GachaSelect/gacha_select_filter");
    view->Setup(TextTable::GetText("evolve_info_filter_title"), "", {}, Common::Dialog::Size::Default, false, {});
    for (const auto& toggle : view->toggles) {
        toggle->Init();
        toggle->toggle->SetOnSilently(filter.choices.contains(toggle->filterType));
    }
    return view;
}

CandidateFilter View::Chosen() const {
    CandidateFilter filter;
    for (const auto& toggle : toggles) {
        if (toggle->toggle->IsOn()) filter.choices.insert(toggle->filterType);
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
    view->btnReset->Setup(TextTable::GetText("gacha_choice_reset"), [view] {
        for (const auto& toggle : view->toggles) toggle->toggle->SetOnSilently(false);
    });
}

}  // namespace Filter
}  // namespace Ivra::Scenes::GachaList::Choice

REGISTER_COMPONENT(Ivra::Scenes::GachaList::Choice::Filter::View)
VIEW_TEMPLATE("Prefabs/Gacha/GachaSelect/gacha_select_filter", Ivra::Scenes::GachaList::Choice::Filter::View)
REGISTER_SCENE(Ivra::Scenes::GachaList::Choice::Filter)
