#include "battle/view/common/FukidasiCommonView.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle::Common {

FukidasiCommonView* FukidasiCommonView::Create(Engine::Transform* parent, TalkPos talkPos) {
    const char* path = talkPos == TalkPos::RIGHT ? "Prefabs/_Common/Fukidasi_common_right" : "Prefabs/_Common/Fukidasi_common";
    return ZLKIT::GUI::Manager::Create<FukidasiCommonView>(path, parent, "Battle");
}

void FukidasiCommonView::SetMessage(const std::string& message) {
    txtMessage->SetText(message);
    animator->Play("EnemyFukidasiAnim");
}

void FukidasiCommonView::Close() {
    gameObject->SetActive(false);
    Engine::SceneObject::Destroy(gameObject);
}

}  // namespace Ivra::Scenes::Battle::Common

REGISTER_COMPONENT(Ivra::Scenes::Battle::Common::FukidasiCommonView)
VIEW_TEMPLATE("Prefabs/_Common/Fukidasi_common", Ivra::Scenes::Battle::Common::FukidasiCommonView)
VIEW_TEMPLATE("Prefabs/_Common/Fukidasi_common_right", Ivra::Scenes::Battle::Common::FukidasiCommonView)
