#include "scenes/shell/info/Scene.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::InfoDialog {

void Control::OnInit() {
    WebViewDialog::Control::OnInit();
    Model& model = Own<Model>();
    model.title = ZLKIT::Text::Manager::GetText("info_title");
    model.url = Util::Context::data().GetWebViewURLBase("info_top");
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Common::Dialog::Argument> argument) {
    prevSceneId_ = prevSceneId;
    model_->closed = argument->closed;
}

}  // namespace Ivra::Scenes::Map::InfoDialog

REGISTER_SCENE(Ivra::Scenes::Map::InfoDialog)
