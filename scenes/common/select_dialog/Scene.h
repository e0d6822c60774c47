#pragma once

#include <optional>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/common/select_dialog/SelectButtonView.h"

// The scene "Common.SelectDialog": one choice out of several. The caller gets it only when the player has decided.
namespace Ivra::Scenes::Common::SelectDialog {

// A text, or the name of a picture.
using Item = std::optional<std::string>;
using Chosen = std::function<void(const Item& item)>;

struct Choice {
    std::string title;
    std::vector<std::string> select_data_list;
    Item default_select;
    SelectType select_type = SelectType::Text;
    Chosen callback;
    std::vector<std::string> captions;  // of pictures that don't speak for themselves
};

struct Argument : Engine::Boxed, Choice {
    Argument(std::string title, std::vector<std::string> select_data_list, Item default_select, SelectType select_type,
             Chosen callback, std::vector<std::string> captions = {})
        : Choice{std::move(title), std::move(select_data_list), std::move(default_select),
                 select_type,      std::move(callback),         std::move(captions)} {}
};

class Model : public Dialog::Model {
public:
    Choice choice;
};

class View : public Dialog::View {
public:
    std::function<void()> onClickDecide;
    std::function<void(const std::string& item, bool isOn)> onValueChanged;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnDecide;
    Engine::Ref<SelectButtonView> SelectButtonOrigin;  // what the choices are copies of
    Engine::Ref<Engine::Transform> transSelectButtonRoot;
    DERIVED_RECORD(View, Dialog::View, btnDecide, SelectButtonOrigin, transSelectButtonRoot)

    static View* Create();
    using Dialog::View::Setup;
    void Setup();
    void SetupSelectData(const std::string& title, const std::vector<std::string>& list, const Item& default_select,
                         SelectType type, const std::vector<std::string>& captions = {});
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void Setup() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    void OnClickDecide();
    void OnValueChanged(const std::string& item, bool isOn);

    Item select_data;
    bool isDecide = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::SelectDialog
