#include "scenes/startup/Start.h"

#include "data/store/repository/StampRepositories.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/hub/Start.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/startup/performance/QualityManager.h"

namespace Ivra::Scenes {

void Start() {
    Common::Start();
    Connection::Start();
    Common::CommonServices::current.closeMenus = [] {
        Map::MainMenuView::Close();
        Map::PlayerInfoManager::Close();
    };
    Common::CommonServices::current.applyResolution = &Setting::Option::Performance::QualityManager::ResolutionSet;
    StampDataRepository::requestStamp = [](const auto& done) {
        Common::Connect::RequestStamp([done](const auto& answer, int32_t) { done(answer.get()); }, true);
    };
}

}  // namespace Ivra::Scenes
