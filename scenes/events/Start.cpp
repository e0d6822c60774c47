#include "scenes/events/Start.h"

#include "framework/core/scene/Manager.h"
#include "scenes/events/cycle/Scene.h"
#include "scenes/events/list/Argument.h"
#include "scenes/home/Connect.h"
#include "scenes/hub/WorldServices.h"

namespace Ivra::Scenes::Map::EventListDialog {

void Start() {
    using Connection::WorldServices;
    WorldServices::current.openTrials = [](const WorldServices::Opened& opened) {
        const auto open = [opened] {
            ZLKIT::Scene::Manager::AddScene("Map.EventListDialog", std::make_shared<Argument>(EventListType::Trial),
                                            [opened](const auto&) { opened(true); });
        };
        Home::Connect::RequestGetTrialEventData(1, 0, open, [opened] { opened(false); });
    };
    WorldServices::current.openTrialCycles = &TrialCycle::Scene::Open;
}

}  // namespace Ivra::Scenes::Map::EventListDialog
