/*
 * Declares the dialog that is opened with a CandidateFilter and a callback for the filter agreed
 * on. ReceiveArgument puts the Argument into the Model, where the Control finds it; the View takes
 * a filter through Show and gives one back through Chosen.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/lottery/choice/filter/CandidateFilter.h"
#include "widgets/FilterToggle.h"

// The dialog "GachaList.Choice.Filter": which candidates of a lottery the player wants to see.
namespace Ivra::Scenes::GachaList::Choice::Filter {

struct Argument : Engine::Boxed {
    using Finished = std::function<void(const CandidateFilter&)>;
    // Both are taken by value and moved in, so the argument holds its own filter, apart from the
    // opener's.
    Argument(CandidateFilter filter, Finished onFinished)
        : filter(std::move(filter)), onFinished(std::move(onFinished)) {}

    CandidateFilter filter;
    Finished onFinished;  // only when he has agreed
};

class Model : public Common::Dialog::Model {
public:
    // Null until ReceiveArgument has filled it, so nothing may read the filter before that.
    std::shared_ptr<Argument> argument;
};

class View : public Common::Dialog::View {
public:
    std::vector<Engine::Ref<Common::FilterToggle>> elements, races;
    Engine::Ref<Engine::Toggle> toggleIsHave;  // only those whom he doesn't have
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnFilter, btnReset;
    DERIVED_RECORD(View, Common::Dialog::View, elements, races, toggleIsHave, btnFilter, btnReset)

    static View* Create(const CandidateFilter& filter);
    void Show(const CandidateFilter& filter);
    CandidateFilter Chosen() const;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { Own<Model>().argument = argument; }
};

}  // namespace Ivra::Scenes::GachaList::Choice::Filter
