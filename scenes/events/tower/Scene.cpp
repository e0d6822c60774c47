#include "scenes/events/tower/Scene.h"

#include <algorithm>

#include "api/tower/Tower.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::EventDetail::EventTowerDialog {

void Control::OnStart() {
    if (view_) return;
    view_ = Dialog::View::CreateReady<View>("Prefabs/_Common/UI/event_tower_window", [](View&) {});
    const Model& model = Own<Model>();
    const auto tower = repository->GetTowerBaseDataById(model.eventID);
    Open({event_detail_type::TOWER, model.eventID, tower ? "tower_" + std::to_string(tower->master->tower_term_id) : "",
          false, false, model.isRewrad ? TabType::Reward : TabType::HowTo});
}

std::string Control::ProgressText(int32_t progress) const {
    const Model& model = Own<Model>();
    return ZLKIT::Text::Manager::GetText("tower_reward_reach_floor_num",
                                         {std::max(progress, model.floor), model.maxFloor});
}

void Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    Model& model = Own<Model>();
    model.eventID = argument->eventID;
    model.floor = argument->floor;
    model.maxFloor = argument->maxFloor;
    model.isRewrad = argument->isRewrad;
    model.closed = [closed = argument->closed](int32_t) {
        if (closed) closed();
    };
}

}  // namespace Ivra::Scenes::Map::EventDetail::EventTowerDialog

REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::EventTowerDialog::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/event_tower_window", Ivra::Scenes::Map::EventDetail::EventTowerDialog::View)
REGISTER_SCENE(Ivra::Scenes::Map::EventDetail::EventTowerDialog)
