/*
 * Creates a speech bubble from one of two prefabs, moves it inside the screen's width and lets it
 * speak with an animation. Create places it once; SetMessage can then be called repeatedly, until
 * Close destroys it.
 */
#include "battle/view/common/FukidasiCommonView.h"

#include <algorithm>

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle::Common {

namespace {

// Half the width, as x counts from the middle of the screen.
constexpr float kHalfScreen = 320;

}  // namespace

FukidasiCommonView* FukidasiCommonView::Create(Engine::Transform* parent, TalkPos talkPos) {
    const char* path =
        talkPos == TalkPos::RIGHT ? "Prefabs/_Common/Fukidasi_common_right" : "Prefabs/_Common/Fukidasi_common";
    auto* view = ZLKIT::GUI::Manager::Create<FukidasiCommonView>(path, parent, "Battle");
    if (!view) return nullptr;
    // Whoever stands at the edge is heard, too.
    Engine::Transform& bubble = *view->animator->transform;
    // A bubble 200 wide may have its middle from -220 to 220, so one at 300 moves to 220. It must
    // not be wider than 640, for std::clamp needs its lower bound below the upper.
    const float edge = kHalfScreen - bubble.Size().x / 2;
    const Engine::Vector3 place = bubble.Position();
    bubble.SetPosition({std::clamp(place.x, -edge, edge), place.y, place.z});
    return view;
}

void FukidasiCommonView::SetMessage(const std::string& message) {
    txtMessage->SetText(message);
    animator->Play("EnemyFukidasiAnim");
}

void FukidasiCommonView::Close() {
    // Hidden right away, whenever the destruction itself takes place.
    gameObject->SetActive(false);
    Engine::SceneObject::Destroy(gameObject);
}

}  // namespace Ivra::Scenes::Battle::Common

REGISTER_COMPONENT(Ivra::Scenes::Battle::Common::FukidasiCommonView)
VIEW_TEMPLATE("Prefabs/_Common/Fukidasi_common", Ivra::Scenes::Battle::Common::FukidasiCommonView)
VIEW_TEMPLATE("Prefabs/_Common/Fukidasi_common_right", Ivra::Scenes::Battle::Common::FukidasiCommonView)
