#pragma once

#include <functional>
#include <string>

#include "engine/assets/Template.h"
#include "engine/ui/Text.h"
#include "scenes/common/dialog/Scene.h"
#include "widgets/CheckButton.h"

// The scene "Common.CardFilter.FilterOption": how closely the filter looks at cards. Each change counts at once,
// whatever becomes of the filter below.
namespace Ivra::Scenes::Common::CardFilter::FilterOption {

bool IsAnyOn();

struct Argument : Engine::Boxed {
    explicit Argument(std::function<void()> UpdateStatus) : UpdateStatus(std::move(UpdateStatus)) {}

    std::function<void()> UpdateStatus;  // called when the dialog closes
};

class Model : public Dialog::Model {
public:
    std::function<void()> UpdateStatus;
};

class FilterOptionCellView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> optionTitle;
    Engine::Ref<CheckButton> checkButton;
    RECORD(FilterOptionCellView, optionTitle, checkButton)

    // `key` names the stored option.
    void Setup(const std::string& title, const std::string& key);
};

class View : public Dialog::View {
public:
    Engine::TemplateOf<FilterOptionCellView> filterOptionCell;
    Engine::Ref<Engine::Transform> cellRoot;
    DERIVED_RECORD(View, Dialog::View, filterOptionCell, cellRoot)

    static View* Create();
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnClosed(int32_t index) override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::CardFilter::FilterOption
