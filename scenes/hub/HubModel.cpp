#include "api/loginbonus/LoginBonus.h"
#include "api/master/Banner.h"
#include "api/master/Event.h"
#include "api/quest/QuestInfo.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/TrialLibraryData.h"
#include "data/util/MapRecorder.h"
#include "framework/net/time/Manager.h"
#include "scenes/hub/Hub.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Connection {

using Util::Context;
using Util::IDataRepository;

namespace {

constexpr MapElement kElementalMaps[] = {MapElement::Tree,    MapElement::NewFire,  MapElement::NewWater,
                                         MapElement::NewWood, MapElement::NewLight, MapElement::NewDark};

bool IsInSession(const Http::Adventure::AdventureBase& adventure) {
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    return adventure.start_ts < now && now < adventure.end_ts;
}

bool IsHanging(const Http::BannerBase& banner) {
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    return (banner.start_ts == 0 || banner.start_ts <= now) && (banner.end_ts == 0 || now <= banner.end_ts);
}

// Names of files, for what has one.
class AssetNames {
public:
    void Add(const std::string& name, const char* ending = "") {
        if (!name.empty()) names_.push_back(name + ending);
    }
    void AddMusic(const std::string& name) {
        Add(name, ".acb");
        Add(name, ".awb");
    }
    void AddEvent(const std::shared_ptr<Common::EventData>& event) {
        if (!event || !event->master) return;
        Add(event->master->banner_image, ".png");
        Add(event->master->popup_image, ".png");
    }
    std::vector<std::string> Take() { return std::move(names_); }

private:
    std::vector<std::string> names_;
};

void AddNews(AssetNames& names, IDataRepository& store) {
    constexpr int32_t kBannerPlaces[] = {1, 10, 9, 11};
    for (const auto& event : store.GetEventDatas()) names.AddEvent(event);
    for (const auto& trial : store.TrialLibraryRepository().GetAllTrialLibraryDataList()) {
        names.AddEvent(trial->GetEventData());
    }
    for (const int32_t place : kBannerPlaces) {
        for (const auto& banner : store.GetBannerBase(place)) {
            if (IsHanging(*banner)) names.Add(banner->banner_img);
        }
    }
    for (const auto& bonus : store.LoginBonuses()) names.Add(bonus->banner);
    names.AddMusic("bgm_adventure_01");
    for (const auto& adventure : store.GetAdventureBaseDataList()) {
        if (IsInSession(*adventure->master)) names.AddMusic(adventure->master->bgm_name);
    }
}

}  // namespace

bool Model::IsStoryMap() { return Context::data().MapRecorder().LastStoryMapId > 0; }

std::optional<std::vector<int32_t>> Model::GetMapIdList() {
    if (IsStoryMap()) return std::nullopt;
    const IDataRepository& store = Context::data();
    const auto event = store.getEventProgress();
    if (event && event->isEvent() && IsInSessionAdventure(event->eventID())) {
        return std::vector{store.GetAdventureBaseData(event->eventID())->master->map_id};
    }
    std::vector<int32_t> maps;
    for (const MapElement map : kElementalMaps) maps.push_back(static_cast<int32_t>(map));
    return maps;
}

bool Model::IsInSessionAdventure(int32_t eventId) {
    const auto adventure = Context::data().GetAdventureBaseData(eventId);
    return adventure && IsInSession(*adventure->master);
}

bool Model::IsNeedGetAreaList(int32_t story_map_id) {
    const auto& areas = Context::data().MapRecorder().LastAreaList;
    return !areas || areas->empty() || areas->front()->story_map_id != story_map_id;
}

std::vector<std::string> Model::GetAssetNames() {
    constexpr int32_t kBackground = 9;
    IDataRepository& store = Context::data();
    AssetNames names;
    names.AddMusic("bgm_map");
    names.AddMusic("bgm_gacha");
    const auto background =
        std::ranges::find_if(store.TickerList, [](const auto& ticker) { return ticker->type == kBackground; });
    if (background != store.TickerList.end()) names.Add((*background)->banner_name);
    const auto& competitions = store.CompetitionRepository();
    if (competitions.IsAvailableCompetitionBG()) names.Add(competitions.GetAvailableCompetitionBG());
    if (Tutorial::TutorialManager::IsTutorialMainComplete()) AddNews(names, store);
    return names.Take();
}

}  // namespace Ivra::Scenes::Connection
