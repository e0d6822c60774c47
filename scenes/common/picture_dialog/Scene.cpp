#include "scenes/common/picture_dialog/Scene.h"

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::PictureDialog {

using Util::ImageResourceManager;

View* View::Create() {
    return CreateReady<View>("Prefabs/_Common/Dialog/picture_dialog", [](View& view) { view.Setup(); });
}

void View::Setup() {
    SetupWall();
    animEvent->onEvent = [this](int32_t param) { OnAnimetionEvent(param); };
    PlayEntry();
}

void View::SetUp(const Picture& shown) {
    _touchInfoImage->gameObject->SetActive(false);
    const Engine::Ref<View> self = this;
    if (!shown.touchInfoImageName.empty()) {
        // Loading hides the picture and shows it in the end, whether the wait is over or not.
        isHintLoading_ = true;
        ImageResourceManager::LoadFromAB(shown.touchInfoImageName, _touchInfoImage, [self] {
            if (!self) return;
            self->isHintLoading_ = false;
            self->ShowHint();
        });
    }
    ImageResourceManager::LoadFromAB(shown.pictureName, _picture, [self, seconds = shown.waitDuration] {
        if (self) self->StartRoutine(self->AllowClosing(seconds));
    });
}

Engine::Routine View::AllowClosing(float seconds) {
    co_await Engine::Seconds{seconds};
    _button->onClick.AddListener(this, [this] {
        if (const auto callback = onClickClose) callback();
    });
    isWaitOver_ = true;
    ShowHint();
}

void View::ShowHint() { _touchInfoImage->gameObject->SetActive(isWaitOver_ && !isHintLoading_); }

void Control::OnStart() {
    if (!view_) view_ = View::Create();
    OwnView<View>()->SetUp(Own<Model>().picture);
}

void Control::OnOverrideDestroy() {
    DestroyView();
    if (const auto closed = Own<Model>().picture.closed) closed();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().picture = *argument;
}

}  // namespace Ivra::Scenes::Common::PictureDialog

REGISTER_COMPONENT(Ivra::Scenes::Common::PictureDialog::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/picture_dialog", Ivra::Scenes::Common::PictureDialog::View)
REGISTER_SCENE(Ivra::Scenes::Common::PictureDialog)
