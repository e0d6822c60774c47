#include "scenes/map/Start.h"

#include "scenes/hub/WorldServices.h"
#include "scenes/map/scene/Control.h"
#include "scenes/shell/missions/board/Scene.h"

namespace Ivra::Scenes::Map {

void Start() {
    Connection::WorldServices::current.makeMapArgument = [](auto maps, auto storyAreas) {
        return Engine::Value(std::make_shared<Argument>(std::move(maps), std::move(storyAreas)));
    };
    Connection::WorldServices::current.openPanelMissions = [](auto closed) {
        Mission::Pannel::OpenByItself(std::move(closed));
    };
}

}  // namespace Ivra::Scenes::Map
