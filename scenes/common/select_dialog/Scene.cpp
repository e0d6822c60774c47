#include "scenes/common/select_dialog/Scene.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::SelectDialog {

View* View::Create() {
    return CreateReady<View>("Prefabs/_Common/Dialog/select_dialog", [](View& view) { view.Setup(); });
}

void View::Setup() {
    Setup("", "", {}, Dialog::Size::Default, false, {});
    SetupButton(*btnDecide, "common_decide", onClickDecide);
}

void View::SetupSelectData(const std::string& title, const std::vector<std::string>& list, const Item& default_select,
                           SelectType type, const std::vector<std::string>& captions) {
    if (txtTitle) txtTitle->SetText(title);
    for (size_t i = 0; i < list.size(); ++i) {
        const std::string& item = list[i];
        Engine::SceneObject* copy =
            Engine::SceneObject::Instantiate(*SelectButtonOrigin->objRoot, transSelectButtonRoot);
        copy->name = item;
        copy->SetActive(true);
        auto* choice = copy->GetComponentInChildren<SelectButtonView>(true);
        choice->Setup(item, type, item == default_select);
        if (i < captions.size()) choice->ShowCaption(captions[i]);
        choice->onValueChanged = [this](const std::string& changed, bool isOn) {
            if (const auto callback = onValueChanged) callback(changed, isOn);
        };
    }
    SelectButtonOrigin->objRoot->SetActive(false);
    Engine::SceneObject::Destroy(SelectButtonOrigin->objRoot);
}

void Control::OnStart() {
    if (!view_) view_ = View::Create();
    Setup();
}

void Control::Setup() {
    const Choice& choice = Own<Model>().choice;
    select_data = choice.default_select;
    OwnView<View>()->SetupSelectData(choice.title, choice.select_data_list, choice.default_select, choice.select_type,
                                     choice.captions);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->onClickDecide = [this] { OnClickDecide(); };
    OwnView<View>()->onValueChanged = [this](const std::string& item, bool isOn) { OnValueChanged(item, isOn); };
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    OwnView<View>()->onClickDecide = nullptr;
    OwnView<View>()->onValueChanged = nullptr;
}

void Control::OnValueChanged(const std::string& item, bool isOn) {
    if (isOn) select_data = item;
}

void Control::OnClickDecide() {
    isDecide = true;
    OnClickClose();
}

void Control::OnOverrideDestroy() {
    if (const auto callback = Own<Model>().choice.callback; callback && isDecide) callback(select_data);
    DestroyView();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().choice = *argument;
}

}  // namespace Ivra::Scenes::Common::SelectDialog

REGISTER_COMPONENT(Ivra::Scenes::Common::SelectDialog::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/select_dialog", Ivra::Scenes::Common::SelectDialog::View)
REGISTER_SCENE(Ivra::Scenes::Common::SelectDialog)
