#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "scenes/cards/conditions/Choices.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Common.CardFilter.SubWindow": the values that one button of the filter offers, each a toggle.
namespace Ivra::Scenes::Common::CardFilter::SubWindow {

struct Choice {
    FilterType filter_type{};
    int32_t default_value = 0;              // a bit for each value
    std::function<void(int32_t)> callback;  // only once the player has decided
};

struct Argument : Engine::Boxed, Choice {
    Argument(FilterType type, int32_t chosen, std::function<void(int32_t)> callback)
        : Choice{type, chosen, std::move(callback)} {}
};

class Model : public Dialog::Model {
public:
    Choice choice;
};

class BtnView : public Engine::Component {
public:
    Engine::Ref<Engine::Toggle> toggle;
    Engine::Ref<Engine::Text> btnName;
    Engine::Ref<Engine::Image> btnIcon;
    RECORD(BtnView, toggle, btnName, btnIcon)

    int32_t btn_type_id = 0;  // the value's bit

    void SetData(FilterType type, int32_t value, bool isOn);
};

class View : public Dialog::View {
public:
    std::function<void()> onClickDecide, onClickAllSelect, onClickAllUnSelect, onClickHelp;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnDecide, btnAllSelect, btnAllUnSelect;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnHelp;
    Engine::TemplateOf<BtnView> button;
    Engine::Ref<Engine::Transform> panel;
    DERIVED_RECORD(View, Dialog::View, btnDecide, btnAllSelect, btnAllUnSelect, btnHelp, button, panel)

    static View* Create();
    void SetFilterType(FilterType type, int32_t chosen);
    std::vector<BtnView*> Buttons() const { return panel->gameObject->GetComponentsInChildren<BtnView>(); }
    void SelectAll(bool isOn);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;

private:
    void OnClickDecide();
    void OnClickHelp();
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::CardFilter::SubWindow
