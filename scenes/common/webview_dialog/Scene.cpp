#include "scenes/common/webview_dialog/Scene.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Browser.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Common::WebViewDialog {

View* View::Create(const std::string& title, float dlgFlame_height, float webView_hight, bool is_close, bool is_wall) {
    const auto setUp = [&](View& view) { view.Setup(title, dlgFlame_height, webView_hight, is_close, is_wall); };
    return CreateReady<View>("Prefabs/_Common/Dialog/webview_dialog", setUp, "WebViewDialog");
}

void View::Setup(const std::string& title, float dlgFlame_height, float webView_hight, bool is_close, bool is_wall) {
    Setup(title, "", {}, Dialog::Size::Default, true, is_close, {});
    if (dlgFlame_height != 0 && dlgFlame) dlgFlame->SetSize({dlgFlame->Size().x, dlgFlame_height});
    if (objCloseButton) objCloseButton->SetActive(is_close);
    if (webView_hight != 0 && transformWebView) {
        transformWebView->SetOffsets({transformWebView->OffsetMin().x, webView_hight}, transformWebView->OffsetMax());
    }
    wall->SetWallEnable(is_wall);
    if (btnOpen) btnOpen->onClick = [this] { webView->OpenInBrowser(); };
    if (!btnQuit) return;
    btnQuit->onClick = [this] { webView->Close(); };
    btnQuit->gameObject->SetActive(!is_close);
}

void View::PlayWebView(const std::string& url, std::function<void()> callback) {
    if (Flame) Flame->gameObject->SetActive(true);
    if (btnOpen) btnOpen->gameObject->SetActive(!IVKT::Common::Browser::IsOfGame(url));
    FillFreeRoom();
    webView->Setup(url, std::move(callback));
}

// Without buttons the page reaches down to the dialog's end.
void View::FillFreeRoom() {
    constexpr float kMargin = 24;
    const auto isShown = [](const auto& button) { return button && button->gameObject->IsActiveSelf(); };
    if (isShown(btnOpen) || isShown(btnQuit)) return;
    Engine::Transform& room = *webView->transform;
    room.SetOffsets({room.OffsetMin().x, kMargin}, room.OffsetMax());
}

void View::HideWebView() {
    if (Flame) Flame->gameObject->SetActive(false);
    webView->Hide();
}

void Control::OnStart() {
    const Model& model = Own<Model>();
    if (!view_) view_ = View::Create(model.title.value_or(""), 0, 0, model.is_close, true);
    Setup();
}

void Control::Setup() {
    OwnView<View>()->PlayWebView(Own<Model>().url, [this] { CallbackCloseWebView(); });
}

void Control::CallbackCloseWebView() {
    if (Own<Model>().is_close) {
        OnClickClose();
    } else {
        Util::Context::ApplicationQuit({});
    }
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.url = argument->url;
    model.title = argument->title;
    model.is_close = argument->is_close;
    if (argument->closed) model.closed = [closed = argument->closed](int32_t) { closed(); };
}

void OpenPage(const std::string& page, const std::string& title, std::function<void()> closed) {
    ZLKIT::Scene::Manager::AddScene(
        "Common.WebViewDialog",
        std::make_shared<Argument>(Util::Context::data().GetWebViewURLBase(page), title, true, std::move(closed)));
}

void OpenHelp(const std::string& page) { OpenPage(page, ZLKIT::Text::Manager::GetText(page)); }

}  // namespace Ivra::Scenes::Common::WebViewDialog

REGISTER_COMPONENT(Ivra::Scenes::Common::WebViewDialog::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/webview_dialog", Ivra::Scenes::Common::WebViewDialog::View)
REGISTER_SCENE(Ivra::Scenes::Common::WebViewDialog)
