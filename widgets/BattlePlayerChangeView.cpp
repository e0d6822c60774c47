/*
 * Keeps a single notice for all callers: Play shows it and starts its animation, and an event of
 * that animation switches it off again.
 */
#include "widgets/BattlePlayerChangeView.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Common {

BattlePlayerChangeView* BattlePlayerChangeView::Create(Engine::Transform* parent) {
    // A later call ignores its parent, and the view stays where the first one put it.
    if (instance) return instance;
    instance =
        ZLKIT::GUI::Manager::Create<BattlePlayerChangeView>("Prefabs/Battle/Battle_PlayerChange", parent, "Battle");
    // The number of the event doesn't matter.
    if (instance) instance->animEvent->onEvent = [](int32_t) { instance->Stop(); };
    if (instance) instance->gameObject->SetActive(false);
    return instance;
}

void BattlePlayerChangeView::Play() {
    gameObject->SetActive(true);
    animator->SetTrigger("stay");
}

void BattlePlayerChangeView::Stop() { gameObject->SetActive(false); }

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::BattlePlayerChangeView)
VIEW_TEMPLATE("Prefabs/Battle/Battle_PlayerChange", Ivra::Scenes::Common::BattlePlayerChangeView)
