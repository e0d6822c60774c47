#include "scenes/startup/downloads/TutorialEnd.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::AssetBundle::TutorialEnd {

using Tutorial::TutorialManager;

View* View::Create() {
    return CreateReady<View>("Prefabs/AssetBundle/asset_dl_tutorial_end", [](View& view) { view.Setup(); });
}

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    mode_->set(State::AssetBundle);
}

void Control::AssetBundle_Init() {
    Download("add_download", true);
    mode_->set(State::Wait);
}

void Control::Wait_Proc() {
    if (!view_) return;  // the player has gone on
    TurnPages();
    if (IsDownloaded() && Pages().IsEndSeen()) Pages().SetActiveBtnNext(true);
}

void Control::OnClickNextScene() { Leave(TutorialDef::TUTORIAL_ADDITIONAL_ASSET_DL, TutorialManager::Step0); }

}  // namespace Ivra::Scenes::AssetBundle::TutorialEnd

REGISTER_COMPONENT(Ivra::Scenes::AssetBundle::TutorialEnd::View)
VIEW_TEMPLATE("Prefabs/AssetBundle/asset_dl_tutorial_end", Ivra::Scenes::AssetBundle::TutorialEnd::View)
REGISTER_SCENE(Ivra::Scenes::AssetBundle::TutorialEnd)
