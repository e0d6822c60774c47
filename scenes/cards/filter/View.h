#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "scenes/cards/conditions/Choices.h"
#include "scenes/cards/filter/AccordionItem.h"
#include "scenes/common/dialog/View.h"

namespace Ivra::Scenes::Common::CardFilter {

// All choices of the dialog, as they would be stored.
using Choices = std::map<FilterType, int64_t>;

// A button that is on while something is chosen with it.
class FilterBtnView : public Engine::Component {
public:
    Engine::Ref<Engine::Button> btn;
    Engine::Ref<Engine::SceneObject> objOnBtnBackground;
    Engine::Ref<Engine::Text> text;  // with what is chosen, where that is more than the button itself
    Engine::Ref<Engine::Image> image;
    RECORD(FilterBtnView, btn, objOnBtnBackground, text, image)

    std::function<void(FilterType)> onClick;

    void Init(FilterType type);
    FilterType GetFilterType() const { return filterType; }
    void SetFilterStatus(int64_t choice);
    bool GetFilterStatus() const { return filter_status; }

private:
    FilterType filterType{};
    bool filter_status = false;
};

// Which buttons lie in a row of the template.
class FilterBtnInspector : public Engine::Component {
public:
    std::vector<FilterType> filter_types;
    RECORD(FilterBtnInspector, filter_types)
};

// Six tabs of buttons. It keeps no choices: it shows those that it is given.
class ViewTemp : public Dialog::View {
public:
    std::function<void(FilterType)> onClickFilterBtn;
    std::function<void()> onClickExecFilter, onClickResetFilter, onClickOption;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnFilter, btnAllClear, btnOption;
    Engine::Ref<Engine::SceneObject> imgOption;  // an option is on
    Engine::TemplateOf<FilterBtnView> original;
    std::vector<Engine::Ref<AccordionItem>> tabs;
    DERIVED_RECORD(ViewTemp, Dialog::View, btnFilter, btnAllClear, btnOption, imgOption, original, tabs)

    static ViewTemp* Create();
    void Setup();
    // Opens the tabs in which something is chosen, or the first.
    void SetupTabStatus(const Choices& choices);
    void UpdateTabStatus(const Choices& choices);
    void UpdateOptionButtonStatus(bool isOn) { imgOption->SetActive(isOn); }

private:
    using Dialog::View::Setup;
};

}  // namespace Ivra::Scenes::Common::CardFilter
