#include "scenes/shell/update_info/Scene.h"

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"

namespace Ivra::Scenes::Map::UpdateInfoDialog {

using TextTable = ZLKIT::Text::Manager;

void View::Setup(const std::string& message) {
    Setup(TextTable::GetText("map_update_info_title"), "", {}, Dialog::Size::Default, true, true, {});
    bottomText->SetText(message);
    Util::ImageResourceManager::LoadFromAB("home_asset_update_001.png", imgBanner);
}

void Control::OnStart() {
    if (view_) return;
    const Model& model = Own<Model>();
    view_ = View::CreateReady<View>("Prefabs/_Common/Dialog/update_info_dialog",
                                    [&model](View& view) { view.Setup(model.msg); });
    OwnView<View>()->btnBanner->onClick.AddListener(this, [url = model.url] {
        ZLKIT::Scene::Manager::AddScene("Common.WebViewDialog",
                                        std::make_shared<Common::WebViewDialog::Argument>(
                                            url, TextTable::GetText("common_homebanner_title"), true));
    });
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.msg = argument->message;
    model.url = argument->url;
    model.closed = [closed = argument->callbackCloseDialog](int32_t) {
        if (closed) closed();
    };
}

}  // namespace Ivra::Scenes::Map::UpdateInfoDialog

REGISTER_COMPONENT(Ivra::Scenes::Map::UpdateInfoDialog::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/update_info_dialog", Ivra::Scenes::Map::UpdateInfoDialog::View)
REGISTER_SCENE(Ivra::Scenes::Map::UpdateInfoDialog)
