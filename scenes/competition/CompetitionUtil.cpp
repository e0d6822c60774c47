#include "scenes/competition/CompetitionUtil.h"

#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/Static.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/competition/Arguments.h"
#include "scenes/hub/WorldServices.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Competition {

using Util::Context;
using SceneManager = ZLKIT::Scene::Manager;

namespace {

Util::Repository::CompetitionRepository& Repository() { return Context::data().CompetitionRepository(); }

}  // namespace

bool CompetitionUtil::IsOpenCompetition() {
    return Repository().GetAvailableCompetitionData(Repository().GetHomeCompetitionData()->CompetitionId) != nullptr;
}

bool CompetitionUtil::ShowCompetitionEventPortal() {
    const auto competition = Repository().GetAvailableCompetitionData();
    if (!competition) return false;
    IVKT::Scene::SceneBase::ChangeSceneTransition("Competition.InfoPortal",
                                                  std::make_shared<InfoPortal::Argument>(competition));
    Map::MainMenuView::SetEnableMenus(false);
    return true;
}

void CompetitionUtil::GoToPortal() {
    const auto running = Repository().GetAvailableCompetitionData();
    const bool isKnown = running && running->CompetitionId == Repository().GetHomeCompetitionData()->CompetitionId;
    if (!isKnown || !ShowCompetitionEventPortal()) GoHome();
}

void CompetitionUtil::ShowCompetitionIntroduction(Callback callback) {
    SceneManager::AddScene("Competition.Introduction", std::make_shared<Introduction::Argument>(std::move(callback)));
}

void CompetitionUtil::ShowCompetitionLotteryTeam(int32_t round, Callback callback) {
    SceneManager::AddScene("Competition.LotteryTeam",
                           std::make_shared<LotteryTeam::Argument>(Repository().GetHomeCompetitionData()->CompetitionId,
                                                                   round, std::move(callback)));
}

void CompetitionUtil::ShowCompetitionResult(std::shared_ptr<CompetitionRoundInfoData> round, Callback callback) {
    SceneManager::AddScene("Competition.Result",
                           std::make_shared<Result::Argument>(Repository().GetHomeCompetitionData()->CompetitionId,
                                                              std::move(round), std::move(callback)));
}

void CompetitionUtil::LoadCompetitionAssetBundle(std::function<void()> callback) {
    std::vector<std::string> names;
    for (int32_t page = 1; page <= 3; ++page) names.push_back(GetIntroductionFileName(page));
    if (const auto competition = Repository().GetAvailableCompetitionData()) {
        for (const CompetitionRoundData& round : competition->Rounds) {
            for (const CompetitionTeamData& team : round.Teams) {
                names.push_back(GetTeamIconFileName(team.IconName));
                names.push_back(GetTeamIconKujiFileName(team.IconName));
            }
        }
    }
    for (const std::string song : {GetLotteryBgmFileName(), GetPortalBgmFileName()}) {
        names.push_back(song + ".acb");
        names.push_back(song + ".awb");
    }
    Util::SceneResourceContainer::DownloadNotExistAsset(names, std::move(callback));
}

std::string CompetitionUtil::GetIntroductionFileName(int32_t page) {
    return Engine::Format("competition_event_summary_{0:0000}.png", {page});
}

void CompetitionUtil::LoadAssetTeamIcon(const std::string& iconName, Engine::Image* image) {
    Util::ImageResourceManager::LoadFromAB(GetTeamIconFileName(iconName), image);
}

void CompetitionUtil::OpenHelp() {
    Common::WebViewDialog::OpenPage("help_competition", ZLKIT::Text::Manager::GetText("competition_help_dialog_title"));
}

std::string CompetitionUtil::TermOf(const CompetitionRoundData& round, RoundStatusDef status) {
    using TextTable = ZLKIT::Text::Manager;
    if (status == RoundStatusDef::AGGREGATING)
        return TextTable::GetText("competition_portal_aggregate_info", DateOf(round.ResultTs));
    if (status != RoundStatusDef::AVAILABLE) return "";
    Engine::FormatArguments end = DateOf(round.AggregateTs);
    end.insert(end.begin(), round.Round);
    return TextTable::GetText("competition_portal_open_term_info", end);
}

void CompetitionUtil::GoHome() {
    Util::IDataRepository& store = Context::data();
    store.GetQuestProgress()->eventProgress->setAdventureMap(false);
    store.SaveMapStatus = Util::IDataRepository::MAP_STATUS::TOP;
    IVKT::Scene::SceneBase::ChangeSceneTransition("Connection");
}

Engine::FormatArguments CompetitionUtil::DateOf(int64_t time) {
    const auto date = Util::DateTimeExtension::FromUnixTime(time);
    return {date.Year(), date.Month(), date.Day(), date.Hour(), date.ToString("mm")};
}

void Start() {
    auto& services = Connection::WorldServices::current.competition;
    using Done = Connection::WorldServices::Done;
    const auto tell = [](const Done& closed) { return [closed](int32_t) { closed(); }; };
    services.load = [](Done loaded) { CompetitionUtil::LoadCompetitionAssetBundle(std::move(loaded)); };
    services.showIntroduction = [tell](const Done& closed) {
        CompetitionUtil::ShowCompetitionIntroduction(tell(closed));
    };
    services.showResult = [tell](auto round, const Done& closed) {
        CompetitionUtil::ShowCompetitionResult(std::move(round), tell(closed));
    };
    services.showTeamDraw = [tell](int32_t round, const Done& closed) {
        CompetitionUtil::ShowCompetitionLotteryTeam(round, tell(closed));
    };
    services.openPortal = &CompetitionUtil::GoToPortal;
}

}  // namespace Ivra::Scenes::Competition
