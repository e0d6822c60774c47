#include "scenes/tutorial/clear/Scene.h"

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Tutorial::Clear {

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Map/stage_clear_15", [](View& view) { view.Setup(); }, "Tutorial");
}

void View::Setup() {
    Setup(std::nullopt, "", {}, Common::Dialog::Size::Default, {});
    closeBtn->onClick.AddListener(this, [this] {
        if (const auto callback = onClickClose) callback();
    });
    StartRoutine(Util::ImageResourceManager::LoadTextureFromAB(bgImg, "stage_tips_image_000.png"));
}

void Control::OnStart() {
    if (!view_) view_ = View::Create();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    model_->closed = argument->closed;
}

}  // namespace Ivra::Scenes::Tutorial::Clear

REGISTER_COMPONENT(Ivra::Scenes::Tutorial::Clear::View)
VIEW_TEMPLATE("Prefabs/Map/stage_clear_15", Ivra::Scenes::Tutorial::Clear::View)
REGISTER_SCENE(Ivra::Scenes::Tutorial::Clear)
