#include "scenes/cards/filter/detail/Scene.h"

#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/cards/filter/Names.h"
#include "scenes/common/webview_dialog/Scene.h"

namespace Ivra::Scenes::Common::CardFilter::SubWindow {

using TextTable = ZLKIT::Text::Manager;

void BtnView::SetData(FilterType type, int32_t value, bool isOn) {
    btn_type_id = 1 << value;
    toggle->SetOnSilently(isOn);
    toggle->onValueChanged.AddListener(this, [](bool) { SePlayer::Play(Sound::COMMON::SE_DECISION); });
    const std::string icon = IconOf(type, value);
    btnIcon->gameObject->SetActive(!icon.empty());
    btnName->gameObject->SetActive(icon.empty());
    if (icon.empty()) {
        btnName->SetText(NameOf(type, value));
    } else {
        Util::ImageResourceManager::LoadFromAB(icon, btnIcon);
    }
}

View* View::Create() {
    return CreateReady<View>("Prefabs/_Common/Dialog/filter_sub_window", [](View& view) {
        view.Setup({}, "", {}, Dialog::Size::Default, false, {});
        SetupButton(*view.btnDecide, "collection_filter_exec", view.onClickDecide);
        SetupButton(*view.btnAllSelect, "collection_filter_all", view.onClickAllSelect);
        SetupButton(*view.btnAllUnSelect, "collection_filter_reset", view.onClickAllUnSelect);
        view.btnHelp->onClick = [&view] {
            if (const auto callback = view.onClickHelp) callback();
        };
    });
}

void View::SetFilterType(FilterType type, int32_t chosen) {
    if (txtTitle) txtTitle->SetText(InOneLine(NameOf(type)));
    btnHelp->gameObject->SetActive(type == FilterType::SKILL_ATTACK);
    for (int32_t value = 0; value < FilterChoice::GetFilterButtonTypeCount(type); ++value) {
        if (FilterChoice::CheckDisplayFilterType(type, value))
            button.Instantiate(panel)->SetData(type, value, (chosen >> value & 1) != 0);
    }
}

void View::SelectAll(bool isOn) {
    for (const BtnView* each : Buttons()) each->toggle->SetOnSilently(isOn);
}

void Control::OnStart() {
    if (view_) return;
    View* view = View::Create();
    view_ = view;
    view->SetFilterType(Own<Model>().choice.filter_type, Own<Model>().choice.default_value);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    View& view = *OwnView<View>();
    view.onClickDecide = [this] { OnClickDecide(); };
    view.onClickAllSelect = [&view] { view.SelectAll(true); };
    view.onClickAllUnSelect = [&view] { view.SelectAll(false); };
    view.onClickHelp = [this] { OnClickHelp(); };
}

// What isn't shown stays as it was.
void Control::OnClickDecide() {
    int32_t chosen = Own<Model>().choice.default_value;
    for (const BtnView* button : OwnView<View>()->Buttons())
        chosen = button->toggle->IsOn() ? chosen | button->btn_type_id : chosen & ~button->btn_type_id;
    if (const auto& callback = Own<Model>().choice.callback) callback(chosen);
    OnClickClose();
}

void Control::OnClickHelp() {
    constexpr const char* kPage = "help_filter_attack";
    ZLKIT::Scene::Manager::AddScene(
        "Common.WebViewDialog",
        std::make_shared<WebViewDialog::Argument>(Util::Context::data().GetWebViewURLBase(kPage),
                                                  TextTable::GetText(kPage), true),
        {}, true);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().choice = *argument;
}

}  // namespace Ivra::Scenes::Common::CardFilter::SubWindow

REGISTER_COMPONENT(Ivra::Scenes::Common::CardFilter::SubWindow::BtnView)
REGISTER_COMPONENT(Ivra::Scenes::Common::CardFilter::SubWindow::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/filter_sub_window", Ivra::Scenes::Common::CardFilter::SubWindow::View)
REGISTER_SCENE(Ivra::Scenes::Common::CardFilter::SubWindow)
