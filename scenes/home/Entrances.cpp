// Where the home screen's buttons lead.

#include "api/adventure/Adventure.h"
#include "api/eventportal/EventPortal.h"
#include "api/master/Event.h"
#include "api/quest/Quest.h"
#include "api/storymap/StoryMap.h"
#include "api/tower/Tower.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/util/MapRecorder.h"
#include "engine/base/Settings.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/events/list/Argument.h"
#include "scenes/home/Connect.h"
#include "scenes/home/Home.h"
#include "scenes/home/event_portal/list/Scene.h"
#include "scenes/hub/events/EventManager.h"
#include "scenes/map/select/Argument.h"
#include "scenes/shell/Entrance.h"

namespace Ivra::Scenes::Home {

using IVKT::Scene::SceneBase;
using Map::Entrance;
using Setting::PrefsManager;
using Util::Context;
using TextTable = ZLKIT::Text::Manager;

namespace {

constexpr int32_t kTrials = 1, kGrowth = 7, kAmulets = 9;  // types of events

void Decide() { SePlayer::Play(Sound::COMMON::SE_DECISION); }

bool IsRunning(int64_t start, int64_t end) {
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    return start < now && now < end;
}

}  // namespace

// Opens what lies behind an entrance once its data are there. Nothing is fetched for a screen that the game lacks.
void Control::ChangeScene(MAP_STATUS status) {
    Connection::EventManager::setEnableScreenTouch(true);
    const auto self = Engine::Ref<Control>(this);
    const auto open = [this](const char* scene, const std::function<void()>& fetch) {
        if (!Entrance::Exists(scene)) return Entrance::SayClosed();
        SetUIEnable(false);
        fetch();
    };
    switch (status) {
        case MAP_STATUS::TOWER:
            return open("Map.Quest.SelectTower",
                        [self] { Connect::RequestGetTowerData(&Control::CallbackRequestQuestData_Tower); });
        case MAP_STATUS::TRIAL:
            return open("Map.EventListDialog", [] {
                Connect::RequestGetTrialEventData(kTrials, 0, [] { CallbackRequestQuestData_Trial(false); });
            });
        case MAP_STATUS::BRING_UP:
            return open("Map.Quest.Select", [] {
                Connect::RequestGetQuestData(
                    kGrowth, [] { AddSceneQuestSelect(MAP_STATUS::BRING_UP, kGrowth, "help_quest_bringup"); });
            });
        case MAP_STATUS::AMULET:
            return open("Map.Quest.Select", [] {
                Connect::RequestGetQuestData(kAmulets, [] {
                    PrefsManager::SetInt(PrefsManager::Home::AMULET, Context::data().amuletBadgeHash);
                    AddSceneQuestSelect(MAP_STATUS::AMULET, kAmulets, "help_amulet");
                });
            });
        case MAP_STATUS::EVENTLIST:
            return open("Home.EventPortalList", [] {
                Connect::RequestGetEventPortalListData(&Control::CallbackRequestGetEventPortalListData);
            });
        default:
            return;  // the home screen itself, or a map, which the hub opens
    }
}

void Control::CallbackRequestQuestData_Trial(bool listUnplayableTrials) {
    PrefsManager::SetInt(PrefsManager::Home::TRIAL, Context::data().trialBadgeHash);
    using namespace Map::EventListDialog;
    Entrance::Open("Map.EventListDialog", std::make_shared<Argument>(EventListType::Trial, listUnplayableTrials));
}

void Control::CallbackRequestQuestData_Tower() {
    const auto& base = Context::data().GetTowerBaseData();
    const auto climb = base ? Context::data().GetTowerDataById(base->master->id) : nullptr;
    if (!climb || !IsRunning(base->master->start_ts, base->master->end_ts)) return SayOver(true);
    Context::data().SaveMapStatus = MAP_STATUS::TOWER;  // the other lists note it themselves
    Entrance::Open("Map.Quest.SelectTower", std::make_shared<Map::Quest::SelectTower::Argument>(base, climb));
}

// The quests of a fixed stage. A single event needs no list of its own.
void Control::AddSceneQuestSelect(MAP_STATUS status, int32_t eventType, const char* helpKey) {
    Util::IDataRepository& store = Context::data();
    const auto select = std::make_shared<Common::QuestSelect>();
    select->stageID = Util::IDataRepository::GetStageIdByEventType(eventType);
    select->questId = 0;
    select->SetStageData(store.GetStageData(select->stageID));
    const auto& stage = select->GetStageData();
    const bool isSingle = stage && stage->individual && stage->individual->event_list.size() == 1 &&
                          stage->individual->quest_list.empty();
    if (isSingle) {
        select->SetTrialData(stage->individual->event_list.front());
        select->eventID = select->GetTrialData()->event_id;
    }
    const auto help = [helpKey] { Common::WebViewDialog::OpenHelp(helpKey); };
    Entrance::Open(isSingle ? "Map.Quest.SelectEvent" : "Map.Quest.Select",
                   std::make_shared<Map::Quest::Select::Argument>(status, select, nullptr, help));
}

void Control::SayOver(bool returnsToHub) {
    Common::Dialog::Tell("", "quest_timeover_msg", [returnsToHub](int32_t) {
        if (!returnsToHub) return;
        Context::data().SaveMapStatus = MAP_STATUS::TOP;
        SceneBase::ChangeSceneTransition("Connection");
    });
}

void Control::OnClickNormal() {
    Decide();
    if (!model_->IsNeedGetStoryMap()) return ShowChapters();
    Connect::RequestGetStoryMapList([self = Engine::Ref<Control>(this)](const auto& answer) {
        if (!self) return;
        self->model_->SetStoryMapDetailList(answer.story_map_list);
        self->ShowChapters();
    });
}

void Control::ShowChapters() {
    view_->ChangePage(ChapterSelect, true);
    view_->SetStoryMapSelectList(*model_);
}

void Control::OnClickStoryMap(const Model::MapPtr& map) {
    Util::IDataRepository& store = Context::data();
    store.SaveMapStatus = MAP_STATUS::NORMAL;
    store.MapRecorder().LastStoryMapId = map->story_map_id;
    store.MapRecorder().SelectedMapDetail = map;
    SceneBase::ChangeSceneTransition("Connection");
}

void Control::OnClickEventList() {
    Decide();
    if (!Context::data().eventOpenStatus) return Common::Dialog::Tell("", "map_event_closed");
    ChangeScene(MAP_STATUS::EVENTLIST);
}

void Control::CallbackRequestGetEventPortalListData(const Http::EventPortal::GetEventPortalListResponse& answer) {
    Entrance::Open("Home.EventPortalList", std::make_shared<EventPortalList::Argument>(answer.event_portal_list));
}

void Control::OnClickFunction(FunctionButton& entrance) {
    if (entrance.IsLocked() || !entrance.IsHeld()) return;
    Decide();
    if (&entrance == view_->adventureRoot) {
        if (!Context::data().GetAdventureBaseData()) return SayOver(true);
        return ChangeAdventureMap();
    }
    ChangeScene(&entrance == view_->towerRoot    ? MAP_STATUS::TOWER
                : &entrance == view_->amuletRoot ? MAP_STATUS::AMULET
                                                 : MAP_STATUS::BRING_UP);
}

void Control::OnPressFunction(FunctionButton& entrance, bool isDown) {
    if (!isDown) {
        if (tapInfoView) tapInfoView->Leave();
        return;
    }
    if (tapInfoView) Engine::SceneObject::Destroy(tapInfoView->gameObject);
    tapInfoView = nullptr;
    if (!entrance.IsLocked() && entrance.IsHeld()) return;
    Decide();
    const int32_t rank = entrance.IsLocked() ? entrance.rank : 0;
    const std::string text =
        rank > 0 ? TextTable::GetText("map_release", {rank}) : TextTable::GetText("map_event_closed");
    tapInfoView = HomeTapInfoView::Create(entrance.transform, text, rank);
}

void Control::ChangeAdventureMap() {
    Util::IDataRepository& store = Context::data();
    const auto running = store.GetAdventureBaseData();
    if (!running) return;
    const auto& adventure = *running->master;
    if (!IsRunning(adventure.start_ts, adventure.end_ts)) return SayOver(false);
    Common::QuestProgress& progress = *store.GetQuestProgress();
    progress.eventProgress->setAdventureMap(true);
    progress.eventProgress->SetEventID(adventure.event_id);
    PrefsManager::SetInt(PrefsManager::Map::STAGE_EVENT_MAP_ID, adventure.map_id);
    progress.mapID = MapElement::None;
    if (const auto open = store.AdventureDataRepository().GetAdventureData()) {
        progress.SetAdvEnterStageID(open->master->enter_stage_id);
        progress.updatePlayerPrefsID(MapElement::Event, open->master->enter_stage_id);
    }
    Engine::Settings::Flush();
    SceneBase::ChangeSceneTransition("Connection");
    store.SaveMapStatus = MAP_STATUS::ADVENTURE;
    store.MapRecorder().LastStoryMapId = 0;
}

}  // namespace Ivra::Scenes::Home
