/*
 * Puts up a short notice with a count and the picture of a bad state, and takes it away by itself
 * after a fixed time. Create does it all: callers need neither keep nor close the view it returns.
 */
#include "battle/view/common/BadStatusTotalDamageView.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle::Common {

namespace {

constexpr float kShownSeconds = 2;

}  // namespace

BadStatusTotalDamageView* BadStatusTotalDamageView::Create(Engine::Transform* parent, const std::string& count,
                                                           BadStateType type) {
    auto* view =
        ZLKIT::GUI::Manager::Create<BadStatusTotalDamageView>("Prefabs/Battle/btl_information_total", parent, "Battle");
    // Without the prefab there is nothing to fill; callers get null.
    if (!view) return nullptr;
    view->txtPoisonCount->SetText(count);
    // Whatever is neither poison nor burning gets the third picture. One that is not set leaves
    // the prefab's own.
    const Engine::SpriteAsset& picture = type == BadStateType::Poison    ? view->sprPoison
                                         : type == BadStateType::Burning ? view->sprBurning
                                                                         : view->sprDebilitaion;
    if (picture) view->imageBadStatus->SetSprite(picture);
    // The view is a parameter and not a capture: captures would die with this temporary lambda
    // while the routine still waits.
    view->StartRoutine([](Engine::Ref<BadStatusTotalDamageView> shown) -> Engine::Routine {
        co_await Engine::Seconds{kShownSeconds};
        // The view may have gone with its parent during the wait.
        if (shown) Engine::SceneObject::Destroy(shown->gameObject);
    }(view));
    return view;
}

}  // namespace Ivra::Scenes::Battle::Common

REGISTER_COMPONENT(Ivra::Scenes::Battle::Common::BadStatusTotalDamageView)
VIEW_TEMPLATE("Prefabs/Battle/btl_information_total", Ivra::Scenes::Battle::Common::BadStatusTotalDamageView)
