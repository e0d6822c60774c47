#include "scenes/startup/Start.h"

#include "data/context/ScreenServices.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/repository/StampRepositories.h"
#include "framework/net/connect/ConnectServices.h"
#include "multiplay/session/MultiplayManager.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/competition/CompetitionUtil.h"
#include "scenes/events/Start.h"
#include "scenes/fortune/Show.h"
#include "scenes/hub/Start.h"
#include "scenes/lottery/opening/GachaDropExecutor.h"
#include "scenes/map/Start.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/startup/downloads/Downloader.h"
#include "scenes/startup/performance/QualityManager.h"

namespace Ivra::Scenes {

void Start() {
    Common::Start();
    Connection::Start();
    Common::CommonServices::current.closeMenus = [] {
        Map::MainMenuView::Close();
        Map::PlayerInfoManager::Close();
    };
    Map::Start();
    Map::EventListDialog::Start();
    Competition::Start();
    Common::Fortunetelling::Start();
    Common::CommonServices::current.applyResolution = &Setting::Option::Performance::QualityManager::ResolutionSet;
    Util::SceneResourceContainer::openDownloader = [](const auto& missing, const auto& finished) {
        using AssetBundle::Downloader::Argument;
        ZLKIT::Scene::Manager::AddScene("AssetBundle.Downloader",
                                        std::make_shared<Argument>(missing, true, false, nullptr, finished));
    };
    using IVKT::Common::ConnectServices;
    ConnectServices::current.disconnectMultiplay = [] { MultiplayManager::Instance().Disconnect(false); };
    ConnectServices::current.leaveMultiplayRoom = [] {
        MultiplayManager& room = MultiplayManager::Instance();
        room.RemoveLeaveEvent();
        room.RemoveDisconnectEvent();
        room.RemoveTerminateEvent();
        room.Disconnect(true);
    };
    Util::ScreenServices::current.storeLocation = [](const Util::LocationReading& place, int64_t h3_index) {
        MultiplayManager& room = MultiplayManager::Instance();
        room.locationInfo = place;
        room.h3_index = h3_index;
    };
    Util::ScreenServices::current.resetLotteryResult = [] { Common::GachaDropExecutor::IsExecuting = false; };
    StampDataRepository::requestStamp = [](const auto& done) {
        Common::Connect::RequestStamp([done](const auto& answer, int32_t) { done(answer.get()); }, true);
    };
}

}  // namespace Ivra::Scenes
