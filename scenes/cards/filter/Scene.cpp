#include "scenes/cards/filter/Scene.h"

#include "engine/base/Settings.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/cards/SortTool.h"
#include "scenes/cards/filter/detail/Scene.h"
#include "scenes/cards/filter/options/Scene.h"
#include "scenes/cards/filter/word/Scene.h"

namespace Ivra::Scenes::Common::CardFilter {

using ZLKIT::Scene::Manager;

void Control::OnStart() {
    if (view_) return;
    for (const auto& type : EnumInfoOf(FilterType{}).Members())
        choices[static_cast<FilterType>(type.value)] = FilterChoice::Load(static_cast<FilterType>(type.value));
    ViewTemp* view = ViewTemp::Create();
    view_ = view;
    view->SetupTabStatus(choices);
    view->UpdateOptionButtonStatus(FilterOption::IsAnyOn());
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    ViewTemp& view = *OwnView<ViewTemp>();
    view.onClickFilterBtn = [this](FilterType type) { OnClickFilterBtn(type); };
    view.onClickExecFilter = [this] { OnClickExecFilter(); };
    view.onClickResetFilter = [this] { OnClickResetFilter(); };
    view.onClickOption = [this] { OnClickOption(); };
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    if (!view_) return;
    ViewTemp& view = *OwnView<ViewTemp>();
    view.onClickFilterBtn = nullptr;
    view.onClickExecFilter = view.onClickResetFilter = view.onClickOption = nullptr;
}

void Control::Choose(FilterType type, int64_t choice) {
    choices[type] = choice;
    if (view_) OwnView<ViewTemp>()->UpdateTabStatus(choices);
}

void Control::OnClickFilterBtn(FilterType type) {
    switch (KindOf(type)) {
        case ButtonKind::Switch:
            return OnClickFilterBtnBasic(type);
        case ButtonKind::Chooser:
            return OpenSubWindow(type);
        case ButtonKind::Letters:
            return OpenInitialWindow(type);
    }
}

void Control::OnClickFilterBtnBasic(FilterType type) { Choose(type, choices[type] == 0 ? 1 : 0); }

void Control::OpenSubWindow(FilterType type) {
    const auto chosen = [self = Engine::Ref<Control>(this), type](int32_t activeButtonBit) {
        if (self) self->Choose(type, activeButtonBit);
    };
    const auto current = static_cast<int32_t>(choices[type]);
    Manager::AddScene("Common.CardFilter.SubWindow", std::make_shared<SubWindow::Argument>(type, current, chosen), {},
                      true);
}

void Control::OpenInitialWindow(FilterType type) {
    const auto chosen = [self = Engine::Ref<Control>(this), type](const std::vector<int32_t>& activeWordIdList) {
        if (self) self->Choose(type, FilterChoice::BitsOf(activeWordIdList));
    };
    Manager::AddScene(
        "Common.CardFilter.SubWindow.Word",
        std::make_shared<SubWindow::Word::Argument>(FilterChoice::GetTypeList(type, choices[type]), chosen), {}, true);
}

void Control::OnClickOption() {
    const auto changed = [self = Engine::Ref<Control>(this)] {
        if (self && self->view_) self->OwnView<ViewTemp>()->UpdateOptionButtonStatus(FilterOption::IsAnyOn());
    };
    Manager::AddScene("Common.CardFilter.FilterOption", std::make_shared<FilterOption::Argument>(changed), {}, true);
}

void Control::OnClickResetFilter() {
    for (auto& [type, choice] : choices) choice = 0;
    OwnView<ViewTemp>()->UpdateTabStatus(choices);
}

void Control::OnClickExecFilter() {
    for (const auto& [type, choice] : choices) FilterChoice::Store(type, choice);
    Engine::Settings::Flush();
    CardSort::SortTool::CreateCharaIconList(FilterConditionTool::DoSelect(), Own<Model>().check_mark_card_list);
    OnClickClose();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().check_mark_card_list = argument->check_mark_card_list;
    Own<Model>().closed = argument->closed;
}

}  // namespace Ivra::Scenes::Common::CardFilter

REGISTER_SCENE(Ivra::Scenes::Common::CardFilter)
