#include "scenes/common/celebration/Celebration.h"

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Common::Full {

View* View::Create(const char* path) {
    auto* view = ZLKIT::GUI::Manager::Create<View>(path);
    if (!view) return nullptr;
    view->SetupWall();
    view->animEvent->onEvent = [view](int32_t param) { view->OnAnimetionEvent(param); };
    view->closeBtn->onClick.AddListener(view, [view] {
        if (const auto callback = view->onClickClose) callback();
    });
    view->PlayEntry();
    return view;
}

void View::SetChara(const CardData& card, int32_t modelId, const std::string& value) {
    if (txtName) txtName->SetText(card.master()->name);
    if (txtValue) txtValue->SetText(value);
    Bone2DModel::ShowIn(*this, charaPos, modelId);
}

bool View::SkipAnimation() {
    if (!anim->IsInState("entry") || anim->NormalisedTime() >= 1) return true;
    anim->CrossFade("entry", 1);
    return false;
}

void Control::OnStart() {
    if (view_) return;
    View* view = View::Create(path_);
    view_ = view;
    const auto& card = Own<Model>().card;
    if (!view || !card || !card->master()) return;
    const Http::Card::CardBase& row = *card->BaseMaster;
    const bool isLevel = what_ != What::Luck;
    const int32_t modelId = what_ == What::FormLevel ? row.base_id : card->baseId();
    const std::string highest = std::to_string(isLevel ? row.max_lv : row.max_luk);
    view->SetChara(*card, modelId, isLevel ? "Lv. " + highest : highest);
}

void Control::OnClickClose() {
    if (!view_ || OwnView<View>()->SkipAnimation()) Dialog::Control::OnClickClose();
}

void Control::OnOverrideDestroy() {
    Dialog::Control::OnOverrideDestroy();
    if (const auto callback = Own<Model>().callback) callback(Own<Model>().index);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().card = argument->card;
    Own<Model>().index = argument->index;
    Own<Model>().callback = argument->callback;
}

}  // namespace Ivra::Scenes::Common::Full

REGISTER_COMPONENT(Ivra::Scenes::Common::Full::View)
VIEW_TEMPLATE("Prefabs/BringUp/bringup_full_lv", Ivra::Scenes::Common::Full::View)
VIEW_TEMPLATE("Prefabs/BringUp/bringup_full_lv_02", Ivra::Scenes::Common::Full::View)
VIEW_TEMPLATE("Prefabs/BringUp/bringup_fullluck", Ivra::Scenes::Common::Full::View)
VIEW_TEMPLATE("Prefabs/BringUp/bringup_fullluck_02", Ivra::Scenes::Common::Full::View)
REGISTER_SCENE(Ivra::Scenes::Common::Full::Lv)
REGISTER_SCENE(Ivra::Scenes::Common::Full::Luck)
REGISTER_SCENE(Ivra::Scenes::Result::Reward::CharaFullLv)
REGISTER_SCENE(Ivra::Scenes::Result::Reward::CharaFullLuck)
