#include "scenes/map/continent/EventIsland.h"

#include "engine/object/ClassRegistry.h"
#include "scenes/map/continent/BtnQuest.h"
#include "scenes/map/continent/View.h"

namespace Ivra::Scenes::Map::EventIsland {

void evIsland::isDisp(bool isShown) const {
    if (partsRoot) partsRoot->SetActive(isShown);
    if (btn) btn->gameObject->SetActive(isShown);
}

void EventIsland::OnFirstFrame() {
    const View* const map = View::getInstance();
    for (evIsland& island : isls) {
        island.btn = map ? map->getBtnQuest(island.stageID) : nullptr;
        island.isDisp(true);
    }
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::Set);
}

}  // namespace Ivra::Scenes::Map::EventIsland

REGISTER_COMPONENT(Ivra::Scenes::Map::EventIsland::EventIsland)
